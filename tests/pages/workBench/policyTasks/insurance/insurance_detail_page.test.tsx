import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTbeneficialowner } from '@/model/workbench/policyTasks/proposal/unit_people';
import InsuranceDetailPage from '@/pages/workBench/policyTasks/insurance/insurance_detail_page';
import { InsuranceDetailPageState } from '@/pages/workBench/policyTasks/insurance/insurance_detail_page_state';
import type { OpenedProposal } from '@/pages/workBench/policyTasks/insurance/load_proposal';
import { reserveNumber } from '@/pages/workBench/policyTasks/insurance/proposal_map';
import { controllerProblem } from '@/pages/workBench/policyTasks/insurance/proposal_problems';
import { copyProposal } from '@/pages/workBench/policyTasks/insurance/start_proposal';
import { updateQuantities } from '@/pages/workBench/policyTasks/insurance/steps/household_quantities';
import {
  ProposalEntries,
  type StepState,
} from '@/pages/workBench/policyTasks/insurance/steps/proposal_editor';
import { Api } from '@/services/api/api';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { namesByTime, PhonePhotos } from '@/services/workbench/offline/phone_photos';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import type { Stage } from '../../../../../gateway/proposals';
import { answerAt, loseAnswers, useSignedInGateway } from '../../../../support/gateway';
import { openScreen, signInUser, startState } from '../../../../support/screens';
import { typeKey } from '../../../../support/taps';
import { recordToasts } from '../../../../support/toasts';

const committee = { insuredname: '河口村村民委员会', identifynumber: '54320832ME1234567X' };

/** A gateway, with the stored proposal of a stage and a risk. */
async function useProposal(stage: Stage, riskcode: string) {
  const gateway = await useSignedInGateway();
  const { record } = gateway.state.proposals.find(
    (proposal) =>
      proposal.stage === stage && proposal.record.tmainQueryDetailRespDto.riskcode === riskcode,
  )!;
  const main = record.tmainQueryDetailRespDto;
  return { ...gateway, record, main };
}

/** The state of an editor whose steps have nothing to object to. */
async function openEditor(map: Record<string, unknown>, created?: OpenedProposal) {
  const route = await openScreen(() => null, { map, beneath: '/insureManage/' });
  const creation = created && {
    opened: created,
    entries: new UnsavedEntries(ProposalEntries, 'newProposal'),
  };
  const state = startState(new InsuranceDetailPageState(route, creation));
  await vi.waitFor(() => expect(state.editor ?? state.hasFailed).toBeTruthy());
  if (state.editor) state.editor.step = { check: () => true } as StepState;
  return state;
}

/** Saves a draft that arrives without an answer, and leaves it. */
async function loseDraft(map: Record<string, unknown>): Promise<void> {
  const state = await openEditor(map);
  typeKey();
  const answer = loseAnswers(Api.SAVE_PROPOSAL);
  await expect(state.saveDraft()).rejects.toThrow();
  state.dispose();
  answer();
}

test.each([
  { map: {}, title: '投保单制作', canEdit: true },
  { map: { canEdit: false }, title: '投保单详情', canEdit: false },
  { map: { canEdit: true }, locked: '0', title: '投保单详情', canEdit: false },
])('a stored proposal opens with all steps: $map', async ({ map, locked, title, canEdit }) => {
  const { record, main } = await useProposal('entered', '3101');
  record.appModifyFlag = locked;
  Object.assign(record, { spcflag: '2', reason: '合作社统收' });
  const state = await openEditor({ proposalno: main.proposalno, ...map });
  const { proposal, households } = state.editor!;
  expect(state.title).toBe(title);
  expect(proposal).toMatchObject({
    canEdit,
    doType: '2',
    premiumCalculated: true,
    householdChanged: false,
    maxStep: 5,
    spcflag: '2',
    spcflagname: '自缴保费代收、统收',
    reason: '合作社统收',
  });
  expect(households.map(({ customerName }) => customerName)).toContain('徐兰英');
});

test('a draft from before its subsidies goes on with them', async () => {
  const { record, main } = await useProposal('temporary', '3202');
  record.tsubsidyQueryDetailRespDtos = [];
  const toasts = recordToasts();
  const state = await openEditor({ proposalno: main.proposalno });
  state.goTo(5);
  await state.next();
  expect(toasts).toEqual(['请重新计算保费，并核对补贴信息']);
  const { proposal } = state.editor!;
  expect(proposal.premiumCalculated).toBe(false);
  expect(proposal.tsubsidyQueryDetailRespDtos).not.toEqual([]);
});

