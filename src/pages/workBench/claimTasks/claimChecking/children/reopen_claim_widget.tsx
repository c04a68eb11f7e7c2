import type { TaskBodyProps } from '../task_body';

/** Why a claim is to be reopened. */
export const ReopenClaimWidget = (_: TaskBodyProps) => null;
