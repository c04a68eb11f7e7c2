import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CacheManager } from '@/controller/cache/cache_manager';
import { CommonTools } from '@/controller/event/common_tools';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AdjustmentBasicRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { AdjustmentBasicPage } from '@/pages/workBench/claimTasks/adjustment/adjustment_basic_page';
import { AdjustmentBasicPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_basic_page_state';
import { AffectedHouseholdsState } from '@/pages/workBench/claimTasks/adjustment/affected_households_state';
import {
  openDocuments,
  openPlots,
  openRecords,
} from '@/pages/workBench/claimTasks/adjustment/side_screens';
import { AdjustmentLossWidget } from '@/pages/workBench/claimTasks/widgets/adjustment_loss_widget';
import { Api } from '@/services/api/api';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import type { Fields } from '../../../../../gateway/proposals';
import { answerAt, loseAnswers, refuseAt } from '../../../../support/gateway';
import { judgeRefusals } from '../../../../support/questions';
import { recordToasts } from '../../../../support/toasts';
import { openCase, openStep, showStep, useCase } from './case';

/** Of rice: untouched, taken by somebody else meanwhile, imported with twelve households, begun. */
const [fresh, taken, imported, begun] = [
  '43208002026000009',
  '43208002026000005',
  '43208002026000008',
  '43208322026000011',
] as const;

test('an untouched case is taken up, of which the list hears', async () => {
  const { claim, sent } = await useCase(fresh);
  const signals: unknown[] = [];
  const stop = CommonTools.refreshStream.listen((signal) => signals.push(signal));
  const { editor } = await openCase(fresh);
  stop();
  expect(claim.tasks.at(-1)).toMatchObject({ status: '2', handler: { userCode: 'lihua' } });
  expect(signals).toContain(true);
  expect(editor).toMatchObject({ canEdit: true, hasMoreHouseholds: false });
  const { adjustment, facts, unit } = editor!;
  expect(adjustment).toMatchObject({
    flowid: claim.flowid,
    nodetype: 'compe',
    paymententrymethod: '0',
    prpllossDtoList: null,
    saveAdjustBasicReqDto: { currency: 'CNY', lflag: 'L', classcode: '31' },
  });
  expect(adjustment.prplvirturlitemDtos).toHaveLength(6);
  expect(new Set(adjustment.prplvirturlitemDtos!.map(({ unit }) => unit))).toEqual(
    new Set([unit.chipCode]),
  );
  // The policy's, where the case has none of its own.
  expect(facts.publicitystarttime).toMatch(/^\d{4}-/);
  expect((await sent(Api.QUERYADJUSTMENTBASIC))[0]).toMatchObject({ compensateno: '' });
  expect(await sent(Api.QUERYPAIDLOSS)).toEqual([]);
});

test('the households of an untouched case are asked about when they can’t be read', async () => {
  await useCase(fresh);
  refuseAt(Api.QUERY_HOUSEHOLD_LIST);
  const asked = judgeRefusals('继续');
  await openCase(fresh);
  expect(asked).toEqual([expect.stringContaining('理算分户信息：系统繁忙')]);
});

test('a case has its sheet although the list is older', async () => {
  const { claim } = await useCase(begun);
  answerAt(Api.QUERYADJUSTMENTLIST, async (request, ask) => {
    const { content, ...page } = await (await ask(request)).json();
    const rows = content.map((row: Fields) => ({ ...row, businessno: claim.claimno }));
    return Response.json({ ...page, content: rows });
  });
  const { adjustment } = (await openCase(begun)).editor!;
  expect(adjustment.prpllossDtoList).toMatchObject([{ sumrealpay: 46662 }]);
});

test('a case that somebody else has taken meanwhile is only looked at', async () => {
  const toasts = recordToasts();
  await useCase(taken);
  const { editor } = await openCase(taken);
  expect(editor!.canEdit).toBe(false);
  expect(toasts).toEqual(['该任务已由王芳占用，不能处理']);
});

test('nothing opens for editing until every answer has come; a viewer sees what there is', async () => {
  const { sent } = await useCase(begun);
  const noReply = () => new Response(null, { status: 204 });
  const relent = answerAt(Api.QUERY_ADJUSTOMENT_REPORT, noReply);
  const toasts = recordToasts();
  const state = await openCase(begun);
  expect(state).toMatchObject({ editor: null, hasFailed: true });
  expect(toasts).toEqual(['服务异常!']);
  expect((await openCase(begun, { canEdit: false })).editor!.facts.registno).toBe(begun);

  relent();
  await state.load();
  expect(state).toMatchObject({ editor: { canEdit: true }, hasFailed: false });
  expect(await sent(Api.TAKEUPADJUST)).toEqual([]);
});

test('a viewer isn’t shown a case without its facts', async () => {
  const toasts = recordToasts();
  await useCase(begun);
  refuseAt(Api.QUERYADJUSTMENTBASIC);
  const state = await openCase(begun, { canEdit: false });
  expect(state).toMatchObject({ editor: null, hasFailed: true });
  expect(toasts).toEqual(['系统繁忙']);
});

test('households are counted in the unit of the policy', async () => {
  const { claim } = await useCase(begun);
  claim.adjustment!.saveAdjustBasicReqDto = { statunitcode: '5', statunitname: '株' };
  const { unit, adjustment } = (await openCase(begun)).editor!;
  expect(unit.chipName).toBe('株');
  expect(adjustment.prplvirturlitemDtos).toMatchObject([{ unit: '5' }, { unit: '5' }]);
});

test('a case without any unit can be adjusted, and leaves the households theirs', async () => {
  await CacheManager.openOffline().clear('harvo_offline_box');
  const { claim } = await useCase(begun);
  const units = claim.adjustment!.prplvirturlitemDtos.map(({ unit }: Fields) => unit);
  claim.adjustment!.saveAdjustBasicReqDto = { statunitcode: '' };
  answerAt(Api.QUERY_DATA_DICTIONARY, { rtnCode: '0000', result: [] });
  const { editor } = await openCase(begun);
  expect(editor).toMatchObject({ canEdit: true, unit: { chipCode: '', chipName: '' } });
  expect(editor!.adjustment.prplvirturlitemDtos!.map(({ unit }) => unit)).toEqual(units);
  expect(units).toContain('1');
});

const pay = (payfeename: string, fields = {}) => ({ payfeename, paynature: '1', ...fields });
const [imported1, typed, fee] = [
  pay('甲', { excelflag: '1', payway: '2' }),
  pay('乙'),
  pay('丙', { paynature: '2', excelflag: '1' }),
];

test.for([
  [undefined, '0', ['甲', '乙'], [], []],
  ['0', '0', ['甲', '乙'], [], []],
  ['1', '1', [], ['甲', '丙'], []],
  ['2', '2', [], [], ['甲', '丙']],
  ['3', '3', [], [], []],
] as const)(
  'payments entered by method %s stand in its list',
  async ([stored, method, ...lists]) => {
    const { claim } = await useCase(begun);
    claim.adjustment = {
      ...claim.adjustment,
      paymententrymethod: stored,
      prplclaimpaymentDtoList: [imported1, typed, fee],
    };
    const { adjustment } = (await openCase(begun)).editor!;
    expect(adjustment).toMatchObject({ paymententrymethod: method, paymentchoosetype: method });
    const { summaryPaymentDtoList, householdPaymentDtoList, mergedPaymentDtoList } = adjustment;
    expect(
      [summaryPaymentDtoList, householdPaymentDtoList, mergedPaymentDtoList].map((list) =>
        list!.map(({ payfeename }) => payfeename),
      ),
    ).toEqual(lists);
    expect(adjustment.otherPaymentDtoList).toMatchObject([
      { payfeename: '甲', payway: '2' },
      { payfeename: '乙', payway: '4', paywayname: '银行/转账' },
    ]);
  },
);

test('a draft sends what was changed and all totals, and leads back to the list', async () => {
  const { claim, sent } = await useCase(begun);
  claim.adjustment!.prpllossDtoList = [{ sumrealpay: 100 }, { sumrealpay: 50 }];
  const toasts = recordToasts();
  const { editor } = await openCase(begun);
  const state = openStep(AdjustmentBasicPageState, editor!);
  editor!.facts.growthphase = '抽穗期';
  await Promise.all([state.saveDraft(), state.saveDraft()]);
  expect(toasts).toEqual(['暂存成功']);
  expect(navigator.top!.name).toBe('/adjustment_list/');
  const [request, ...others] = await sent(Api.SAVEAJUSTMENT);
  expect(others).toEqual([]);
  expect(request).toMatchObject({
    operateType: '2',
    saveAdjustBasicReqDto: { growthphase: '抽穗期' },
    saveSumPaidReqDto: { sumdutypaid: 150 },
  });
});

test('a save whose answer was lost shows in the list when the case is left', async () => {
  const { claim } = await useCase(begun);
  const { editor } = await openCase(begun);
  const state = openStep(AdjustmentBasicPageState, editor!);
  editor!.facts.growthphase = '抽穗期';
  loseAnswers(Api.SAVEAJUSTMENT);
  await state.saveDraft().catch(() => {});
  expect(claim.adjustment!.saveAdjustBasicReqDto.growthphase).toBe('抽穗期');
  const refresh = vi.spyOn(CommonTools.refreshStream, 'add');
  editor!.entries.close();
  expect(refresh).toHaveBeenCalledExactlyOnceWith(true);
});

test('too many households can be looked at, but not edited here', async () => {
  const toasts = recordToasts();
  const { sent } = await useCase(imported);
  const { editor } = await openCase(imported);
  const households = openStep(AffectedHouseholdsState, editor!);
  const step = openStep(AdjustmentBasicPageState, editor!);
  expect(households.households).toHaveLength(10);
  households.add(0);
  await expect.poll(() => toasts).toEqual(['更多信息请去PC端进行操作']);
  // Those that weren't loaded would be lost.
  households.households.length = 3;
  await step.saveDraft();
  expect(toasts.slice(1)).toEqual(['该单分户过多，请移至PC端操作']);
  expect(await sent(Api.SAVEAJUSTMENT)).toEqual([]);
  expect(openStep(AdjustmentBasicPageState, { ...editor!, canEdit: false }).check()).toBe(true);
});

test('a new household gets a number of its own, and payments are made anew', async () => {
  await useCase(fresh);
  const editor = (await openCase(fresh)).editor!;
  const { adjustment } = editor;
  const households = adjustment.prplvirturlitemDtos!;
  households.length = 3;
  households.splice(0, 1);
  adjustment.householdPaymentDtoList = [...adjustment.otherPaymentDtoList!];
  const state = openStep(AffectedHouseholdsState, editor);
  state.add(0);
  expect(households.map(({ serialno }) => serialno)).toEqual([2, 4, 3]);
  expect(households[1]).toMatchObject({ riskcode: '3102', claimno: editor.facts.claimno });
  expect(adjustment.householdPaymentDtoList).toEqual([]);
});

test('records, plots and documents of the case open from every step', async () => {
  await useCase(begun);
  const editor = (await openCase(begun)).editor!;
  const state = openStep(AdjustmentBasicPageState, editor);
  const opened = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  for (const open of [openRecords, openPlots, openDocuments]) await state.look(open);
  const maps = Object.fromEntries(opened.mock.calls);
  opened.mockRestore();
  expect(maps['/filing_process_records/']).toEqual({ registno: begun, nodetype: 'compe' });
  expect(maps['/gis_webview/']).toMatchObject({
    type: '2',
    readOnly: '1',
    registno: begun,
    proposalno: editor.facts.policyno,
    templatecode: 'T01',
    riskname: '水稻完全成本保险',
    administrationname: '泽安县',
  });
  expect(maps['/adjustment_image/']).toMatchObject({
    canEdit: true,
    saveAdjustmentReq: { flowid: editor.adjustment.flowid },
  });
});

test('the first step shows the case, and changes it unless it is only looked at', async () => {
  await useCase(begun);
  const editor = (await openCase(begun)).editor!;
  await showStep(AdjustmentBasicPage, editor);
  await page.getByRole('button', { name: /公示起期/ }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect
    .poll(() => editor.facts.publicitystarttime)
    .toMatch(/^\d{4}(-\d\d){2} \d\d(:\d\d){2}$/);
  await page
    .getByLabelText(/赔付数量\(亩\)/)
    .first()
    .fill('12.5');
  expect(editor.facts.lossesnumber).toBe(12.5);
  await page
    .getByLabelText(/赔付数量\(亩\)/)
    .first()
    .fill('');
  expect(editor.facts.lossesnumber).toBeNull();
  await showStep(AdjustmentBasicPage, { ...editor, canEdit: false });
  await expect.element(page.getByRole('button', { name: '暂存' })).not.toBeInTheDocument();
  expect(page.getByRole('textbox').elements()).toEqual([]);
  for (const name of ['理赔记录', '地块信息', '影像资料', '下一步']) {
    await expect.element(page.getByRole('button', { name })).toBeVisible();
  }
});

test.for([
  [
    '3132',
    false,
    '赔付数量 死亡数量 扑杀数量 是否涉诉 受益户次 立案估损金额 立案估损费用 是否可追偿',
  ],
  [null, true, '赔付数量 受灾面积 成灾面积 绝产面积 生长期 受益户次 立案估损金额'],
] as const)('for the risk %s, quick: %s, is asked: %s', async ([riskcode, isQuick, titles]) => {
  const facts = AdjustmentBasicRespDto.with({ riskcode });
  const { container } = await render(
    <OVKForm state={new OVKFormState(false)}>
      <AdjustmentLossWidget facts={facts} isQuick={isQuick} />
    </OVKForm>,
  );
  const text = container.textContent.replaceAll(/\P{Script=Han}/gu, '');
  expect(text).toBe(`损失信息${titles.replaceAll(' ', '')}`);
});