test('a policy is only looked at, with the households of its proposal', async () => {
  const { main, sent, requests } = await useProposal('policy', '3301');
  const state = await openEditor({ policyno: main.policyno, proposalno: main.proposalno });
  expect(state.title).toBe('保单详情');
  expect(state.editor!.proposal).toMatchObject({ canEdit: false, maxStep: 5 });
  expect(state.editor!.proposal.tmainagriDto).not.toBeNull();
  expect(state.editor!.households.map(({ customerName }) => customerName)).toEqual(['马玉兰']);
  expect(await sent(Api.QUERY_PROPOSA_DETAIL)).toEqual([]);
  const asked = requests.find(({ url }) => url.includes(Api.QUERYHOUSEHOLD))!;
  expect(new URL(asked.url).searchParams.get('businessNo')).toBe(main.proposalno);
});

test('nothing opens until every answer has come', async () => {
  const { main, state: gateway } = await useProposal('entered', '3101');
  const { proposals } = gateway;
  gateway.proposals = [];
  const state = await openEditor({ proposalno: main.proposalno });
  expect(state).toMatchObject({ editor: null, hasFailed: true });
  gateway.proposals = proposals;
  await state.load();
  expect(state.hasFailed).toBe(false);
  expect(state.editor!.households).not.toHaveLength(0);
});

test('a copy is saved as a new proposal, with what its households insure', async () => {
  const { main, sent, state: gateway } = await useProposal('entered', '3101');
  const { proposalno } = main;
  const state = await openEditor({ proposalno, copy: true });
  const { proposal } = state.editor!;
  const copy = proposal.tmainQueryDetailRespDto!;
  expect(copy).toMatchObject({ proposalno: '', edittype: '2', edittypename: '复制投保单' });

  // A draft that is refused leaves nothing behind for the save after it.
  copy.riskcode = '';
  await state.saveDraft();
  copy.riskcode = '3101';
  state.step = 5;
  await state.next();
  const types = (await sent(Api.SAVE_PROPOSAL)).map(({ doType }) => doType);
  expect(types).toEqual(['0', '1']);
  expect(copy.proposalno).toMatch(/^131/);
  expect(copy.proposalno).not.toBe(proposalno);
  const [saved, original] = [copy.proposalno, proposalno].map(
    (number) =>
      gateway.proposals.find(({ record }) => record.tmainQueryDetailRespDto.proposalno === number)!,
  );
  expect(saved!.households).toHaveLength(original!.households.length);
});

test('a new proposal shows its first step', async () => {
  await useSignedInGateway();
  const opened = { proposal: ProposalSaveReq.init(), households: [] };
  const created = { opened, entries: new UnsavedEntries(ProposalEntries, 'newProposal') };
  await openScreen(() => <InsuranceDetailPage created={created} />);
  await expect.element(page.getByText('基本信息')).toBeVisible();
});

test('a copy for another household has it in place of the one before', async () => {
  const { record, main } = await useProposal('entered', '3101');
  Object.assign(record.tinsuredQueryDetailjRespDtos![0]!, committee);
  const proposal = (await copyProposal(main.proposalno))!;
  const gao = { customerName: '高文斌', identifyType: '01', identifyNumber: '320832199003161310' };
  const households = [CustomerListRespDto.with(gao)];
  const { editor } = await openEditor({}, { proposal, households });
  expect(editor!.proposal).toMatchObject({
    tappliQueryDetailjRespDtos: [{ insuredname: '高文斌', mobile: null }],
    tinsuredQueryDetailjRespDtos: [committee],
  });
});

