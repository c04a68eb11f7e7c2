import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CommonTools } from '@/controller/event/common_tools';
import { navigator } from '@/controller/router/navigator';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { PrplQuickPaymentSummaryDto } from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { QuickClaimsDetailPageState } from '@/pages/workBench/claimTasks/quickClaims/quick_claims_detail_page_state';
import type { QuickClaimStepState } from '@/pages/workBench/claimTasks/quickClaims/steps/quick_claim_editor';
import { Api } from '@/services/api/api';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { namesByTime } from '@/services/workbench/offline/phone_photos';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import type { Fields } from '../../../../../gateway/proposals';
import { answerAt, loseAnswers, useSignedInGateway } from '../../../../support/gateway';
import { drawPicture } from '../../../../support/pictures';
import { openRoute, openScreen, signInUser, startState } from '../../../../support/screens';
import { typeKey } from '../../../../support/taps';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });

const firstPage = { pageNum: 1, pageSize: 10 };

/** A claim of the work list with this status. */
async function findTask(nodestatus: string) {
  const found = await QuickClaimService.queryQuickClaimList({ ...firstPage, nodestatus });
  return found!.content![0]!.toJson();
}

/** The wizard above the list, with a step whose check passes unless told otherwise. */
async function useWizard(nodestatus: string) {
  const gateway = await useSignedInGateway();
  await signInUser();
  const signals: unknown[] = [];
  onTestFinished(CommonTools.refreshStream.listen((signal) => signals.push(signal)));
  const map = { ...(await findTask(nodestatus)), canEdit: true };
  const route = await openScreen(() => null, { map, beneath: '/quick_claims/' });
  const state = startState(new QuickClaimsDetailPageState(route, undefined));
  await vi.waitFor(() => expect(state.editor || state.failure).toBeTruthy());
  const check = vi.fn(() => true);
  if (state.editor) state.editor.step = { check } as unknown as QuickClaimStepState;
  return { ...gateway, state, check, signals, registno: String(route.map.registno) };
}

test('nothing can be changed before every answer has come', async () => {
  await useSignedInGateway();
  const task = await findTask('2');
  const relent = answerAt(Api.QUICK_QUERY, () => new Response(null, { status: 204 }));
  await openRoute('/quick_claims_detail/', { ...task, canEdit: true });
  await expect.element(page.getByText('快赔信息加载失败')).toBeVisible();
  expect(button('暂存').elements()).toEqual([]);
  relent();
  await button('重试').click();
  await expect.element(button('下一步')).toBeVisible();
  await expect.element(button('暂存')).toBeVisible();
  expect(button('上一步').elements()).toEqual([]);
  // Only the buttons lead on.
  await button('3 支付信息').click();
  await expect.element(button('1 查勘信息')).toHaveAttribute('aria-current', 'step');
});

test('a claim that was given up meanwhile can’t be filled in', async () => {
  const { state } = await useSignedInGateway();
  const task = await findTask('1');
  state.claims.find(({ registno }) => registno === task.registno)!.quick = undefined;
  await openRoute('/quick_claims_detail/', { ...task, canEdit: true });
  await expect.element(page.getByText('该案件已提交或已放弃，不能编辑')).toBeVisible();
  expect(button('下一步').elements()).toEqual([]);
});

test('whoever only looks goes from step to step', async () => {
  await useSignedInGateway();
  await openRoute('/quick_claims_detail/', { ...(await findTask('4')), canEdit: false });
  await expect.element(button('影像资料')).toBeVisible();
  expect(button('暂存').elements()).toEqual([]);
  expect(button('下一步').elements()).toEqual([]);
  await button('3 支付信息').click();
  await expect.element(button('3 支付信息')).toHaveAttribute('aria-current', 'step');
});

