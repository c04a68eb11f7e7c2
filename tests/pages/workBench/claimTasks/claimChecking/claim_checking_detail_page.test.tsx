import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { RouterUtil } from '@/controller/router/router_util';
import {
  ClaimCheckingReq,
  type Content,
} from '@/model/workbench/claimTasks/claim_checking/claim_checking_list';
import { ClaimCheckingDetailPageState } from '@/pages/workBench/claimTasks/claimChecking/claim_checking_detail_page_state';
import { Api } from '@/services/api/api';
import { ClaimCheckingService } from '@/services/workbench/claimTasks/claim_checking_service';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import type { State } from '../../../../../gateway';
import { workflowOf } from '../../../../../gateway/claims';
import {
  answerAt,
  answerRequests,
  loseAnswers,
  refuseAt,
  useSignedInGateway,
} from '../../../../support/gateway';
import { missingKeys } from '../../../../support/gateway_keys';
import { newRoute, openRoute, startState } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });

let state: State;
let requests: Request[];
let toasts: string[];

beforeEach(async () => {
  ({ state, requests } = await useSignedInGateway());
  toasts = recordToasts();
});

/** The latest waiting task of a type. */
async function taskOf(type: string, nodeStatus = ['11']): Promise<Content> {
  const query = ClaimCheckingReq.with({ nodeStatus, businessType: type, pageNum: 1 });
  const reply = await ClaimCheckingService.queryClaimCheckingList(query, false);
  return reply!.pageInfo!.content![0]!;
}

const caseOf = ({ flowid }: Content) => state.claims.find((claim) => claim.flowid === flowid)!;
const sentTo = (path: string) => requests.findLast(({ url }) => url.endsWith(path))?.json();

/** Opens a task once the screen of the last one has closed. */
async function openNext(task: Content): Promise<void> {
  await expect.element(page.getByText('核赔处理')).not.toBeInTheDocument();
  RouterUtil.navigateWithMap('/claimCheckingHandlePage/', task.toJson());
}

/** The screen's logic by itself. */
const open = (task: Content) =>
  startState(new ClaimCheckingDetailPageState(newRoute(task.toJson())));

/** The same, once the task is taken, and what is entered is kept. */
async function take(task: Content): Promise<ClaimCheckingDetailPageState> {
  const opening = vi.spyOn(UnsavedEntries.prototype, 'open');
  const screen = open(task);
  await opening.mock.results.at(-1)!.value;
  await expect
    .poll(() => workflowOf(caseOf(task)).find(({ logno }) => logno === task.logno)!.handler)
    .toBeDefined();
  return screen;
}

test('a task is passed where its type belongs, and the case goes on', async () => {
  const pop = vi.spyOn(RouterUtil, 'pop').mockReturnValue();
  const keys =
    'businessNo flowId flowStatus handleText insuredName logNo modelNo nodeNo nodeStatus nodeType ' +
    'policyNo registNo relateFlowId relateLogNo riskCode';
  const passed = { handleText: '同意赔付', nodeType: 'veric', registNo: '4R' };
  const cases = {
    C: ['/actualCompensate/save', 'endca 4'],
    L: ['/approvalInfo/save', 'compe 0'],
    Z: ['/claimInfo/claimLossSave', 'claim 9'],
    A: ['/claimInfo/registCancleSave', 'regis 9'],
    R: ['/recase/saveApproval', 'compe 0'],
  } as const;
  for (const [type, [path, goesOn]] of Object.entries(cases)) {
    const task = await taskOf(type);
    const screen = await take(task);
    screen.registNoCallback(async () => '4R');
    await screen.pass();
    expect(toasts.at(-1)).toBe('审批意见不能为空');
    screen.opinion = '同意赔付';
    await screen.pass();
    const sent = await sentTo(path);
    expect(sent).toMatchObject(
      type === 'R'
        ? { nodeType: 'verir', recaseApprovalInfo: '同意赔付', handleText: null, registNo: null }
        : passed,
    );
    const more = type === 'L' ? '' : 'businessType claimNo recaseApprovalInfo';
    expect(missingKeys(sent, `${keys} ${more}`)).toEqual([]);
    expect(sent).toMatchObject({ businessNo: task.businessno, logNo: task.logno });
    expect(toasts.at(-1)).toBe(type === 'C' ? '实赔审核通过' : '审核通过');
    expect(pop).toHaveBeenLastCalledWith(true);
    const { tasks, approvals } = caseOf(task);
    expect(`${tasks.at(-1)!.node} ${tasks.at(-1)!.status}`).toBe(goesOn);
    expect(approvals[0]).toMatchObject({ nodeStatusName: '核赔通过', handleText: '同意赔付' });
  }
  for (const type of ['Y', 'G']) {
    const screen = await take(await taskOf(type));
    screen.opinion = '同意';
    await screen.pass();
    expect(toasts.at(-1)).toBe('暂不支持此类型的审核，请到PC端处理');
  }
});