test('what a colleague corrects of a farmer counts for a proposal that is still open', async () => {
  const { main, sent, requests, state: gateway } = await useProposal('entered', '3101');
  const toasts = recordToasts();
  const state = await openEditor({ proposalno: main.proposalno });
  const { proposal, households } = state.editor!;
  const [farmer] = gateway.farmers;
  const { customerCode, customerBasicInfoDto: base, customerBankInfoDto: bank } = farmer!;
  const [land] = farmer!.customerTargetDtos as { customerTargetPlantNoDtoList: object[] }[];
  const chosen = CustomerListRespDto.fromJson({ ...base, ...bank, customerCode });
  chosen.targetGroups = [{ name: '投保标的', targets: [CustomerTargetDto.fromJson(land)] }];
  households.splice(0, households.length, chosen);
  Object.assign(proposal, { householdChanged: true });
  await updateQuantities(state.editor!);
  expect(proposal.coverages[0]!.quantity).toBe('10.7');

  bank!.accountNum = '6228000000000000001';
  Object.assign(land!.customerTargetPlantNoDtoList[0]!, { areaPlotacreage: '7.7' });
  proposal.premiumCalculated = false;
  await state.saveDraft();
  // On a weak signal each query counts.
  const readings = () => requests.filter(({ url }) => url.includes(Api.QUERY_CUSTOMERINFO)).length;
  expect(readings()).toBe(0);
  proposal.premiumCalculated = true;
  state.step = 5;
  await state.next();
  // The applicant has to be known.
  expect(readings()).toBe(1);
  await state.saveDraft();
  expect(toasts).toEqual([
    '请先点击计算总保额及总保费',
    '投保人或被保人已随分户更改，请核对人员信息',
    '承保数量已随分户标的更新，请核对后重新计算保费',
  ]);
  expect(proposal.coverages[0]!.quantity).toBe('11.9');
  proposal.premiumCalculated = true;
  await state.saveDraft();
  const [{ saveRedisList: rows }] = await sent(Api.SAVE_HOUSEHOLD_REDIS);
  expect(rows[0]).toMatchObject({ cardNumber: '6228000000000000001', totalInsureAcreage: '7.7' });
  expect(readings()).toBe(3);

  // A draft with somebody who isn't registered any more could be saved for good later.
  const saved = (await sent(Api.SAVE_PROPOSAL)).length;
  gateway.farmers.shift();
  proposal.hasNewPersons = false;
  await state.next();
  await state.saveDraft();
  const gone = '未能读取农户“周德贵（320******4510）”';
  expect(toasts.filter((toast) => toast.startsWith(gone))).toHaveLength(2);
  expect(await sent(Api.SAVE_PROPOSAL)).toHaveLength(saved);
  gateway.farmers.unshift(farmer!);

  // Nobody can tell whether a plot with another number is the same.
  Object.assign(land!.customerTargetPlantNoDtoList[0]!, { areaPlotNo: 'XW-0999' });
  await state.saveDraft();
  expect(toasts.at(-1)).toBe('周德贵原选的标的已更改，请重新选择该分户');
  expect(await sent(Api.SAVE_PROPOSAL)).toHaveLength(saved);
});

test('a coverage of which the office insures less stays as it is', async () => {
  const { record, main, sent } = await useProposal('entered', '3101');
  const [line] = record.titemkindMainQueryDetailRespDtos!;
  record.titemkindAttachQueryDetailRespDtos = [{ ...line, kindcode: '310102', quantity: '1.3' }];
  const state = await openEditor({ proposalno: main.proposalno });
  await state.saveDraft();
  const [{ titemkindAttachQueryDetailRespDtos: saved }] = await sent(Api.SAVE_PROPOSAL);
  expect(saved).toMatchObject([{ quantity: '1.3' }]);
});

test('a number that was only reserved makes a new proposal no stored one', async () => {
  const { main, sent } = await useProposal('entered', '3101');
  const state = await openEditor({ proposalno: main.proposalno, copy: true });
  state.editor!.proposal.tmainQueryDetailRespDto!.proposalno = '90001';
  await state.saveDraft();
  await state.saveDraft();
  expect((await sent(Api.SAVE_PROPOSAL)).map(({ doType }) => doType)).toEqual(['1', '2']);
});