test('a draft is kept without a check, and the list isn’t told', async () => {
  const toasts = recordToasts();
  const { state, check, sent, signals, registno } = await useWizard('1');
  state.editor!.quickClaim.prplltextProcess = '按亩计算';
  await Promise.all([state.saveDraft(), state.saveDraft()]);
  expect(check).not.toHaveBeenCalled();
  expect(await sent(Api.QUICK_SAVE)).toMatchObject([
    { registno, submitType: '0', operatorCode: 'lihua', prplltextProcess: '按亩计算' },
  ]);
  expect(await sent(Api.QUICK_WORKFLOW)).toMatchObject([
    {
      nodestaus: '2',
      businessno: registno,
      autoVerifyReqDto: { singlepaid: 0, sumpaid: '0', templatecode: null },
    },
  ]);
  expect([toasts, signals, navigator.top!.name]).toEqual([['暂存成功'], [], '/quick_claims/']);
  expect(await QuickClaimService.queryQuickClaim(registno)).toMatchObject({
    prplltextProcess: '按亩计算',
  });
});

test('what was entered and never saved comes back whole', async () => {
  const first = await useWizard('2');
  const { quickClaim } = first.state.editor!;
  const facts = quickClaim.prplQuickCheckDto!;
  typeKey();
  Object.assign(facts, { damageInsured: 3, lossesNumber: 12.5 });
  facts.prplcheckGisDtos![0]!.checkaddress = '三组';
  quickClaim.prplltextProcess = '按亩计算';
  quickClaim.prplQuickHouseHoldDtos = [
    PrplvirturlitemDto.with({ familyname: '高文斌', cardnumber: '6228480397866661762' }),
  ];
  quickClaim.prplQuickClaimPaymentDtos = [
    PrplclaimpaymentDto.with({ payfeename: '高文斌', payreffee: 8558.55 }),
  ];
  first.state.dispose();

  const question = vi.spyOn(ShowDialogPage, 'alert').mockResolvedValue();
  const { state } = await useWizard('2');
  expect(question).toHaveBeenCalledTimes(1);
  // As in any draft, a text that was never there comes back empty.
  const textOf = (claim: typeof quickClaim) =>
    JSON.stringify(claim.toJson()).replaceAll('null', '""');
  expect(textOf(state.editor!.quickClaim)).toBe(textOf(quickClaim));
  await state.saveDraft();
  await useWizard('2');
  expect(question).toHaveBeenCalledTimes(1);
});

test('the last step submits what has passed its check, and the list reloads', async () => {
  const toasts = recordToasts();
  const { state, check, sent, signals, registno } = await useWizard('2');
  check.mockReturnValueOnce(false);
  await state.next();
  expect(state.step).toBe(0);
  for (const step of [1, 2, 3]) {
    await state.next();
    expect(state.step).toBe(step);
  }
  check.mockReturnValueOnce(false);
  await state.next();
  expect(await sent(Api.QUICK_SAVE)).toEqual([]);

  const { quickClaim } = state.editor!;
  quickClaim.prplQuickPaymentSummaryDto = PrplQuickPaymentSummaryDto.with({ thisTimeAmount: 1500 });
  quickClaim.prplQuickLossDtos![0]!.sumrealpay = 1500;
  quickClaim.prplQuickClaimPaymentDtos![0]!.payreffee = 1500;
  await state.next();
  expect(await sent(Api.QUICK_SAVE)).toMatchObject([{ submitType: '1' }]);
  const [{ nodestaus, autoVerifyReqDto }] = (await sent(Api.QUICK_WORKFLOW)) as [Fields];
  expect(nodestaus).toBe('4');
  expect(autoVerifyReqDto).toMatchObject({
    businessno: registno,
    casetype: '1',
    classcode: '34',
    comcode: '32083200',
    riskcode: '3401',
    singlepaid: 1500,
    sumpaid: '1500.0',
  });
  expect([toasts, signals, navigator.top!.name]).toEqual([['保存成功'], [true], '/quick_claims/']);
  const listed = await QuickClaimService.queryQuickClaimList({ ...firstPage, nodestatus: '3' });
  expect(listed!.content!.map((claim) => claim.registno)).toContain(registno);
});

