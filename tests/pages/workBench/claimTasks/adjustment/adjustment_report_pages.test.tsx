import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { AppQueryByCompensatenoReq } from '@/model/workbench/claimTasks/app_query_req';
import { AdjustmentBasicPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_basic_page_state';
import type { AdjustmentEditor } from '@/pages/workBench/claimTasks/adjustment/adjustment_editor';
import { AdjustmentReportPage } from '@/pages/workBench/claimTasks/adjustment/adjustment_report_page';
import { AdjustmentReportPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_report_page_state';
import { AdjustmentReportingPage } from '@/pages/workBench/claimTasks/adjustment/adjustment_reporting_page';
import { AdjustmentReportingPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_reporting_page_state';
import { updateAdjustment } from '@/pages/workBench/claimTasks/adjustment/update_adjustment';
import { Api } from '@/services/api/api';
import { QueryCompensateListService } from '@/services/workbench/claimTasks/query_compensate_list_service';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerAt, loseAnswers } from '../../../../support/gateway';
import { recordToasts } from '../../../../support/toasts';
import { openCase, openStep, samples, showStep, useCase } from './case';

const begun = '43208322026000011';

/** A case under way, whose report has these facts and values. */
async function useReport(riskcode = '3102') {
  const gateway = await useCase(begun);
  const editor = (await openCase(begun)).editor!;
  const { facts, adjustment } = editor;
  Object.assign(facts, {
    riskcode,
    insuredname: '高文斌',
    riskcodename: '水稻',
    statquantity: 100,
    insurestartdate: '2026-01-01',
    insureenddate: '2026-12-31',
    damagestartdate: '2026-05-01',
    damagename: '洪涝',
  });
  facts.findCatasInfoByRegistDto!.ctastropheName = null;
  Object.assign(adjustment.saveAdjustReportExtDto!, {
    insuranceUnit: '1',
    insuranceUnitName: '亩',
    insuranceStatus: '1',
    insuranceStatusName: '部分受损',
    growthPhase: '抽穗',
    animalAge: null,
    bodyWeight: null,
    insuranceCount: '100',
    actualCount: '90',
    differentInsurance: '1',
    differentInsuranceName: '能够',
    fullInsurance: '1',
    fullInsuranceName: '足额',
    doubleInsurance: '0',
    doubleInsuranceName: '不存在',
    thridPartyRecoveryName: '没有',
    thridParty: null,
    thridPartyDuty: null,
  });
  const values = adjustment.saveAdjustReportExtDto!;
  return { ...gateway, editor, facts, values, adjustment };
}

const textOf = (editor: AdjustmentEditor) => {
  expect(openStep(AdjustmentReportingPageState, editor).check()).toBe(true);
  return editor.adjustment.prplltextContexts!;
};

const plants = `一、被保险人概括
 被保险人高文斌 ，投保水稻险种，保险数量100亩保险期限2026-01-01至2026-12-31。
二、事故经过及原因调查
2026-05-01，因洪涝造成标的物受损，造成保险标的部分受损。（种植险：出险时标的生长时期为抽穗时期）。
三、认定责任
出险原因为 洪涝,属于保险责任。
四、足额投保
投保数量100，实际可保数量90，能够区分保险标的，属于足额投保
五、是否存在重复投保及向第三者追偿前景
被保险人不存在重复投保没有向第三者追偿前景。`;

test('the report of plants, of animals, and of a catastrophe', async () => {
  const { editor, facts, adjustment } = await useReport();
  expect(textOf(editor)).toBe(plants);
  expect(adjustment.saveAdjustReportExtDto!.accidentReason).toBe('洪涝');

  facts.findCatasInfoByRegistDto!.ctastropheName = '台风';
  expect(textOf(editor)).toContain('因洪涝(灾害事件:台风) 造成标的物受损');
  // Anywhere in the code.
  facts.riskcode = '3132';
  expect(textOf(editor)).toContain('投保水稻 险种，保险数量100亩');
  expect(textOf(editor)).toContain('。（养殖险：出险标的畜龄为，尸重/尸长为）。\n三、认定责任');
});

test.for([
  ['张三', '放水', '（第三者为张三，因放水产生责任造成保险标的损失）。'],
  ['', '放水', '（因放水产生责任造成保险标的损失）。'],
  ['张三', '', '（第三者为张三）。'],
])(
  'the report ends with who else may have to pay: %s, %s',
  async ([thridParty, thridPartyDuty, clause]) => {
    const { editor, values } = await useReport();
    Object.assign(values, { thridParty, thridPartyDuty });
    expect(textOf(editor)).toBe(plants + clause);
  },
);

test('a report with gaps is neither saved nor shown', async () => {
  const toasts = recordToasts();
  const { editor, facts, values, sent } = await useReport();
  const state = openStep(AdjustmentReportingPageState, editor);
  const gaps: [record: object, key: string, message: string][] = [
    [values, 'doubleInsurance', '请选择被保人是否重复投保'],
    [values, 'fullInsurance', '请填选择是否足额投保'],
    [values, 'differentInsurance', '请填选择区分保险标的'],
    [values, 'actualCount', '请填写实际可保数量'],
    [values, 'insuranceCount', '请填写投保数量'],
    [values, 'growthPhase', '请填写生长时期'],
    [values, 'insuranceStatus', '请选择标的物的状态'],
    [facts, 'damagestartdate', '请选择事故原因时间'],
    [values, 'insuranceUnit', '请选择保险单位'],
    [facts, 'statquantity', '请录入保险数量'],
  ];
  // Each comes before those that are missing already.
  for (const [record, key] of gaps) {
    Object.assign(record, { [key]: null });
    await state.saveDraft();
  }
  expect(toasts).toEqual(gaps.map(([, , message]) => message));
  expect(await sent(Api.SAVEAJUSTMENT)).toEqual([]);
});

const field = (name: string) => page.getByRole('textbox', { name, exact: true });
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });

test('the gaps are filled in within the sentences', async () => {
  const { editor, facts, values, adjustment } = await useReport();
  await showStep(AdjustmentReportingPage, editor);
  await field('保险数量').fill('');
  expect(facts.statquantity).toBe(0);
  await field('生长时期').fill('灌浆');
  await expect.element(field('保险数量')).toHaveValue('0');
  await field('保险数量').fill('12.5');
  expect([facts.statquantity, values.growthPhase]).toEqual([12.5, '灌浆']);
  // No number takes a sign.
  await field('保险数量').fill('-13');
  await field('投保数量').fill('-14');
  expect([facts.statquantity, values.insuranceCount]).toEqual([13, '14']);
  await expect.element(button(/^追偿前景/)).toBeDisabled();
  await button(/^足额投保/).click();
  await page.getByRole('option', { name: '不足额' }).click();
  await button('确定').click();
  await expect.element(button('足额投保 不足额')).toBeVisible();

  facts.damagestartdate = null;
  await button(/^事故时间/).click();
  await button('确定').click();
  await expect.poll(() => facts.damagestartdate).toMatch(/^\d{4}-\d\d-\d\d$/);
  const picked = facts.damagestartdate;
  updateAdjustment(editor);
  expect(adjustment.saveAdjustBasicReqDto!.damagestartdate).toBe(picked);
});

const open = (editor: AdjustmentEditor) => openStep(AdjustmentReportPageState, editor);

test('a submission makes a task for the checkers and leads back to the list', async () => {
  const toasts = recordToasts();
  const { editor, claim, sent } = await useReport();
  const state = open(editor);
  await Promise.all([state.finish(), state.finish()]);
  expect(toasts).toEqual(['提交成功']);
  expect(navigator.top!.name).toBe('/adjustment_list/');
  expect(claim.tasks.at(-1)).toMatchObject({ node: 'veric', status: '0' });
  expect(await sent(Api.SAVEAJUSTMENT)).toMatchObject([{ operateType: '4' }]);
  expect(await sent(Api.CHECKPUB)).toMatchObject([{ operatype: '4', claimno: claim.claimno }]);
});

test('who is paid otherwise than their households are due gets it only when the user says so', async () => {
  const { editor, adjustment, sent } = await useReport();
  const [first, second] = adjustment.payments!;
  first!.payreffee = 41_000;
  second!.payreffee = 5662;
  await showStep(AdjustmentReportPage, editor);
  await button('提交').click();
  const question = `${first!.payfeename}应得赔款41580元，付款金额为41000元`;
  await expect.element(page.getByRole('dialog')).toHaveTextContent(question);
  await button('取消').click();
  expect(await sent(Api.SAVEAJUSTMENT)).toEqual([]);
  await button('提交').click();
  await button('确定').click();
  await expect.poll(() => sent(Api.SAVEAJUSTMENT)).toHaveLength(1);
});