test.each(['恢复', '放弃'])(
  'a new proposal whose answer got lost is not made twice, also after “%s”',
  async (choice) => {
    const { record, main, sent, state: gateway } = await useProposal('temporary', '3202');
    // Its committee is insured for the village, and found by its own name only.
    Object.assign(record.tinsuredQueryDetailjRespDtos![0]!, committee);
    answerAt(Api.QUERY_INSURE_INFO, async (request, ask) => {
      const { participation } = await request.clone().json();
      const reply = await (await ask(request)).json();
      const { appQueryProposalBaseInfolist: page } = reply;
      page.content = page.content.filter(
        (row: Record<string, string>) =>
          !participation || [row.proposalno, row.insuredname].includes(participation),
      );
      return Response.json(reply);
    });
    const copy = { proposalno: main.proposalno, copy: true };
    const before = gateway.proposals.length;
    await loseDraft(copy);
    const { proposalno } = gateway.proposals[0]!.record.tmainQueryDetailRespDto;

    vi.spyOn(ShowDialogPage, 'alert').mockImplementationOnce(async (_, yes, options) =>
      choice === '恢复' ? yes() : options!.cancelCallback!(),
    );
    const state = await openEditor(copy);
    state.saveDraft();
    await expect.element(page.getByText(`相同的投保单： ${proposalno}`)).toBeVisible();
    await page.getByRole('button', { name: '是同一份' }).click();
    await expect.element(page.getByText(`暂存成功，暂存单号:${proposalno}`)).toBeVisible();
    expect((await sent(Api.SAVE_PROPOSAL)).map(({ doType }) => doType)).toEqual(['0', '2']);
    expect(gateway.proposals).toHaveLength(before + 1);
  },
);

test('the son’s proposal isn’t taken for his father’s, whose answer got lost', async () => {
  const { main, state: gateway } = await useProposal('temporary', '3202');
  const copy = { proposalno: main.proposalno, copy: true };
  const before = gateway.proposals.length;
  await loseDraft(copy);
  vi.spyOn(ShowDialogPage, 'alert').mockImplementationOnce(async (_, _yes, options) =>
    options!.cancelCallback!(),
  );
  const state = await openEditor(copy);
  // All that is there insures the father.
  const rows = gateway.proposals.flatMap(({ households }) => households);
  const son = state.editor!.households[0]!.identifyNumber;
  for (const row of rows) if (row.identifyNumber === son) row.identifyNumber = '320832193301022717';
  state.saveDraft();
  await expect.element(page.getByText('暂存成功')).toBeVisible();
  expect(gateway.proposals).toHaveLength(before + 2);
});

test.each([
  ['from the same screen', false],
  ['from the list, after the browser was ended', true],
])('a draft whose save for good got no answer goes on %s', async (_, isEnded) => {
  const { main, sent, state: gateway } = await useProposal('temporary', '3202');
  const draft: string = main.proposalno;
  await OfflineService.creatTable();
  const facts = { fileTypeCode: '01', latitude: '', longitude: '', directionangle: '' };
  const { fileName } = await new PhonePhotos(draft).add(new Blob(['1']), facts, namesByTime());
  const before = gateway.proposals.length;
  const editorOf = async (proposalno: string) => {
    const state = await openEditor({ proposalno });
    state.step = 5;
    return { state, proposal: state.editor!.proposal };
  };
  let { state, proposal } = await editorOf(draft);
  proposal.tengageQueryDetailRespDtos = [];
  const answer = loseAnswers(Api.SAVE_PROPOSAL);
  await expect(state.next()).rejects.toThrow();
  answer();
  typeKey();
  proposal.tmainQueryDetailRespDto!.remark = '已核对';

  const known = gateway.proposals.find(({ record }) => record.tengageQueryDetailRespDtos)!;
  const { proposalno } = known.record.tmainQueryDetailRespDto;
  expect(proposalno).not.toBe(draft);
  if (isEnded) {
    state.dispose();
    vi.spyOn(ShowDialogPage, 'alert').mockResolvedValueOnce();
    ({ state, proposal } = await editorOf(proposalno));
  }
  state.next();
  if (!isEnded) await page.getByRole('button', { name: '是同一份' }).click();
  await expect.element(page.getByText(`投保单号：${proposalno}`)).toBeVisible();
  expect((await sent(Api.SAVE_PROPOSAL)).at(-1)).toMatchObject({
    doType: '2',
    tmainQueryDetailRespDto: { proposalno, remark: '已核对' },
  });
  expect(gateway.proposals).toHaveLength(before);
  const photos = await new PhonePhotos(proposalno).list();
  expect(photos.map((photo) => photo.fileName)).toContain(fileName);
});