test('photos that wait on the phone are sent before the claim is submitted, if the user wants it', async () => {
  await OfflineService.creatTable();
  const { state, requests, registno } = await useWizard('2');
  const position = { latitude: '33.02', longitude: '119.03', directionangle: '86' };
  const picture = await drawPicture(60, 40);
  const facts = { ...position, fileTypeCode: '' };
  await PhotoUpload.of(registno).add(picture, facts, namesByTime());
  for (let step = 0; step < 3; step++) await state.next();

  const question = vi.spyOn(ShowDialogPage, 'showCommonDialog');
  const sent = () =>
    [Api.QUICK_SAVE_IMAGES, Api.QUICK_SAVE].map((url) =>
      requests.findIndex((to) => to.url === url),
    );
  question.mockResolvedValue();
  await state.next();
  expect(question).toHaveBeenCalledOnce();
  expect(sent()).toEqual([-1, -1]);
  question.mockImplementation(async (_, confirm) => confirm());
  await state.next();
  const [photos, claim] = sent() as [number, number];
  expect(photos).toBeGreaterThan(0);
  expect(claim).toBeGreaterThan(photos);
});

test('a claim that couldn’t be saved stays open, and isn’t moved on', async () => {
  const toasts = recordToasts();
  const { state, sent, registno } = await useWizard('1');
  answerAt(Api.QUICK_SAVE, { rtnCode: '9999', rtnMsg: '案件已锁定' });
  await state.saveDraft();
  expect(toasts).toEqual(['案件已锁定']);
  expect(await sent(Api.QUICK_WORKFLOW)).toEqual([]);
  expect(navigator.top!.map.registno).toBe(registno);
});

test('a submission whose answer was lost shows in the list when the wizard is left', async () => {
  const { state, signals } = await useWizard('2');
  loseAnswers(Api.QUICK_WORKFLOW);
  for (let step = 0; step < 3; step++) await state.next();
  await state.next().catch(() => {});
  expect(signals).toEqual([]);
  state.dispose();
  await vi.waitFor(() => expect(signals).toEqual([true]));
});

/** A claim that is passed at once, but nobody on the phone knows it. */
async function useLostSubmission() {
  const wizard = await useWizard('2');
  const { state } = wizard;
  const { quickClaim } = state.editor!;
  quickClaim.prplQuickLossDtos![0]!.sumrealpay = 1500;
  quickClaim.prplQuickClaimPaymentDtos![0]!.payreffee = 1500;
  const toasts = recordToasts();
  const answer = loseAnswers(Api.QUICK_WORKFLOW);
  for (let step = 0; step < 3; step++) await state.next();
  await expect(state.next()).rejects.toThrow();
  answer();
  return { ...wizard, quickClaim, toasts };
}

test('a submission whose answer was lost is told with the next tap, and not made again', async () => {
  const { state, sent, toasts } = await useLostSubmission();
  await state.next();
  expect(toasts.at(-1)).toBe('保存成功');
  expect(await sent(Api.QUICK_SAVE)).toHaveLength(1);
});

test('what is corrected after a submission whose answer was lost isn’t told as saved', async () => {
  const { state, sent, toasts, quickClaim } = await useLostSubmission();
  quickClaim.prplQuickClaimPaymentDtos![0]!.accountcode = '6217001';
  await state.next();
  expect(toasts.at(-1)).toBe('该案件已提交，之后修改的内容未保存');
  expect(await sent(Api.QUICK_SAVE)).toHaveLength(1);
});

test('a claim that somebody else has submitted meanwhile isn’t told as saved', async () => {
  const { state } = await useWizard('1');
  const toasts = recordToasts();
  answerAt(Api.QUICK_SAVE, { rtnCode: '9999', rtnMsg: '该案件已提交' });
  answerAt(Api.QUICK_LIST, { rtnCode: '0000', content: [] });
  for (let taps = 0; taps < 2; taps++) await state.saveDraft();
  expect(new Set(toasts)).toEqual(new Set(['该案件已提交或已放弃，不能编辑']));
});