test('actions wait for the number of the report, and ask again after a failure', async () => {
  vi.spyOn(RouterUtil, 'pop').mockReturnValue();
  const open = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const task = await taskOf('L');
  const screen = await take(task);
  let registNo: string | null = null;
  screen.registNoCallback(async () => registNo);
  screen.links.流程图();
  expect(open).toHaveBeenLastCalledWith('/flowChartPage/', { registNo: task.businessno });
  screen.opinion = '同意';
  await screen.pass();
  expect(await sentTo('/claimInfo/claim')).toBeUndefined();
  registNo = '4R';
  await screen.applyForReassignment();
  const handedOn = { ...task.toJson(), registNo: '4R' };
  expect(open).toHaveBeenLastCalledWith('/claimApplicationReassignment/', handedOn);
  answerAt(Api.CLIAM_QUERY_LEVEL_INFO, {
    rtnCode: '0000',
    levelInfoQueryList: [{ nodeNo: '总公司' }],
  });
  vi.spyOn(OVKCupertinoPick, 'dropSingleSelect').mockImplementation(async (choose, [level]) =>
    choose(level!),
  );
  await screen.submitUpper();
  expect(toasts.at(-1)).toBe('提交上级失败');
  expect(await sentTo('/saveSubmitUpper')).toBeUndefined();
  await screen.pass();
  expect(await sentTo('/approvalInfo/save')).toMatchObject({ registNo: '4R' });
});

test('a task goes up to a level, down to whom the user picks, or back to the others', async () => {
  const task = await taskOf('C');
  const claim = caseOf(task);
  await openRoute('/claimCheckingHandlePage/', task.toJson());
  await page.getByLabelText('请输入备注').fill('请核实');
  await button('提交上级').click();
  await page.getByText('12--分公司核赔').click();
  await button('确定').click();
  await expect.poll(() => toasts.at(-1)).toBe('提交上级成功');
  expect(await sentTo('/saveSubmitUpper')).toMatchObject({ nodeNoNew: 12, nodeType: 'veric' });

  // Nobody is above that level.
  const above = await taskOf('C');
  expect(above).toMatchObject({ businessno: task.businessno, nodeNo: 12 });
  await openNext(above);
  await page.getByLabelText('请输入备注').fill('请核实');
  await button('提交上级').click();
  await expect.poll(() => toasts.at(-1)).toBe('暂无上级节点');
  await button('放弃任务').click();
  await expect.poll(() => toasts.at(-1)).toBe('放弃任务成功');
  expect((await taskOf('C')).logno).toBe(above.logno);

  await openNext(above);
  await page.getByLabelText('请输入备注').fill('请核实');
  await button('下发修改').click();
  await expect.element(page.getByText('理算(王芳)')).toBeVisible();
  await page.getByText('理算(李华)').click();
  await button('确定').click();
  await expect.poll(() => toasts.at(-1)).toBe('下发修改成功');
  expect(await sentTo('/saveDownRevision')).toMatchObject({
    operateCode: 'lihua',
    operateName: '李华',
    nodeNo: 4,
  });
  expect(claim.tasks.at(-1)).toMatchObject({ node: 'compe', status: '6' });
  expect(claim.approvals.slice(0, 3).map(({ nodeStatus }) => nodeStatus)).toEqual([
    '12',
    '11',
    '13',
  ]);
});