test('what a draft has left on the phone goes to no neighbour who insures as much', async () => {
  const { main, state: gateway } = await useProposal('temporary', '3202');
  const draft: string = main.proposalno;
  await OfflineService.creatTable();
  const facts = { fileTypeCode: '01', latitude: '', longitude: '', directionangle: '' };
  const { fileName } = await new PhonePhotos(draft).add(new Blob(['1']), facts, namesByTime());
  const ended = await openEditor({ proposalno: draft });
  typeKey();
  ended.step = 5;
  ended.editor!.proposal.tengageQueryDetailRespDtos = [];
  const answer = loseAnswers(Api.SAVE_PROPOSAL);
  await expect(ended.next()).rejects.toThrow();
  ended.dispose();
  answer();

  const own = gateway.proposals.find(({ record }) => record.tengageQueryDetailRespDtos)!;
  const neighbour = structuredClone(own);
  const proposalno = '1313208322026009999';
  neighbour.record.tmainQueryDetailRespDto.proposalno = proposalno;
  for (const row of neighbour.households) row.identifyNumber = '320832197502144110';
  gateway.proposals.unshift(neighbour);
  const ask = vi.spyOn(ShowDialogPage, 'alert').mockClear();
  await openEditor({ proposalno });
  expect(ask).not.toHaveBeenCalled();
  expect(await new PhonePhotos(proposalno).list()).toEqual([]);

  const { proposalno: number } = own.record.tmainQueryDetailRespDto;
  await openEditor({ proposalno: number });
  const photos = await new PhonePhotos(number).list();
  expect(photos.map((photo) => photo.fileName)).toContain(fileName);
  vi.restoreAllMocks();
});

test('an applicant whom two have corrected is not put together from both, and the user is asked', async () => {
  const { main, record } = await useProposal('entered', '3101');
  const { proposalno } = main;
  const ended = await openEditor({ proposalno });
  typeKey();
  const [applicant] = ended.editor!.proposal.tappliQueryDetailjRespDtos!;
  const { account } = applicant!;
  applicant!.insuredname = '朱小军';
  ended.dispose();
  record.tappliQueryDetailjRespDtos![0]!.account = '6228000000000000001';
  const ask = vi.spyOn(ShowDialogPage, 'alert').mockImplementationOnce(async (_, yes) => yes());
  const { editor } = await openEditor({ proposalno });
  expect(ask.mock.lastCall![0]).toContain('内容已有更新');
  const [restored] = editor!.proposal.tappliQueryDetailjRespDtos!;
  expect(restored).toMatchObject({ insuredname: '朱小军', account });
});

test('a colleague’s account of a unit is not replaced unasked once the unit has been looked up', async () => {
  const { main, record, state: gateway } = await useProposal('entered', '3101');
  const { proposalno } = main;
  const known = gateway.farmers.find(
    ({ customerBasicInfoDto: base }) => base.customerType === '2',
  )!;
  const { customerName, identifyType, identifyNumber } = known.customerBasicInfoDto;
  const [applicant] = record.tappliQueryDetailjRespDtos!;
  const unit = { insuredname: customerName, identifytype: identifyType, insuredtype: '2' };
  Object.assign(applicant!, unit, { identifynumber: identifyNumber });
  const ended = await openEditor({ proposalno });
  typeKey();
  const { proposal } = ended.editor!;
  proposal.tmainQueryDetailRespDto!.remark = '已核对';
  await controllerProblem(proposal);
  ended.dispose();
  applicant!.account = '6228000000000000001';
  const ask = vi.spyOn(ShowDialogPage, 'alert').mockImplementationOnce(async (_, yes) => yes());
  await openEditor({ proposalno });
  expect(ask.mock.lastCall![0]).toContain('内容已有更新');
});

test('the households of a colleague never get the premium of those before', async () => {
  const { main, state: gateway } = await useProposal('temporary', '3101');
  const { proposalno } = main;
  const state = await openEditor({ proposalno });
  const stored = gateway.proposals.find(
    ({ record }) => record.tmainQueryDetailRespDto.proposalno === proposalno,
  )!;
  stored.households[0]!.identifyNumber = '320832197502144110';
  stored.record.tmainQueryDetailRespDto.sumpremium = '5000';
  vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementationOnce(async (_, yes) => yes());
  const toasts = recordToasts();
  await state.saveDraft();
  expect(toasts.at(-1)).toContain('分户已有更新，无法覆盖');
  expect(stored.record.tmainQueryDetailRespDto.sumpremium).toBe('5000');
});

