import type { TaskBodyProps } from '../task_body';

/** A filed claim, or its cancellation, as its approver reads it. */
export const HandleClaimWidget = (_: TaskBodyProps) => null;