test('who is paid for others is asked about, and so is who gets nothing', async () => {
  const { editor, adjustment } = await useReport();
  const [payment, other] = adjustment.payments!;
  const { payfeename: first } = payment!;
  const { payfeename: second } = other!;
  const village = { payfeename: '河口村村民委员会', identifynumber: '54320832ME' };
  await showStep(AdjustmentReportPage, editor);
  const asks = async (question: string) => {
    await button('提交').click();
    await expect.element(page.getByRole('dialog')).toHaveTextContent(`${question}，确定提交吗？`);
    await button('取消').click();
  };
  // An heir in place of a farmer.
  Object.assign(other!, { payfeename: '何小宝', identifynumber: '320832201201011234' });
  await asks(`何小宝应得赔款0元，付款金额为5082元； ${second}应得赔款5082元，未付款`);
  adjustment.payments!.pop();
  payment!.payreffee = 46_662;
  await asks(`${first}应得赔款41580元，付款金额为46662元； ${second}应得赔款5082元，未付款`);
  Object.assign(payment!, village);
  await asks(
    `${village.payfeename}应得赔款0元，付款金额为46662元； ${first}应得赔款41580元、${second}应得赔款5082元，未付款`,
  );
});

test('another number, name or account than the household has is asked about', async () => {
  const { editor, adjustment, sent } = await useReport();
  const [first, second] = adjustment.payments!;
  const { identifynumber, payfeename, accountcode: card } = first!;
  const slip = `${identifynumber!.slice(0, -1)}9`;
  Object.assign(first!, { identifynumber: slip, accountcode: '6230520550000007777' });
  const { accountcode } = second!;
  second!.accountcode = accountcode!.slice(1);
  await showStep(AdjustmentReportPage, editor);
  await button('提交').click();
  const dialog = page.getByRole('dialog');
  const aboutNumber = `${payfeename}（${slip}）应得赔款0元，付款金额为41580元； ${payfeename}（${identifynumber}）应得赔款41580元，未付款`;
  const aboutAccount = `${second!.payfeename}的证件号码与分户相同，账号不同 付款：${second!.accountcode} 分户：${accountcode}`;
  await expect.element(dialog).toHaveTextContent(`${aboutAccount}； ${aboutNumber}，确定提交吗？`);
  await button('取消').click();
  Object.assign(first!, { identifynumber, payfeename: '王五', accountcode });
  second!.accountcode = accountcode;
  await button('提交').click();
  const aboutName = `王五的证件号码与分户相同，户名不同 付款：王五 分户：${payfeename}`;
  const aboutCard = `王五的证件号码与分户相同，账号不同 付款：${accountcode} 分户：${card}`;
  await expect.element(dialog).toHaveTextContent(`${aboutName}； ${aboutCard}，确定提交吗？`);
  // It may be right.
  await button('确定').click();
  await expect.poll(() => sent(Api.SAVEAJUSTMENT)).toHaveLength(1);
});

test('a loss that was verified otherwise than the households have it is asked about', async () => {
  const { editor, adjustment, sent } = await useReport();
  const [payment] = adjustment.payments!;
  adjustment.payments!.length = 1;
  Object.assign(adjustment.prpllossDtoList![0]!, { sumloss: 1000, sumrealpay: 1000 });
  payment!.payreffee = 1000;
  adjustment.updateTotals();
  await showStep(AdjustmentReportPage, editor);
  await button('提交').click();
  const question = '核定损失为1000元，出险分户的赔付金额合计46662元；';
  await expect.element(page.getByRole('dialog')).toHaveTextContent(question);
  await button('取消').click();
  expect(await sent(Api.SAVEAJUSTMENT)).toEqual([]);
});

test('who gets nothing since nobody has verified their loss is named', async () => {
  const { editor, adjustment } = await useReport();
  const [first, second] = adjustment.households!;
  Object.assign(second!, { kindcode: '310102', kindname: '附加险' });
  const sumloss = first!.lossamount;
  Object.assign(adjustment.losses![0]!, { sumloss, sumrealpay: sumloss });
  adjustment.payments!.length = 1;
  await showStep(AdjustmentReportPage, editor);
  await button('提交').click();
  const loss = '水稻（附加险）的核定损失为0元，出险分户的赔付金额合计5082元';
  const question = `${loss}； ${second!.familyname}应得赔款5082元，未付款，确定提交吗？`;
  await expect.element(page.getByRole('dialog')).toHaveTextContent(question);
});