test('a corrected household that was saved without an answer is nobody else’s change', async () => {
  const { main } = await useProposal('temporary', '3101');
  const { proposalno } = main;
  const ended = await openEditor({ proposalno });
  typeKey();
  const { proposal, households } = ended.editor!;
  // The farmer register tells more of them than the proposal keeps.
  const farmer = { phoneNumber: '13900001111', address: '稻香镇新圩村' };
  Object.assign(households[0]!, farmer);
  proposal.householdChanged = true;
  const answer = loseAnswers(Api.SAVE_PROPOSAL);
  await expect(ended.saveDraft()).rejects.toThrow();
  ended.dispose();
  answer();

  const questions: string[] = [];
  vi.spyOn(ShowDialogPage, 'alert').mockImplementationOnce(async (question) => {
    questions.push(question);
  });
  const { editor } = await openEditor({ proposalno });
  expect(questions).toEqual([]);
  expect(editor!.households[0]!.phoneNumber).toBe(farmer.phoneNumber);
});

test.each([
  ['stays with whoever is stored as a person', '1'],
  ['stays with whoever is a person again', '1 2 1'],
  ['is not saved of whom the user has made a person', '2 1'],
])('what only a unit has %s', async (_, types) => {
  const { main, sent } = await useProposal('temporary', '3202');
  Object.assign(main, { repolicyflag: '1', arguesolution: '2' });
  const state = await openEditor({ proposalno: main.proposalno });
  const { proposal } = state.editor!;
  const [applicant] = proposal.tappliQueryDetailjRespDtos!;
  const ofUnit = { linkername: '王会计', otherpersonname: '唐国梁' };
  Object.assign(applicant!, ofUnit, { mobile: '138' });
  for (const [index, insuredtype] of types.split(' ').entries()) {
    if (index > 0) applicant!.rememberType();
    Object.assign(applicant!, { insuredtype });
  }
  const hasOtherType = types === '2 1';
  proposal.tbeneficialownerDtos = [PrpTbeneficialowner.with({ name: '唐国梁' })];
  Object.assign(proposal, { spcflag: '2', reason: '合作社统收', tplanQueryDetailRespDtos: [] });
  const hidden = { arbitboardname: '01', repolicyno: 'P1' };
  const chosen = { repolicyflag: '0', arguesolution: '0' };
  Object.assign(proposal.tmainQueryDetailRespDto!, hidden, chosen);
  await state.saveDraft();
  expect(await sent(Api.SAVE_PROPOSAL)).toMatchObject([
    {
      spcflag: '1',
      reason: '',
      tmainQueryDetailRespDto: { arbitboardname: '', repolicyno: '' },
      tappliQueryDetailjRespDtos: [
        hasOtherType ? { linkername: '', linkermobile: '138', otherpersonname: '' } : ofUnit,
      ],
      tactualcontrollerDtos: [{ name: hasOtherType ? '' : '唐国梁' }, {}],
      tbeneficialownerDtos: [{ name: hasOtherType ? null : '唐国梁' }],
    },
  ]);
  expect(applicant).toMatchObject(ofUnit);
});

test('a person taken from a household goes with it, and is shown before the proposal is saved', async () => {
  const { main, sent } = await useProposal('entered', '3101');
  const state = await openEditor({ proposalno: main.proposalno });
  const { proposal, households } = state.editor!;
  const toasts = recordToasts();
  const [applicant] = proposal.tappliQueryDetailjRespDtos!;
  expect(applicant!.insuredname).toBe(households[0]!.customerName);
  const { identifyNumber } = households.shift()!;
  await updateQuantities(state.editor!);
  proposal.premiumCalculated = true;
  state.step = 5;
  await state.next();
  const question = '投保人或被保人已随分户更改，请核对人员信息';
  await vi.waitFor(() => expect(toasts).toEqual([question]));
  expect(applicant).toMatchObject({ insuredname: households[0]!.customerName, insuredflag: '2' });
  expect(applicant!.identifynumber).not.toBe(identifyNumber);
  // The farmer register knows these, whom a stored proposal names without their code.
  expect(applicant!.mobile).toMatch(/^1\d{10}$/);
  expect(applicant!.account).toBeTruthy();
  expect(await sent(Api.SAVE_PROPOSAL)).toEqual([]);
});

