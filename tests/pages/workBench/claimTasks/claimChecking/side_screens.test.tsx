import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { Api } from '@/services/api/api';
import type { State } from '../../../../../gateway';
import { nodes } from '../../../../../gateway/claims';
import type { Fields } from '../../../../../gateway/proposals';
import { answerAt, loseAnswers, useSignedInGateway } from '../../../../support/gateway';
import { openRoute } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

let state: State;
let sent: (url: string) => Promise<Fields[]>;
let toasts: string[];

beforeEach(async () => {
  toasts = recordToasts();
  ({ state, sent } = await useSignedInGateway());
});

const claimAt = (node: string) => state.claims.find(({ tasks }) => tasks.at(-1)!.node === node)!;
const hasCome = (text: string) => expect.element(page.getByText(text).first()).toBeInTheDocument();

test('the records of a claim are numbered cards', async () => {
  const { registno, messages } = claimAt('veric');
  delete messages[0]!.operatorname;
  await openRoute('/claimRecordsPage/', { nodeType: '', registNo: registno });
  await hasCome(`理赔记录${messages[0]!.serialno}`);
  await hasCome(messages[0]!.context);
  expect(await sent(Api.CLAIM_SITUATION_RECORD)).toEqual([{ nodetype: '', registno }]);
});

test('the workflow is a table with a line for each node', async () => {
  const claim = claimAt('veric');
  await openRoute('/flowChartPage/', { registNo: claim.registno });
  await expect.element(page.getByRole('table')).toBeVisible();
  const lines = page.getByRole('row').elements() as HTMLTableRowElement[];
  const cells = lines.map(({ cells }) => [...cells].map(({ textContent }) => textContent));
  expect(cells[0]).toHaveLength(8);
  expect(cells.slice(1).map(([index, node]) => `${index} ${node}`)).toEqual(
    claim.tasks.map(({ node }, index) => `${index + 1} ${nodes[node]}`),
  );
  expect(cells.at(-1)).toContain(claim.compensateno);
});

test('earlier opinions that failed to load are asked for again', async () => {
  const { compensateno, approvals } = claimAt('endca');
  const repair = answerAt(Api.QUERY_COMPENSATE_HISTORY_INFO, () => new Response(''));
  await openRoute('/previousApprovalOpinionsPage/', { businessNo: compensateno });
  await hasCome('加载失败');
  expect(toasts).toEqual(['服务异常!']);
  repair();
  await page.getByRole('button', { name: '重试' }).click();
  await hasCome(approvals[0]!.handleText);
  expect(page.getByText('级别名称').elements()).toHaveLength(approvals.length);
});

test('a task without opinions shows nothing', async () => {
  await openRoute('/previousApprovalOpinionsPage/', {});
  await vi.waitFor(async () =>
    expect(await sent(Api.QUERY_COMPENSATE_HISTORY_INFO)).toEqual([
      { businessNo: '', businessno: '' },
    ]),
  );
  await expect.element(page.getByRole('main')).toHaveTextContent(/^$/);
});

test('the photos of a claim can only be looked at', async () => {
  const { registno } = claimAt('veric');
  state.photos.push({
    ...state.photos.find(({ businessno }) => businessno === registno)!,
    typecode: 'unknown',
  });
  await openRoute('/imageDataPage/', { businessno: registno });
  await expect.element(page.getByRole('button', { name: '受损标的照片 1/1' })).toBeVisible();
  await hasCome('查勘报告');
  expect(page.getByRole('listitem').elements()).toHaveLength(2);
  expect(await sent(Api.QUER_PRP_LCERTIFY_IMG)).toEqual([
    { businessno: registno, pageNum: 0, pageSize: 500, typecode: '' },
  ]);
});

const reason = page.getByRole('textbox');
const confirm = page.getByRole('button', { name: '确认' });

async function apply(more: Fields = {}): Promise<Fields> {
  const { registno, claimno, flowid } = claimAt('compe');
  const task = {
    businessno: claimno,
    businesstype: 'L',
    claimNo: claimno,
    flowid,
    logno: 12345,
    nodestatus: '2',
    registNo: registno,
    ...more,
  };
  await openRoute('/claimApplicationReassignment/', task);
  return task;
}

test('an application for another handler needs a reason', async () => {
  const { flowid, claimNo } = await apply();
  const { registno, policyno, report } = claimAt('compe');
  await hasCome(report.insuredname);
  await hasCome('李华');
  await confirm.click();
  await vi.waitFor(() => expect(toasts).toEqual(['请填写申请原因']));
  await expect.element(reason).toHaveAttribute('maxlength', '100');

  await reason.fill(' ');
  await confirm.click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('申请改派成功'));
  expect(await sent(Api.SAVE_APPLICATION_INFO)).toEqual([
    {
      appliNode: 'clver',
      appliReason: ' ',
      businessNo: claimNo,
      businessType: 'L',
      claimNo,
      flowId: flowid,
      handleDept: '青岚财险泽安支公司',
      insuredName: report.insuredname,
      logNo: 12345,
      nodeNo: 0,
      nodeStatus: '2',
      nodeType: 'clver',
      policyNo: policyno,
      registNo: registno,
      relateFlowId: null,
      relateLogNo: null,
      riskCode: expect.any(String),
    },
  ]);
});

test.each([
  { answer: '恢复', kept: '本周出差' },
  { answer: '放弃', kept: '' },
])('an application whose answer was lost isn’t made twice, also after “$answer”', async (again) => {
  const { messages } = claimAt('compe');
  const before = messages.length;
  const answer = loseAnswers(Api.SAVE_APPLICATION_INFO);
  const task = await apply();
  await reason.fill('本周出差');
  await confirm.click();
  await vi.waitFor(() => expect(toasts).toEqual(['未收到结果，请先核对列表']));
  answer();
  navigator.pop();
  await expect.element(confirm).not.toBeInTheDocument();

  RouterUtil.navigateWithMap('/claimApplicationReassignment/', task);
  await page.getByRole('button', { name: again.answer }).click();
  await expect.element(reason).toHaveValue(again.kept);
  await reason.fill('出差');
  await confirm.click();
  await page.getByRole('button', { name: '是同一份' }).click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('申请改派成功'));
  expect(toasts.at(-2)).toBe('之后修改的内容未保存');
  expect(messages).toHaveLength(before + 1);
});

test('an application waits for the case, and can do without it', async () => {
  const repair = answerAt(Api.QUERY_APPLICATION_INFO, () => new Response('', { status: 500 }));
  await apply({ businesstype: 'G', logno: null });
  await reason.fill('出差');
  await confirm.click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('申请改派成功'));
  const restore = answerAt(Api.SAVE_APPLICATION_INFO, { rtnCode: '9999' });
  repair();
  // Nobody applies twice by a tap too many.
  const applyAgain = async () => {
    await confirm.click();
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).click();
  };
  await applyAgain();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('申请改派失败'));
  restore();
  await applyAgain();
  await vi.waitFor(async () => expect(await sent(Api.SAVE_APPLICATION_INFO)).toHaveLength(2));
  const [first, last] = await sent(Api.SAVE_APPLICATION_INFO);
  expect(first).toMatchObject({ nodeType: 'veric', logNo: null, insuredName: '', riskCode: '' });
  expect(last!.insuredName).toBe(claimAt('compe').report.insuredname);
});
