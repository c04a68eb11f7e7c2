import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CacheManager } from '@/controller/cache/cache_manager';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { routerItemList } from '@/pages/router_item_list';
import { Api } from '@/services/api/api';
import { ScreenStack } from '@/widgets/base/screen_stack';
import type { State } from '../../../../../gateway';
import { nodes } from '../../../../../gateway/claims';
import type { Fields } from '../../../../../gateway/proposals';
import { answerAt, useSignedInGateway } from '../../../../support/gateway';
import { recordToasts } from '../../../../support/toasts';

let state: State;
let sent: (url: string) => Promise<Fields[]>;
let toasts: string[];

beforeEach(async () => {
  await CacheManager.openCache().clear('harvo_cache_box');
  const user = { usercode: 'lihua', username: '李华', loginFlag: true };
  await AuthService.saveUserInfo(UserInfo.with(user));
  toasts = recordToasts();
  ({ state, sent } = await useSignedInGateway());
  RouterUtil.intitRoutes(routerItemList);
  navigator.screens = [];
  await render(<ScreenStack />);
});

const claimAt = (node: string) => state.claims.find(({ tasks }) => tasks.at(-1)!.node === node)!;
const hasCome = (text: string) => expect.element(page.getByText(text).first()).toBeInTheDocument();

test('the records of a claim are numbered cards', async () => {
  const { registno, messages } = claimAt('veric');
  delete messages[0]!.operatorname;
  RouterUtil.navigateWithMap('/claimRecordsPage/', { nodeType: '', registNo: registno });
  await hasCome(`理赔记录${messages[0]!.serialno}`);
  await hasCome(messages[0]!.context);
  expect(await sent(Api.CLAIM_SITUATION_RECORD)).toEqual([{ nodetype: '', registno }]);
});

test('the workflow is a table with a line for each node', async () => {
  const claim = claimAt('veric');
  RouterUtil.navigateWithMap('/flowChartPage/', { registNo: claim.registno });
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
  RouterUtil.navigateWithMap('/previousApprovalOpinionsPage/', { businessNo: compensateno });
  await hasCome('加载失败');
  expect(toasts).toEqual(['服务异常!']);
  repair();
  await page.getByRole('button', { name: '重试' }).click();
  await hasCome(approvals[0]!.handleText);
  expect(page.getByText('级别名称').elements()).toHaveLength(approvals.length);
});

test('a task without opinions shows nothing', async () => {
  RouterUtil.navigateWithMap('/previousApprovalOpinionsPage/', {});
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
  RouterUtil.navigateWithMap('/imageDataPage/', { businessno: registno });
  await expect.element(page.getByRole('button', { name: '受损标的照片 1/1' })).toBeVisible();
  await hasCome('查勘报告');
  expect(page.getByRole('listitem').elements()).toHaveLength(2);
  expect(await sent(Api.QUER_PRP_LCERTIFY_IMG)).toEqual([
    { businessno: registno, pageNum: 0, pageSize: 500, typecode: '' },
  ]);
});

const reason = page.getByRole('textbox');
const confirm = page.getByRole('button', { name: '确认' });

function apply(more: Fields = {}): Fields {
  const { registno, claimno, flowid } = claimAt('compe');
  const task = {
    businessno: claimno,
    businesstype: 'L',
    claimNo: claimno,
    flowid,
    logno: 12345,
    nodestatus: '2',
    ...more,
  };
  RouterUtil.navigateWithMap('/claimApplicationReassignment/', { ...task, registNo: registno });
  return task;
}

test('an application for another handler needs a reason', async () => {
  const { flowid, claimNo } = apply();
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

test('an application waits for the case, and can do without it', async () => {
  const repair = answerAt(Api.QUERY_APPLICATION_INFO, () => new Response('', { status: 500 }));
  apply({ businesstype: 'G', logno: null });
  await reason.fill('出差');
  await confirm.click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('申请改派成功'));
  const restore = answerAt(Api.SAVE_APPLICATION_INFO, { rtnCode: '9999' });
  repair();
  await confirm.click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('申请改派失败'));
  restore();
  await confirm.click();
  await vi.waitFor(async () => expect(await sent(Api.SAVE_APPLICATION_INFO)).toHaveLength(2));
  const [first, last] = await sent(Api.SAVE_APPLICATION_INFO);
  expect(first).toMatchObject({ nodeType: 'veric', logNo: null, insuredName: '', riskCode: '' });
  expect(last!.insuredName).toBe(claimAt('compe').report.insuredname);
});