test('whoever saves for good from any step has told who controls a unit and why it is collected', async () => {
  const { main, sent } = await useProposal('entered', '3101');
  const state = await openEditor({ proposalno: main.proposalno });
  const { proposal } = state.editor!;
  const toasts = recordToasts();
  const [applicant] = proposal.tappliQueryDetailjRespDtos!;
  Object.assign(applicant!, { insuredtype: '2', totalPremium: 200_000, otherpersontype: '' });
  Object.assign(proposal, { spcflag: '2', reason: '' });
  state.step = 5;
  await state.next();
  await vi.waitFor(() => expect(toasts).toEqual(['请填写投保人客户类型']));
  applicant!.totalPremium = 0;
  await state.next();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('请输入申请理由'));
  expect(await sent(Api.SAVE_PROPOSAL)).toEqual([]);
});

test('a draft keeps its number, and the list beneath learns of the save', async () => {
  const { main, sent } = await useProposal('temporary', '3202');
  const state = await openEditor({ proposalno: main.proposalno });
  const { proposal } = state.editor!;
  const [applicant] = proposal.tappliQueryDetailjRespDtos!;
  const controller = { otherpersonname: '王宝林', otherpersonidentifyno: '320832' };
  Object.assign(applicant!, { insuredtype: '2', ...controller });
  await state.saveDraft();
  const [request] = await sent(Api.SAVE_PROPOSAL);
  expect(request).toMatchObject({
    doType: '2',
    tactualcontrollerDtos: [
      { befinsuredflag: '2', name: '王宝林', identitynumber: '320832' },
      { befinsuredflag: '1', name: '' },
    ],
  });
  expect(request).not.toHaveProperty('modifyHouseholdFlag', '1');
  await expect.element(page.getByText(`暂存成功，暂存单号:${main.proposalno}`)).toBeVisible();
  await page.getByRole('button', { name: '取消' }).click();
  expect(await state.route.closed).toBe(true);
});

test('what is missing is told, and nothing is saved', async () => {
  const { main, sent, state: gateway } = await useProposal('entered', '3101');
  const { record } = gateway.proposals.find(
    ({ stage, record }) => stage === 'policy' && record.tmainQueryDetailRespDto.riskcode === '3102',
  )!;
  const state = await openEditor({ proposalno: main.proposalno });
  const { proposal, households } = state.editor!;
  const toasts = recordToasts();
  const refused = async (toast: string) => {
    await state.saveDraft();
    await vi.waitFor(() => expect(toasts.at(-1)).toBe(toast));
  };
  Object.assign(proposal.tmainQueryDetailRespDto!, { repolicyflag: '1', repolicyno: 'P1' });
  await refused('基础信息里的续保投保单/保单号无效！');
  proposal.tmainQueryDetailRespDto!.repolicyno = record.tmainQueryDetailRespDto.policyno;
  await refused('基础信息里的续保投保单/保单号和承保险种不一致！');
  proposal.tmainQueryDetailRespDto!.repolicyflag = '0';
  state.step = 5;
  proposal.tinsuredQueryDetailjRespDtos![0]!.account = '';
  await state.next();
  expect(toasts.at(-1)).toBe('请填写被保人账户');
  proposal.tappliQueryDetailjRespDtos![0]!.insuredname = '';
  await state.next();
  expect(toasts.at(-1)).toBe('请填写投保人名称');
  proposal.premiumCalculated = false;
  await refused('请先点击计算总保额及总保费');
  households.length = 0;
  await refused('请先选择分户');
  expect(await sent(Api.SAVE_PROPOSAL)).toEqual([]);
});

test('a saved proposal is submitted for underwriting', async () => {
  const { main, state: gateway } = await useProposal('entered', '3201');
  const state = await openEditor({ proposalno: main.proposalno });
  state.step = 5;
  const toasts = recordToasts();
  await Promise.all([state.next(), state.next()]);
  await expect.element(page.getByText(`投保单号：${main.proposalno}`)).toBeVisible();
  await page.getByRole('button', { name: '提交核保' }).click();
  expect(await state.route.closed).toBe(true);
  expect(toasts).toEqual(['提交核保成功']);
  const submitted = gateway.proposals.find(
    ({ record }) => record.tmainQueryDetailRespDto.proposalno === main.proposalno,
  );
  // Nobody has said that the premium is paid otherwise than usual.
  expect(submitted).toMatchObject({ stage: 'underwriting', record: { spcflag: '1' } });
});