test.for([
  [
    { unitname: '', accountcode: null, identifytype: '' },
    /^请补充“支付对象信息”：\n\S+缺少开户行全称、收款人账号、收款人证件类型$/,
  ],
  [{ payreffee: 0 }, /缺少付款金额，不付款请删除$/],
  [{ payreffee: 41_580.01 }, /付款金额合计46662.01元，与赔款46662元不一致/],
] as const)('a payment with %o isn’t submitted', async ([fields, refusal]) => {
  const toasts = recordToasts();
  const { editor, adjustment, sent } = await useReport();
  Object.assign(adjustment.payments![0]!, fields);
  await open(editor).finish();
  expect(toasts.at(-1)).toMatch(refusal);
  expect(await sent(Api.SAVEAJUSTMENT)).toEqual([]);
});

test('a claim that is due for public notice is put up for it, or submitted nevertheless', async () => {
  const toasts = recordToasts();
  const { editor, claim, adjustment, sent } = await useReport();
  await showStep(AdjustmentReportPage, editor);
  claim.publicity = 'due';
  await button('提交').click();
  const dialog = page.getByRole('dialog');
  await expect.element(dialog).toHaveTextContent(`计算书号：${claim.compensateno}`);
  await button('理赔公示').click();
  await expect.poll(() => toasts).toEqual(['已发起理赔公示！\n请至理赔公示查询页查看进度']);
  expect(claim.publicity).toBe('started');
  // The notice tells what the gateway has.
  expect(await sent(Api.SAVEAJUSTMENT)).toMatchObject([{ operateType: '2' }]);

  answerAt(Api.CHECKPUB, { rtnCode: '1' });
  adjustment.saveAdjustBasicReqDto!.compensateno = '';
  await button('提交').click();
  await expect.element(dialog).toHaveTextContent(/^服务异常!计算书号：\s*请先/);
  await button('理赔公示').click();
  await expect.poll(() => toasts[1]).toBe('请先暂存后再进行理赔公示');
  await expect.element(dialog).not.toBeInTheDocument();
  await button('提交').click();
  await button('提交核赔').click();
  await expect.poll(() => toasts.at(-1)).toBe('提交成功');
});

test('a public notice whose answer got lost is asked about again', async () => {
  recordToasts();
  const { editor, claim, sent } = await useReport();
  claim.publicity = 'due';
  const relent = loseAnswers(Api.UPLOADCLAIMPUB);
  const dialog = vi.spyOn(ShowDialogPage, 'alert').mockResolvedValue();
  const publish = () => dialog.mock.lastCall![2]!.cancelCallback!();
  const state = open(editor);
  await state.finish();
  await expect(publish()).rejects.toThrow();
  relent();
  await state.finish();
  expect(dialog).toHaveBeenCalledTimes(2);
  await publish();
  await state.finish();
  expect(dialog).toHaveBeenCalledTimes(2);
  const saves = await sent(Api.SAVEAJUSTMENT);
  expect(saves.map(({ operateType }) => operateType)).toEqual(['2', '4']);
});

test('words about another compensation are marked, and submitted only when the user says so', async () => {
  recordToasts();
  const { editor, adjustment, claim, sent } = await useReport();
  const [loss] = adjustment.prpllossDtoList!;
  loss!.sumrealpay = 900;
  updateAdjustment(editor);
  await showStep(AdjustmentReportPage, editor);
  const notice = page.getByText('其中没有现在的赔款900元');
  await expect.element(notice).not.toBeInViewport();
  await button('提交').click();
  await expect.element(page.getByRole('dialog')).toHaveTextContent('没有现在的赔款900元');
  await button('取消').click();
  await expect.element(button('清空后由系统重新生成')).toBeInViewport({ ratio: 1 });
  expect(await sent(Api.SAVEAJUSTMENT)).toEqual([]);

  await page.getByRole('textbox').fill('协商赔付900元');
  await expect.element(notice).not.toBeInTheDocument();
  loss!.sumrealpay = 800;
  updateAdjustment(editor);
  await page.getByRole('textbox').fill('');
  await button('提交').click();
  await expect.poll(() => sent(Api.SAVEAJUSTMENT)).toMatchObject([{ prplctextContexts: '' }]);
  const { prplctextContext } = await QueryCompensateListService.queryCompensateProcessInfo(
    AppQueryByCompensatenoReq.with({ compensateno: claim.compensateno }),
  );
  expect(prplctextContext).toContain('赔款合计800元');
});

