/** Changes fields of a record. Unlike with `Object.assign`, the compiler knows which there are. */
export const change = <R extends object>(record: R, fields: Partial<NoInfer<R>>): R =>
  Object.assign(record, fields);