test('plots and photos of a new proposal get a number of their own', async () => {
  const { main, sent } = await useProposal('entered', '3102');
  const stored = await openEditor({ proposalno: main.proposalno, copy: true });
  const state = await openEditor({}, stored.editor!);
  const { proposal, households } = state.editor!;
  expect(proposal).not.toBe(stored.editor!.proposal);
  expect(proposal).toMatchObject({ householdChanged: true, premiumCalculated: false, maxStep: 0 });
  expect(households.map(({ targetGroups }) => targetGroups?.length)).toEqual([1, 1]);

  const opened = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  state.askForMore();
  await page.getByRole('button', { name: '绘制地块' }).click();
  await vi.waitFor(() => expect(opened).toHaveBeenCalled());
  const { proposalno, administrationname1, administrationname2 } =
    proposal.tmainQueryDetailRespDto!;
  expect(proposalno).toMatch(/^T/);
  expect(await sent(Api.TEMPORARY_SAVE)).toMatchObject([
    { appliname: '周德贵', riskcode: '3102', sumquantity: 2, subjectMatterLists: [{}, {}] },
  ]);
  expect(opened.mock.calls[0]).toMatchObject([
    '/gis_webview/',
    { proposalno, type: '1', appliname: '周德贵', subjectMatterLists: '小麦、小麦' },
  ]);
  const { administrationname } = opened.mock.calls[0]![1];
  expect(administrationname).toContain(`${administrationname1}${administrationname2}`);
});

test('a number whose answer got lost is taken at the next attempt', async () => {
  const { main, state: gateway } = await useProposal('entered', '3102');
  await signInUser();
  const state = await openEditor({ proposalno: main.proposalno, copy: true });
  const before = gateway.temporaryRecords.size;
  const answer = loseAnswers(Api.TEMPORARY_SAVE);
  await expect(reserveNumber(state.editor!)).rejects.toThrow();
  answer();
  const isReserved = reserveNumber(state.editor!);
  await page.getByRole('button', { name: '是同一份' }).click();
  expect(await isReserved).toBe(true);
  expect(gateway.temporaryRecords.size).toBe(before + 1);
  const { proposalno } = state.editor!.proposal.tmainQueryDetailRespDto!;
  expect(gateway.temporaryRecords.has(proposalno!)).toBe(true);
});

test('a proposal that is only looked at can be wiped through, and closed by its button alone', async () => {
  const { main } = await useProposal('underwriting', '3101');
  const map = { proposalno: main.proposalno, canEdit: false };
  const screen = await openScreen(InsuranceDetailPage, { map });
  await expect.element(page.getByText('投保单详情')).toBeVisible();
  await expect.element(page.getByRole('button', { name: '查看地块' })).toBeVisible();
  expect(page.getByText('暂存').elements()).toHaveLength(0);

  const finger = (x: number) =>
    new Touch({ identifier: 1, target: document.querySelector('main')!, clientX: x, clientY: 300 });
  const step = () =>
    page
      .getByRole('listitem')
      .all()
      .findIndex((item) => item.element().querySelector('[aria-current=step]'));
  for (const [from, to, shown] of [
    [300, 100, 1],
    [300, 100, 2],
    [100, 300, 1],
    [300, 280, 1],
  ]) {
    const element = page.getByRole('main').elements().at(-1)!;
    element.dispatchEvent(
      new TouchEvent('touchstart', { touches: [finger(from!)], bubbles: true }),
    );
    element.dispatchEvent(
      new TouchEvent('touchend', { changedTouches: [finger(to!)], bubbles: true }),
    );
    await vi.waitFor(() => expect(step()).toBe(shown));
  }

  history.back();
  await new Promise((resolve) => addEventListener('popstate', resolve, { once: true }));
  expect(navigator.top).toBe(screen);
  await page.getByRole('button', { name: '返回' }).last().click();
  expect(await screen.closed).toBeUndefined();
});