test('words are never emptied unasked, and asked about whenever the claim comes back', async () => {
  recordToasts();
  const { editor, adjustment, sent } = await useReport();
  const { prplctextContexts: words } = adjustment;
  adjustment.prpllossDtoList![0]!.sumrealpay = 900;
  await openStep(AdjustmentBasicPageState, editor).saveDraft();
  expect(await sent(Api.SAVEAJUSTMENT)).toMatchObject([{ prplctextContexts: words }]);
  const { editor: reopened } = await openCase(begun);
  await showStep(AdjustmentReportPage, reopened!);
  await button('提交').click();
  await expect.element(page.getByRole('dialog')).toHaveTextContent('没有现在的赔款900元');
});

test('words about a claim that pays nothing stay', async () => {
  recordToasts();
  const { claim, sent } = await useCase(begun);
  claim.adjustment!.prpllossDtoList[0].sumrealpay = 0;
  claim.adjustment!.prplctextContexts = '不属于保险责任';
  const editor = (await openCase(begun)).editor!;
  await openStep(AdjustmentBasicPageState, editor).saveDraft();
  expect(await sent(Api.SAVEAJUSTMENT)).toMatchObject([{ prplctextContexts: '不属于保险责任' }]);
});

test('a new report says whether somebody else may have to pay, and follows its form', async () => {
  await useCase(samples.sow);
  const editor = (await openCase(samples.sow)).editor!;
  const { facts, adjustment } = editor;
  const values = adjustment.saveAdjustReportExtDto!;
  expect(values).toMatchObject({ thridPartyRecovery: '1', thridPartyRecoveryName: '不存在' });
  facts.replevyflag = '1';
  updateAdjustment(editor);
  expect(values).toMatchObject({ thridPartyRecovery: '0', thridPartyRecoveryName: '存在' });
  expect(adjustment.prplltextContexts).toBeNull();
});

test('a stored report stays until its form is changed, whatever is saved first', async () => {
  const { claim } = await useCase(begun);
  const form = claim.adjustment!.saveAdjustReportExtDto;
  Object.assign(form, { insuranceUnit: '9', insuranceUnitName: '平方米' });
  claim.adjustment!.prplltextContexts = '保险数量12345平方米';
  const editor = (await openCase(begun)).editor!;
  const { adjustment } = editor;
  expect(adjustment.saveAdjustReportExtDto!.insuranceUnitName).toBe('平方米');
  updateAdjustment(editor);
  expect(adjustment.prplltextContexts).toBe('保险数量12345平方米');
  adjustment.saveAdjustReportExtDto!.growthPhase = '灌浆';
  updateAdjustment(editor);
  expect(adjustment.prplltextContexts).toContain('生长时期为灌浆时期');
});

test('what only the report tells isn’t taken for somebody else’s change after a lost answer', async () => {
  const { editor } = await useReport();
  openStep(AdjustmentReportingPageState, editor).setQuantity('50');
  const relent = loseAnswers(Api.SAVEAJUSTMENT);
  const saveDraft = () => openStep(AdjustmentBasicPageState, editor).saveDraft();
  await expect(saveDraft()).rejects.toThrow();
  relent();
  const ask = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
  await saveDraft();
  expect(ask).not.toHaveBeenCalled();
  expect(navigator.top?.name).toBe('/adjustment_list/');
});

test('a viewer reads both texts and goes back', async () => {
  const { editor, sent } = await useReport();
  await showStep(AdjustmentReportPage, { ...editor, canEdit: false });
  await expect.element(page.getByRole('textbox')).toHaveAttribute('readonly');
  await expect.element(button('暂存')).not.toBeInTheDocument();
  await page.getByText('返回').click();
  expect(navigator.top!.name).toBe('/adjustment_list/');
  expect(await sent(Api.CHECKPUB)).toEqual([]);
});
