import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { RouterUtil } from '@/controller/router/router_util';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import InsuranceDetailPage from '@/pages/workBench/policyTasks/insurance/insurance_detail_page';
import { targetName } from '@/pages/workBench/policyTasks/insurance/steps/household_quantities';
import { followHouseholds } from '@/pages/workBench/policyTasks/insurance/steps/update_persons';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { findProposal } from '../../../../../../gateway/proposals';
import { useSignedInGateway } from '../../../../../support/gateway';
import { answerQuestions } from '../../../../../support/questions';
import { openScreen } from '../../../../../support/screens';
import { recordToasts } from '../../../../../support/toasts';
import { openBaseStep, samples, showBaseStep } from './base_step';

const button = (name: string) => page.getByRole('button', { name, exact: true });

async function openEditor(proposalno: string) {
  await openScreen(InsuranceDetailPage, { map: { proposalno, canEdit: true } });
  await expect.element(page.getByText('分户信息', { exact: true })).toBeVisible();
}

/** Somebody from the farmer register, with a plot. */
function farmer(
  identifyNumber: string,
  customerType = '1',
  acreage = '10',
  groupName = '投保标的',
) {
  const plots = [{ areaPlotacreage: acreage }];
  const target = { templateCode: 'T01', customerTargetPlantNoDtoList: plots };
  return Object.assign(
    CustomerListRespDto.with({ identifyNumber, customerType, customerName: identifyNumber }),
    { targetGroups: [{ name: groupName, targets: [CustomerTargetDto.fromJson(target)] }] },
  );
}

const choose = (...farmers: CustomerListRespDto[]) =>
  vi.spyOn(RouterUtil, 'push').mockResolvedValueOnce(farmers);

test('chosen farmers come first, without doubles and units among persons', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  answerQuestions(() => true);
  const { list, households, proposal, main } = await openBaseStep(samples.rice);
  const [known] = households;
  const { customerName, identifyNumber: number } = known!;
  // Registered anew after a slip in the number was found.
  const corrected = Object.assign(farmer(`${number!.slice(0, -1)}7`), { customerName });
  choose(farmer('A'), farmer(number!), corrected, farmer('U', '2'), farmer('B'), farmer('A'));
  await list.add();
  expect(households.slice(0, 2).map(({ identifyNumber }) => identifyNumber)).toEqual(['B', 'A']);
  expect(households).toHaveLength(4);
  expect(known!.identifyNumber).toBe(corrected.identifyNumber);
  expect(toasts).toEqual(['客户类型不一致，已去除', '已去除重复用户']);
  expect(proposal).toMatchObject({ householdChanged: true, premiumCalculated: false, maxStep: 2 });
  // Of 14.5 and 8.1 before, the first household has chosen again.
  expect(main).toMatchObject({ suminsured: 4, statquantity: '38.1' });
  expect(proposal.titemkindMainQueryDetailRespDtos![0]!.quantity).toBe('38.1');
});

test.each([samples.rice, samples.herd])(
  'who has to choose again since their targets have changed keeps their place in %s',
  async (sample) => {
    await useSignedInGateway();
    const toasts = recordToasts();
    const { list, households, main } = await openBaseStep(sample);
    choose(farmer('B'), farmer('A'));
    await list.add();
    const before = [...households];
    const quantity = Number(main.statquantity);
    households[1]!.targetGroups![0]!.targets = [];
    choose(farmer('B', '1', '8'));
    await list.add();
    expect(toasts).toEqual([]);
    expect(households).toEqual(before);
    expect(Number(main.statquantity)).toBeCloseTo(quantity - 2);
  },
);

test('who was registered anew after a slip in the number keeps their place, and stays the applicant', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const { list, households, proposal, main } = await openBaseStep(samples.rice);
  const [first] = households;
  const { customerName, identifyNumber: mistyped } = first!;
  const identifyNumber = `${mistyped!.slice(0, -1)}7`;
  const again = () => Object.assign(farmer(identifyNumber), { customerName, phoneNumber: '139' });
  // A stored proposal may have a row of theirs for each coverage.
  households.push(CustomerListRespDto.with({ ...first, itemCode: '2' }));
  const questions: string[] = [];
  let isRight = false;
  answerQuestions((question) => {
    questions.push(question);
    return isRight;
  });
  // The register may still have the mistyped one, too: only the user knows which is right.
  choose(again());
  await list.add();
  expect(households.map((household) => household.identifyNumber)).not.toContain(identifyNumber);
  isRight = true;
  choose(again());
  await list.add();
  expect(households).toHaveLength(2);
  const numbers = new RegExp(`：${mistyped}\n.*：${identifyNumber}$`);
  expect(questions).toEqual(Array(2).fill(expect.stringMatching(numbers)));
  expect(households[0]).toMatchObject({ customerName, identifyNumber, phoneNumber: '139' });
  // 8.1 are the neighbour's.
  expect(main.statquantity).toBe('18.1');
  const applicant = { insuredname: customerName, identifynumber: identifyNumber };
  expect(proposal.tappliQueryDetailjRespDtos).toMatchObject([applicant]);

  // Earlier releases let both numbers into a proposal.
  households.push(Object.assign(farmer(mistyped!), { customerName, isGone: true }));
  choose(again());
  await list.add();
  expect(households).toHaveLength(2);
  expect(households.map((household) => household.identifyNumber)).not.toContain(mistyped);
  expect(questions).toHaveLength(2);

  // A wrong answer can be taken back.
  for (const number of [mistyped!, identifyNumber]) {
    choose(Object.assign(farmer(number), { customerName }));
    await list.add();
    expect(households.map((household) => household.identifyNumber)).toContain(number);
  }
  expect(toasts).toEqual([]);
});

