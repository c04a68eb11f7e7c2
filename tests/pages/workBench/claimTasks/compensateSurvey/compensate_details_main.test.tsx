import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { isLoading } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import CompensateDetailsMainPage from '@/pages/workBench/claimTasks/compensateSurvey/compensate_details_main';
import { Api } from '@/services/api/api';
import type { State } from '../../../../../gateway';
import type { Claim } from '../../../../../gateway/claims';
import { answerAt, useSignedInGateway } from '../../../../support/gateway';
import { openScreen } from '../../../../support/screens';

/** Opens a claim; ends when all has been asked. */
async function open({ policyno, registno, claimno, compensateno }: Claim) {
  const map = { policyno, registno, claimno, compensateno, ProviderModel: 'compensate_model' };
  await openScreen(CompensateDetailsMainPage, { map });
  await vi.waitFor(() => expect(isLoading()).toBe(false));
}

const settled = ({ claims }: State) =>
  claims.find(({ registno, policyno }) => registno.startsWith('4320000') && /34$/.test(policyno))!;

/** The text of a card, opened by a tap on its title. */
async function read(title: string): Promise<string> {
  const summary = page.getByRole('heading', { name: title, exact: true });
  const card = summary.element().closest('details')!;
  expect(card.open).toBe(false);
  await summary.click();
  expect(card.open).toBe(true);
  return card.textContent;
}

test('a settled claim tells everything, one question after the other', async () => {
  const { state, requests } = await useSignedInGateway();
  const claim = settled(state);
  const [line] = claim.households;
  await open(claim);
  expect(requests.map(({ url }) => url)).toEqual([
    Api.QUERY_COMPENSATE_BASIC_INFO,
    Api.QUERY_COMPENSATE_DANGER_INFO,
    Api.QUERY_COMPENSATE_CENGAGE_INFO,
    Api.QUERY_COMPENSATE_CLAIM_SUMMARY_INFO,
    Api.QUERY_COMPENSATE_FEE_INFO,
    Api.QUERY_COMPENSATE_SUMPAY_INFO,
    Api.QUERY_COMPENSATE_HISTORY_INFO,
    Api.QUERY_COMPENSATE_REPORT_INFO,
    Api.QUERY_COMPENSATE_PROCESS_INFO,
    Api.QUERY_COMPENSATE_PAYMENT_INFO,
  ]);
  expect(await requests[6]!.json()).toEqual({ businessNo: claim.compensateno, businessno: null });

  const paid = claim.adjustment!.sumthispaid;
  expect(paid % 1).toBeGreaterThan(0);
  expect(await read('基本信息')).toContain(`保单号：${claim.policyno}`);
  expect(await read('特别约定')).toContain('T0001-出险通知');
  const summary = await read('赔款汇总');
  expect(summary).toContain(`赔款金额：${paid}元`);
  expect(summary).toContain('成灾面积：70.7亩');
  expect(await read(line!.familyname)).toContain(line!.cardnumber);
  expect(await read('费用信息')).toContain('01--查勘费赔款接受人：淮安市恒信保险公估有限公司');
  expect(await read('赔付合计信息')).toContain(`赔付币别：CNY--人民币赔款金额：${paid}`);
  expect(await read('核赔信息')).toContain('王芳--青岚财险泽安支公司');
  expect(await read('理算报告')).toContain('一、被保险人概括');
  expect(await read('付款说明')).toContain(`支付对象：${line!.familyname}+${line!.cardnumber}+`);
});

test('a claim that was only just reported has empty cards', async () => {
  const { state } = await useSignedInGateway();
  await open(state.claims.find(({ registno, claimno }) => !claimno && registno.endsWith('24'))!);
  expect(await read('暂无数据')).toContain('赔款金额：0元');
  expect(await read('核赔信息')).toBe('核赔信息');
  expect(await read('理算报告')).toBe('理算报告');
});

test('a query that breaks off takes no other with it', async () => {
  const { state } = await useSignedInGateway();
  for (const url of [Api.QUERY_COMPENSATE_BASIC_INFO, Api.QUERY_COMPENSATE_FEE_INFO]) {
    answerAt(url, () => new Response('', { status: 500 }));
  }
  await open(settled(state));
  expect(await read('基本信息')).toContain('剩余保险金额：0元');
  expect(await read('出险信息')).toContain('高文斌');
  expect(await read('付款说明')).toContain('支付对象：高文斌');
});

test('the map shows the plots of the policy, to be looked at', async () => {
  const { state } = await useSignedInGateway();
  const claim = settled(state);
  const user = { usercode: 'lihua', username: '李华', loginComCode: '32083200' };
  await AuthService.saveUserInfo(Object.assign(UserInfo.signedOut(), user));
  const navigate = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const main = state.proposals
    .map(({ record }) => record.tmainQueryDetailRespDto)
    .find(({ policyno }) => policyno === claim.policyno)!;
  Object.assign(main, { administration3: '', administration4: '', administration5: '' });
  await open(claim);
  await read('地块信息');
  await page.getByRole('button', { name: '查看地块信息' }).click();
  await vi.waitFor(() => expect(navigate).toHaveBeenCalledOnce());
  expect(navigate.mock.calls[0]).toMatchObject([
    '/gis_webview/',
    {
      ...user,
      adminstration: main.administration2,
      administrationname: main.administrationname2,
      proposalno: claim.policyno,
      registno: claim.registno,
      riskname: '水稻完全成本保险',
      templatecode: 'T01',
      type: '2',
      readOnly: '1',
      distance: '0.0',
    },
  ]);
});
