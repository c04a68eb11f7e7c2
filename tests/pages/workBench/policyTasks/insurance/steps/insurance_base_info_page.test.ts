import { expect, test, vi } from 'vitest';
import { AdministrationModel } from '@/model/common/administration_model';
import { ChipDto } from '@/model/common/chip_dto';
import { PrpTaddress } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { Api } from '@/services/api/api';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { findProposal } from '../../../../../../gateway/proposals';
import { useSignedInGateway } from '../../../../../support/gateway';
import { recordToasts } from '../../../../../support/toasts';
import { openBaseStep, samples } from './base_step';

interface Row {
  selectCallback: () => void;
}

/** Chooses an entry of the dictionary that a row opens. */
function choose(row: Row, code: string, name = ''): void {
  const pick = vi.spyOn(OVKPickerDataService, 'pickSingleData').mockResolvedValue();
  row.selectCallback();
  pick.mock.lastCall![0](ChipDto.of(code, name));
  pick.mockRestore();
}

function chooseDate(row: Row, moment: string): void {
  const pick = vi.spyOn(CupertinoPick, 'showCupertinoDatePicker').mockResolvedValue();
  row.selectCallback();
  pick.mock.lastCall![0](moment.slice(0, 10), `${moment}.000`);
  pick.mockRestore();
}

test('a period longer than the risk allows is refused, another one costs a new premium', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const { step, main, proposal } = await openBaseStep(samples.rice);
  Object.assign(main, { startdate: '2027-01-01', enddate: '2027-12-31' });
  const choose = (day: string) => chooseDate(step.period('enddate', '保险止期'), day);
  choose('2028-01-03');
  await vi.waitFor(() => expect(toasts).toEqual(['保险期限日期差不能超过该产品的最大保险期限！']));
  expect(main.enddate).toBe('2027-12-31');
  choose('2027-12-31');
  expect(proposal.premiumCalculated).toBe(true);
  choose('2028-01-02');
  await vi.waitFor(() => expect(main.enddate).toBe('2028-01-02'));
  expect(proposal).toMatchObject({ premiumCalculated: false, maxStep: 2 });
});

test('households are made public for three days at least', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const { step } = await openBaseStep(samples.rice);
  chooseDate(step.publicity('publicitystarttime', '公示起期'), '2027-01-01 08:30:00');
  const choose = (end: string) => chooseDate(step.publicity('publicityendtime', '公示止期'), end);
  choose('2027-01-04 08:29:00');
  expect(step.agri.publicityendtime).toBe('');
  await vi.waitFor(() => expect(toasts).toEqual(['公示止期需在公示起期三日之后，请重新选择']));
  choose('2027-01-04 08:30:00');
  expect(step.agri).toMatchObject({
    publicitystarttime: '2027-01-01 08:30:00',
    publicityendtime: '2027-01-04 08:30:00',
  });
});

test('a proposal that is no renewal after all is again what it was', async () => {
  await useSignedInGateway();
  const { editor, step, main } = await openBaseStep(samples.rice);
  editor.firstEdit = { edittype: '2', edittypename: '复制投保单' };
  choose(step.renewal, '1');
  expect(main).toMatchObject({ repolicyflag: '1', edittype: '1', edittypename: '续保' });
  choose(step.renewal, '0');
  expect(main).toMatchObject({ repolicyflag: '0', edittype: '2', edittypename: '复制投保单' });
  editor.firstEdit = { edittype: '1', edittypename: '续保' };
  choose(step.renewal, '0');
  expect(main).toMatchObject({ edittype: '0', edittypename: '新保' });
});

test('the renewed policy has to exist, and to insure the same risk', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  const { step, main } = await openBaseStep(samples.rice);
  const policyOf = (riskcode: string) =>
    state.proposals
      .map(({ record }) => record.tmainQueryDetailRespDto)
      .find((policy) => policy.policyno && policy.riskcode === riskcode)!.policyno;
  for (const number of ['P1', policyOf('3102'), policyOf('3101')]) {
    main.repolicyno = number;
    await step.checkRenewed();
  }
  expect(toasts).toEqual([
    '当前输入的投保单/保单无效！',
    '当前输入的投保单/保单和当前险种不一致！',
  ]);
});

