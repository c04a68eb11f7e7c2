/** The fields of a record, without its methods. */
export type FieldsOf<R> = {
  [K in keyof R as R[K] extends (...args: never) => unknown ? never : K]?: R[K];
};

/** Fields that a record has, and no others. */
export type SomeFields<R, F> = F & FieldsOf<R> & { [K in Exclude<keyof F, keyof R>]: never };

/**
 * Changes these fields of a record, and gives it back. Unlike `Object.assign` it takes no field that the
 * record lacks, which would never reach the gateway: the compiler tells.
 */
export const assign = <R extends object, F>(record: R, fields: SomeFields<NoInfer<R>, F>): R =>
  Object.assign(record, fields);
