// The codes that the tasks of surveys, registrations and adjustments share.

export enum TaskStatus {
  untouched = '0',
  underWay = '2',
  done = '4',
}

/** What a save does with its task. */
export enum Operation {
  draft = '2',
  submission = '4',
}