test("somebody else's task can't be decided, a decided one is only read", async () => {
  const taken = await taskOf('R', ['0']);
  await openRoute('/claimCheckingHandlePage/', taken.toJson());
  await expect.poll(() => toasts).toEqual(['该任务已由王芳领取，不能处理']);
  await page.getByLabelText('请输入备注').fill('同意');
  await button('审核通过').click();
  await expect.poll(() => requests.some(({ url }) => url.endsWith('/reopenCheck'))).toBe(true);
  expect(caseOf(taken).tasks.at(-1)!.node).toBe('endca');

  requests.length = 0;
  RouterUtil.pop();
  await openNext(await taskOf('Z', ['14']));
  await expect.element(button('历次审批意见')).toBeVisible();
  await expect.element(button('审核通过')).not.toBeInTheDocument();
  await expect.element(page.getByText('审批信息')).not.toBeInTheDocument();
  expect(requests.some(({ url }) => url.endsWith('/seize'))).toBe(false);
});

test('a task that couldn’t be taken at first is taken by the next action', async () => {
  vi.spyOn(RouterUtil, 'pop').mockReturnValue();
  const relent = refuseAt(Api.CLAIM_SEIZE);
  const screen = open(await taskOf('C'));
  await expect.poll(() => toasts).toEqual(['系统繁忙']);
  screen.opinion = '同意';
  relent();
  await screen.pass();
  expect(toasts.at(-1)).toBe('实赔审核通过');
});

test('a decision whose answer was lost is told with the next tap, also after a restart', async () => {
  const pop = vi.spyOn(RouterUtil, 'pop').mockReturnValue();
  vi.spyOn(ShowDialogPage, 'alert').mockImplementation(async (_, confirm) => confirm());
  const task = await taskOf('L');
  const screen = await take(task);
  screen.opinion = '同意立案';
  const answer = loseAnswers(Api.SAVE_APPROVAL_INFO);
  await expect(screen.pass()).rejects.toThrow();
  answer();
  screen.dispose();

  const again = open(task);
  await expect.poll(() => again.opinion).toBe('同意立案');
  again.opinion = '金额偏高';
  await again.submitUpper();
  expect(toasts.slice(-2)).toEqual(['之后修改的内容未保存', '审核通过']);
  expect(pop).toHaveBeenCalledExactlyOnceWith(true);
  expect(caseOf(task).approvals.filter(({ nodeStatus }) => nodeStatus === '14')).toHaveLength(1);
});

test('a task whose giving up wasn’t answered can be given up again, and decided', async () => {
  vi.spyOn(RouterUtil, 'pop').mockReturnValue();
  const screen = await take(await taskOf('A'));
  const answer = loseAnswers(Api.ABANDON_MISSION);
  await expect(screen.abandon()).rejects.toThrow();
  answer();
  await screen.abandon();
  expect(toasts.at(-1)).toBe('放弃任务成功');
  screen.opinion = '同意';
  await screen.pass();
  expect(toasts.at(-1)).toBe('审核通过');
});

test('a phrase takes the place of the opinion, and a failed save leaves it', async () => {
  await openRoute('/claimCheckingHandlePage/', (await taskOf('A')).toJson());
  const opinion = page.getByLabelText('请输入备注');
  await opinion.fill('已核实');
  await button('审批片语 请选择').click();
  await button('确定').click();
  await expect.element(opinion).toHaveValue('同意赔付');
  await opinion.fill('同意注销');
  await expect.element(button('审批片语 同意赔付')).toBeVisible();
  answerRequests(({ url }) =>
    url.endsWith('Check') ? Response.json({ rtnCode: '0000' }) : Response.json({ rtnCode: '9' }),
  );
  await button('审核通过').click();
  await expect.poll(() => toasts.at(-1)).toBe('该节点已完成,请核实或稍后再试！');
  await button('下发修改').click();
  await expect.poll(() => toasts.at(-1)).toBe('暂无下级节点');
  await expect.element(opinion).toHaveValue('同意注销');
});