test('a farmer whose greenhouses can’t be told apart can be chosen again', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const { list, households, proposal } = await openBaseStep(samples.greenhouses);
  const lines = proposal.titemkindMainQueryDetailRespDtos!;
  const film = PrpTitemkindMain.with({ ...lines[0], kindname: '大棚薄膜保险' });
  lines.push(film);
  choose(farmer('A', '1', '40', targetName(film)));
  await list.add();
  expect(toasts).toEqual(['刘长富的大棚分属多个险别，请重新选择该分户']);
  choose(farmer(households[1]!.identifyNumber!, '1', '60', targetName(film)));
  await list.add();
  expect(toasts).toHaveLength(1);
  expect(households).toHaveLength(2);
  expect(film.quantity).toBe('100.0');
});

test('who has to choose again can do so in a long list, which is only shown otherwise', async () => {
  await useSignedInGateway();
  const { editor, households } = await openBaseStep(samples.rice);
  households.push(...['A', 'B', 'C', 'D'].map((number) => farmer(number)));
  const { list } = showBaseStep(editor);
  const last = households.at(-1)!;
  // Their land has changed, or they were deleted and registered again.
  for (const change of [{ targetGroups: [{ name: '投保标的', targets: [] }] }, { isGone: true }]) {
    expect(list.canChange).toBe(false);
    Object.assign(last, change);
    expect(list.canChange).toBe(true);
    expect(list.shown).toContain(last);
    choose(farmer('D', '1', '8'));
    await list.add();
  }
  expect(list.canChange).toBe(false);
  expect(households).toHaveLength(6);
});

test('an applicant who is insured later goes with the household, but a typed phone stays', async () => {
  await useSignedInGateway();
  const { list, editor, households, proposal } = await openBaseStep(samples.rice);
  const [applicant] = proposal.tappliQueryDetailjRespDtos!;
  applicant!.clear();
  Object.assign(applicant!, { insuredname: 'A', identifynumber: 'A', mobile: '137' });
  choose(farmer('A'));
  await list.add();
  Object.assign(households[0]!, { formerNumber: 'A', identifyNumber: 'B', phoneNumber: '139' });
  followHouseholds(editor);
  expect(applicant).toMatchObject({ insuredname: 'A', identifynumber: 'B', mobile: '137' });
});

test('who has had a neighbour’s number by mistake stays the applicant when the neighbour comes', async () => {
  await useSignedInGateway();
  const { list, households, proposal } = await openBaseStep(samples.rice);
  const [first] = households;
  const { customerName, identifyNumber } = first!;
  vi.spyOn(RouterUtil, 'push').mockImplementationOnce(async () => {
    Object.assign(first!, { formerNumber: identifyNumber, identifyNumber: 'A' });
    return [farmer(identifyNumber!)];
  });
  await list.add();
  expect(households).toHaveLength(3);
  const own = { insuredname: customerName, identifynumber: 'A' };
  expect(proposal.tappliQueryDetailjRespDtos).toMatchObject([own]);
  choose(farmer('B'));
  await list.add();
  expect(proposal.tappliQueryDetailjRespDtos).toMatchObject([own]);
});

test('a typed quantity stays until the households change', async () => {
  await useSignedInGateway();
  const { editor, step, proposal } = await openBaseStep(samples.rice);
  step.quantity.onChanged('20');
  expect(proposal).toMatchObject({ premiumCalculated: false, maxStep: 2 });
  const { list, main } = showBaseStep(editor);
  expect(main.statquantity).toBe('20');
  choose(farmer('A', '1', '0.4'));
  await list.add();
  expect(main.statquantity).toBe('23.0');
  // Nobody was chosen, but the farmer's land was corrected on the way.
  vi.spyOn(RouterUtil, 'push').mockImplementationOnce(async () => {
    editor.households[0]!.targetGroups = farmer('A', '1', '0.5').targetGroups;
  });
  proposal.premiumCalculated = true;
  await list.add();
  expect([main.statquantity, proposal.premiumCalculated]).toEqual(['23.1', false]);
});

