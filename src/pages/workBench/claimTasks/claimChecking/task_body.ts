// What an approver reads about a task hangs on what is to be approved: each kind has a body of its own.
import type { ComponentType } from 'react';
import type { Content } from '@/model/workbench/claimTasks/claim_checking/claim_checking_list';
import { ActualCompensataWidget } from './children/actual_compensata_widget';
import { HandleClaimWidget } from './children/handle_claim_widget';
import { ReopenClaimWidget } from './children/reopen_claim_widget';
import { ReportCancellationWidget } from './children/report_cancellation_widget';

/** Finds the report's number, "" when there is none; null when the question broke off. */
export type FindRegistNo = () => Promise<string | null>;

export interface TaskBodyProps {
  task: Content;
  /**
   * Takes, once and as soon as the body opens, the query that tells it the report's number. The screen
   * runs it right away, and again when an action needs the number after a failure. Without it the
   * task's business number is the report's.
   */
  registNoCallback: (find: FindRegistNo) => void;
}

/** By business type; a task of another type has none. */
export const taskBodies: Partial<Record<string, ComponentType<TaskBodyProps>>> = {
  C: ActualCompensataWidget,
  Y: ActualCompensataWidget,
  L: HandleClaimWidget,
  Z: HandleClaimWidget,
  A: ReportCancellationWidget,
  R: ReopenClaimWidget,
};
