// The few kinds that the farmer screens tell apart.

export enum CustomerType {
  person,
  enterprise,
}

/** What a farmer's targets are: land, herds or forest. */
export enum LandType {
  plant,
  culture,
  forest,
}

/** What the farmer list is opened for. */
export enum PageMode {
  /** Managing the register. */
  view,
  /** Choosing the households of a proposal. */
  select,
  /** Choosing one farmer. */
  single,
}
