import { expect, test } from 'vitest';
import { taskNow } from '@/pages/workBench/claimTasks/widgets/task_now';
import { recordToasts } from '../../../../support/toasts';

const task = { registno: '4', flowid: 'F', logno: 1, nodestatus: '0' };
const saved = { ...task, nodestatus: '2' };

test.for([
  ['found under another status', [saved], saved, []],
  ['nowhere', [], null, []],
] as const)('a task whose old status is refused may be %s', async ([, rows, now, told]) => {
  const toasts = recordToasts();
  const query = async (status: string) => (status === '0' ? null : [...rows]);
  expect(await taskNow(task, ['0', '2'], query)).toBe(now);
  // Whether it has gone can't be told.
  expect(toasts).toEqual(told);
});
