import type { TaskBodyProps } from '../task_body';

/** A report that is to be cancelled. */
export const ReportCancellationWidget = (_: TaskBodyProps) => null;