test('an agent belongs to a source of business, a salesman to an institution', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const { step, main } = await openBaseStep(samples.rice);
  choose(step.sales.source, '1', '专业代理');
  step.sales.agreement.selectCallback();
  Object.assign(main, { agentcode: 'A320832001', agentcodeName: '江苏禾兴保险代理有限公司' });
  choose(step.sales.source, '1', '专业代理');
  expect(main.agentcode).toBe('A320832001');
  choose(step.sales.source, '2', '兼业代理');
  expect(main).toMatchObject({ agentcode: '', agentcodeName: '', businessnaturename: '兼业代理' });

  Object.assign(main, { comcode: '', businessnature: '' });
  step.sales.agent.selectCallback();
  await vi.waitFor(() => expect(toasts).toEqual(['请选择代理人', '请选择归属机构']));
});

test('the first insured address follows the area', async () => {
  await useSignedInGateway();
  const { step, proposal } = await openBaseStep(samples.rice);
  const show = vi.spyOn(AdministrationDialog, 'show').mockResolvedValue();
  const chooseTown = (administrationname4: string) => {
    step.chooseArea();
    const area = { administrationname3: '泽安县', administrationname4 };
    show.mock.lastCall![0](Object.assign(new AdministrationModel(), area));
    return proposal.taddressQueryDetailRespDtos;
  };
  proposal.taddressQueryDetailRespDtos!.push(PrpTaddress.with({ addressname: '另一处' }));
  expect(proposal.householdChanged).toBe(false);
  expect(chooseTown('稻香镇')).toMatchObject([
    { addressname: '泽安县稻香镇' },
    { addressname: '另一处' },
  ]);
  proposal.taddressQueryDetailRespDtos = null;
  expect(chooseTown('河口镇')).toMatchObject([{ addressno: 1, addressname: '泽安县河口镇' }]);
  // Each household is stored with its area.
  expect(proposal.householdChanged).toBe(true);
});

test('areas are counted anew in another unit, and insured for as much', async () => {
  await useSignedInGateway();
  const { step, main, proposal } = await openBaseStep(samples.greenhouses);
  choose(step.unit, '9', '平方米');
  expect(proposal.premiumCalculated).toBe(true);
  const [line] = proposal.coverages;
  const { amount, premium } = line!;
  const isCounted = (...quantities: string[]) =>
    vi.waitFor(() => expect([main.statquantity, line!.quantity]).toEqual(quantities));
  choose(step.unit, '1', '亩');
  await isCounted('3.24', '3.24');
  line!.calulatePremium();
  expect(line).toMatchObject({ amount, premium });
  expect(proposal.premiumCalculated).toBe(false);
  // What has no area in common with the others is counted as it is.
  choose(step.unit, '10', '延长米');
  await isCounted('2160.0', '2160.0');
  choose(step.unit, '1', '亩');
  await isCounted('3.24', '3.24');
  line!.calulatePremium();
  expect(line).toMatchObject({ amount, premium });
  // Their coverages have quantities of their own.
  expect(step.quantity.labelType).toBe('common');
});

test('what was stored in running metres is insured for as much in 亩', async () => {
  const { state } = await useSignedInGateway();
  const { record } = findProposal(state, samples.greenhouses)!;
  Object.assign(record.tmainQueryDetailRespDto, { statunitcode: '10', unitcode: '10' });
  const { step, main, proposal } = await openBaseStep(samples.greenhouses);
  const [line] = proposal.coverages;
  const { amount } = line!;
  choose(step.unit, '1', '亩');
  await vi.waitFor(() => expect(main.statquantity).toBe('3.24'));
  line!.calulatePremium();
  expect(line!.amount).toBe(amount);
});

test('households that only the office can change are neither asked for nor written anew', async () => {
  const { requests } = await useSignedInGateway();
  const { step, main, proposal } = await openBaseStep(samples.sixHouseholds);
  const [before, area] = [Number(main.statquantity), new AdministrationModel()];
  const show = vi
    .spyOn(AdministrationDialog, 'show')
    .mockImplementationOnce(async (choose) =>
      choose(Object.assign(area, { administration4: '320832102000' })),
    );
  await step.chooseArea();
  show.mockRestore();
  choose(step.unit, '9', '平方米');
  const inSquareMetres = Number(((before * 2000) / 3).toFixed(2));
  await vi.waitFor(() => expect(Number(main.statquantity)).toBe(inSquareMetres));
  expect(proposal.householdChanged).toBe(false);
  expect(requests.filter(({ url }) => url === Api.QUERYAPPHOUSEHOLDDETAILINFO)).toEqual([]);
});