test('greenhouses are counted for each coverage, and herds tell how they are kept', async () => {
  await useSignedInGateway();
  const greenhouses = await openBaseStep(samples.greenhouses);
  choose(farmer('A', '1', '40', '棚内作物附加险-4003-棚内蔬菜'));
  await greenhouses.list.add();
  const { titemkindMainQueryDetailRespDtos: kept, titemkindAttachQueryDetailRespDtos: added } =
    greenhouses.proposal;
  expect(greenhouses.main.statquantity).toBe('2200.0');
  expect([kept, added].map((lines) => lines![0]!.quantity)).toEqual(['2160.0', '40.0']);

  const { editor, list, proposal } = await openBaseStep(samples.herd);
  const herd = { templateCode: 'T02', quantityNumber: '3', breedType: '02', breedTypeName: '散养' };
  const keeper = farmer('A');
  keeper.targetGroups![0]!.targets = [CustomerTargetDto.fromJson(herd)];
  choose(keeper);
  await list.add();
  const [line] = proposal.titemkindMainQueryDetailRespDtos!;
  expect(line).toMatchObject({ quantity: '163.0', coverstyle: '02', coverstylename: '散养' });
  // It can be chosen for each coverage too; a proposal that is new to the editor has none.
  for (const [before, after] of [
    ['03', '03'],
    [null, '02'],
  ]) {
    line!.coverstyle = before!;
    showBaseStep(editor);
    expect(line!.coverstyle).toBe(after);
  }
});

test('the last household takes the persons of the proposal with it', async () => {
  await useSignedInGateway();
  const ask = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
  const { list, households, proposal } = await openBaseStep(samples.rice);
  const deleteBoth = () => {
    list.deleteSeveral();
    for (const household of [...households]) list.tap(household);
    list.deleteSeveral();
    const [question, confirm, options] = ask.mock.lastCall!;
    expect(question).toBe('是否删除这2户?');
    return { confirm, cancel: options!.cancel! };
  };
  deleteBoth().cancel();
  expect(households).toHaveLength(2);
  // The phone's back button leaves the question without an answer.
  deleteBoth();
  deleteBoth().confirm();
  expect(households).toEqual([]);
  expect(proposal.tappliQueryDetailjRespDtos).toEqual([]);
  expect(proposal.tinsuredQueryDetailjRespDtos).toEqual([]);
});

test('a household is looked at under the number that the gateway has, also after a lost answer', async () => {
  const { state } = await useSignedInGateway();
  const { list, households } = await openBaseStep(samples.rice);
  const [household] = households;
  const open = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const numberShown = async () => {
    open.mockClear();
    list.tap(household!);
    await vi.waitFor(() => expect(open).toHaveBeenCalled());
    return open.mock.lastCall![1].identifyNumber;
  };
  const before = household!.identifyNumber;
  const corrected = '320832196203204537';
  household!.identifyNumber = corrected;
  expect(await numberShown()).toBe(before);

  for (const row of findProposal(state, samples.rice)!.households) {
    if (row.identifyNumber === before) row.identifyNumber = corrected;
  }
  expect(await numberShown()).toBe(corrected);
});

test('the quantity waits until it is known what the others insure, and so does the next step', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  await openEditor(samples.rice);
  const quantity = page.getByRole('textbox', { name: '承保数量' });
  await expect.element(quantity).toHaveValue('22.6');

  const { proposals } = state;
  state.proposals = [];
  await button('删除').first().click();
  await button('确定').click();
  await vi.waitFor(() => expect(toasts).toEqual(['分户信息不存在']));
  await expect.element(quantity).toHaveValue('22.6');
  await button('下一步').click();
  await vi.waitFor(() => expect(toasts).toHaveLength(2));

  state.proposals = proposals;
  await button('下一步').click();
  await expect.element(quantity).not.toBeInTheDocument();
  await page.getByRole('button', { name: '基础信息' }).click();
  await expect.element(quantity).toHaveValue('8.1');
});

test('greenhouses without households ask for these, and not for a quantity that nobody can type', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  await openEditor(samples.greenhouses);
  await button('删除分户').click();
  await page.getByRole('button', { name: /^个人/ }).first().click();
  await button('确认删除').click();
  await button('确定').click();
  await button('下一步').click();
  await vi.waitFor(() => expect(toasts).toEqual(['请选择分户']));
});

test('more than five households are only shown, and what is wrong with them', async () => {
  await useSignedInGateway();
  await openEditor(samples.sixHouseholds);
  await expect
    .element(page.getByText('该单分户数量过多，如需修改分户信息请到电脑端操作'))
    .toBeVisible();
  expect(page.getByRole('button', { name: /^个人/ }).elements()).toHaveLength(5);
  for (const name of ['新增分户', '删除分户', '删除']) expect(button(name).query()).toBeNull();
  await button('四要素校验不通过').click();
  await expect.element(page.getByText('何桂香：姓名与证件号码不一致')).toBeVisible();
});
