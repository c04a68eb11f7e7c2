import { CommonTools } from '@/controller/event/common_tools';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { Alert } from '@/utils/alert';

interface Task {
  registno: string | null;
  flowid: string | null;
  logno: number | null;
  nodestatus: string | null;
}

const areSame = (a: Task, b: Task) =>
  a.registno === b.registno && a.flowid === b.flowid && a.logno === b.logno;

/**
 * A task as it is now: the user or a colleague may have saved it since its list was read. `query` finds
 * the tasks of its report that have a status; null when it was refused, as where there are none. Null, after a
 * message, when the task can't be had.
 */
export async function taskNow<T extends Task>(
  task: T,
  statuses: string[],
  query: (status: string) => Promise<T[] | null>,
): Promise<T | null> {
  let now: T | undefined;
  let isSure = true;
  for (const status of new Set([task.nodestatus ?? '', ...statuses])) {
    const tasks = await query(status);
    isSure &&= tasks !== null;
    now = tasks?.find((other) => areSame(other, task));
    if (now) break;
  }
  if (now?.nodestatus === task.nodestatus) return now ?? null;
  CommonTools.refreshStream.add(true);
  if (!now && isSure) Alert('该任务已不存在，或已转交他人');
  else if (now?.nodestatus === TaskStatus.done) Alert('该任务已提交');
  return now ?? null;
}
