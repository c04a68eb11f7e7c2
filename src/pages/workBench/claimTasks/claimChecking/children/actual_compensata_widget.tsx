import type { TaskBodyProps } from '../task_body';

/** A compensation or a prepayment, as its approver reads it. */
export const ActualCompensataWidget = (_: TaskBodyProps) => null;
