import { expect, test } from 'vitest';
import { createState } from '../../gateway';
import {
  addMessage,
  type Claim,
  type Node,
  openTask,
  submit,
  takeUp,
  tasksOf,
  withdraw,
} from '../../gateway/claims';
import { problemOf } from '../../gateway/quick_verification';

const user = { userCode: 'lihua', userName: '李华' };

function caseAt(node: Node, status = '0') {
  const state = createState();
  const { claim } = tasksOf(state, node).find(
    (entry) => entry.task.status === status && !entry.claim.quick,
  )!;
  return { state, claim };
}

const log = ({ tasks }: Claim) => tasks.map(({ node, status }) => `${node} ${status}`);

test('a case goes from node to node, and back while nobody has gone on with it', () => {
  const { state, claim } = caseAt('check');
  submit(state, claim, openTask(claim, 'check'), user);
  const { flowid, tasks } = claim;
  const task = openTask(claim, 'claim', { flowid, logno: tasks.at(-1)!.logno });
  takeUp(task, user);
  expect(() => withdraw(claim, 'check')).toThrow('立案任务已开始处理，不能撤回');
  submit(state, claim, task, user);
  expect(log(claim)).toEqual(['regis 4', 'check 4', 'claim 4', 'compe 0']);
  expect(new Set(state.claims.flatMap((known) => known.tasks.map(({ logno }) => logno))).size).toBe(
    state.claims.flatMap((known) => known.tasks).length,
  );

  withdraw(claim, 'claim');
  expect(log(claim)).toEqual(['regis 4', 'check 4', 'claim 2']);
  expect(() => withdraw(claim, 'claim')).toThrow('立案任务尚未提交，不能撤回');

  addMessage(claim, 'check', '已通知补充影像', user);
  expect(claim.messages[0]).toMatchObject({ context: '已通知补充影像', nodename: '查勘' });
});

test('only the open task that a request names is worked on', () => {
  const { claim } = caseAt('claim');
  expect(() => openTask(claim, 'claim', { logno: 1 })).toThrow('立案任务不存在');
  expect(() => openTask(claim, 'claim', { flowid: 'L1' })).toThrow('立案任务不存在');
  expect(() => openTask(claim, 'compe')).toThrow('理算任务不存在');
  expect(() => openTask(claim, 'check')).toThrow('查勘任务已提交，请勿重复操作');
  claim.quick = { status: '1' };
  expect(() => openTask(claim, 'claim')).toThrow('该案件正在进行小额快赔处理');
});

test('half a cent of a compensation is paid as a whole one', () => {
  const paid = (payRefFee: number) =>
    problemOf({
      prplQuickLossDtos: [{ sumRealPay: 4050.495 }],
      prplQuickClaimPaymentDtos: [{ payRefFee }],
    });
  expect(paid(4050.5)).toBeUndefined();
  expect(paid(4050.52)).toContain('不一致');
});
