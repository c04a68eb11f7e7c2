// An officer who enters a proposal, corrects it again and again, and expects it to be right in the end.
//
// What they have seen and typed they remember, and compare it with each proposal that goes out.
import { vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { AdministrationModel, lastAdministration } from '@/model/common/administration_model';
import { ChipDto } from '@/model/common/chip_dto';
import type { Organ } from '@/model/common/organ';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { QueryCustomerReq } from '@/model/workbench/policyTasks/customer/query_customer_req';
import type { CustomerListPageState } from '@/pages/workBench/policyTasks/customer/customer_list_page_state';
import type { LandSelectedPageState } from '@/pages/workBench/policyTasks/customer/land_selected_page_state';
import type { InsuranceGuidePageState } from '@/pages/workBench/policyTasks/insurance/insurance_guide_page_state';
import { HouseholdListState } from '@/pages/workBench/policyTasks/insurance/steps/household_list_state';
import { InsuranceAppliPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_appli_page_state';
import type { InsuranceBaseInfoPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_base_info_page_state';
import { InsuranceMainRiskPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_main_risk_page_state';
import { InsurancePaymentPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_payment_page_state';
import { InsuranceSubsidyPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_subsidy_page_state';
import { PrpTinsuredInfoState } from '@/pages/workBench/policyTasks/insurance/steps/prp_tinsured_info_state';
import { Api } from '@/services/api/api';
import { CustomerQueryService } from '@/services/workbench/policyTasks/customer_query_service';
import { ProposalQueries, quantitiesOf } from '@/services/workbench/policyTasks/proposal_queries';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { DateUtil } from '@/utils/date_util';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { CupertinoPick, OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { CustomDialogView } from '@/widgets/pickers/custom_dialog_view';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { TreeSelect } from '@/widgets/pickers/tree_select';
import { type Fields, findProposal, mainOf } from '../../../../../../gateway/proposals';
import { riskOf } from '../../../../../../gateway/risks';
import type { State } from '../../../../../../gateway/state';
import { answerAt, loseAnswers } from '../../../../../support/gateway';
import type { Officer, Pick } from '../../../../../support/random_officer';
import { newRoute } from '../../../../../support/screens';
import { typeKey } from '../../../../../support/taps';
import { faultsOf, type Known, nothing, type Person, type Role, roles } from './rules';
import { Screens } from './screens';

export interface Insurance {
  riskcode: string;
  kindcodes: string[];
  units: string[];
  farmers: string[];
}

const town = {
  administration1: '320000000000',
  administration2: '320800000000',
  administration3: '320832000000',
  administration4: '320832101000',
  administrationname4: '稻香镇',
};

const places = [
  { administration5: '', administrationname5: '' },
  { administration5: '320832101201', administrationname5: '新圩村' },
  { administration5: '320832101202', administrationname5: '大塘村' },
];

const digits = (pick: Pick, count: number) =>
  Array.from({ length: count }, () => pick('0123456789'.split(''))).join('');

/** What can be wrong with a farmer. */
const corrections: Record<string, (farmer: HistoryCustomerQueryRespDto, pick: Pick) => void> = {
  number: ({ customerBasicInfoDto: base }, pick) => {
    base!.identifyNumber = base!.identifyNumber!.slice(0, 14) + digits(pick, 4);
  },
  phone: ({ customerBasicInfoDto: base }, pick) => {
    base!.phoneNumber = `1390000000${digits(pick, 1)}`;
  },
  card: ({ customerBankInfoDto: bank }, pick) => {
    bank!.accountNum = `622848000000000000${digits(pick, 1)}`;
  },
  size: ({ customerTargetDtos: targets }, pick) => {
    const plots = targets!.flatMap((target) => [
      ...(target.customerTargetPlantNoDtoList ?? []),
      ...(target.customerForestTargetDtoList ?? []),
    ]);
    const herds = targets!.filter(({ templateCode }) => templateCode === 'T02');
    if (plots.length > 0) pick(plots).areaPlotacreage = pick(['2.5', '7.77', '12', '50']);
    if (herds.length > 0) pick(herds).quantityNumber = pick(['1', '20', '35']);
  },
};

/** What has gone wrong most is tried most. */
export const habits = [
  'add a household',
  'delete a household',
  'look at a household',
  'correct a farmer',
  'correct a farmer',
  'correct a farmer in the register',
  'change the unit',
  'change the unit',
  'change the period',
  'change the institution',
  'change the area',
  'type a quantity',
  'type a sum per unit',
  'type a phone',
  'type a subsidy',
  'type an expense',
  'add or delete a coverage',
  'type a remark',
  'enter a person',
  'look a person up',
  'copy the applicant',
  'change a customer type',
  'go to a step',
  'go on',
  'calculate',
  'leave and come back',
  'go back to the guide',
  'save in vain',
  'save',
  'save for good',
  'copy',
  'renew',
];

export class ProposalOfficer implements Officer {
  readonly faults: string[] = [];
  private readonly screens = new Screens();
  private known = nothing();
  /** Households that the gateway keeps with the proposal, and not only the farmer register. */
  private stored = new Set<string>();
  /** The proposal that the gateway has got last, and what the officer knew then. */
  private saved: { number: string; known: Known } | null = null;
  /** The households that were sent last. */
  private list: Fields[] = [];
  /** What the guide was opened for: an original to copy, or a policy to renew. */
  private original: Fields = {};
  /** Opens the proposal again. */
  private reopen = async (_pick: Pick) => {};

  constructor(
    private readonly gateway: State,
    private readonly insurance: Insurance,
    private readonly toasts: string[],
  ) {
    // Nobody else works on these proposals.
    this.screens.onQuestion = (question) => {
      if (question.includes('保存会将其覆盖')) this.faults.push(question);
    };
    this.screens.onRequest = (url, body) => this.check(url, body);
    this.screens.onReply = (url, { rtnCode, proposalno }) => {
      if (url !== Api.SAVE_PROPOSAL || rtnCode !== '0000') return;
      this.saved = { number: proposalno, known: structuredClone(this.known) };
    };
    // All of them can be insured together.
    for (const { customerTargetDtos } of gateway.farmers) {
      for (const target of customerTargetDtos as Fields[]) {
        if (target.templateCode === 'T03') Object.assign(target, town);
      }
    }
  }

  readonly do = this.tellingFaults({
    'add a household': (pick) => this.add(pick),
    'delete a household': (pick) => this.remove(pick),
    'look at a household': (pick) => this.look(pick),
    'correct a farmer': (pick) => this.correct(pick),
    'correct a farmer in the register': (pick) => this.correctInRegister(pick),
    'change the unit': (pick) => this.changeUnit(pick),
    'change the period': (pick) => this.changePeriod(pick),
    'change the institution': (pick) => this.changeInstitution(pick),
    'change the area': (pick) => this.changeArea(pick(places)),
    'type a quantity': (pick) => this.typeQuantity(pick),
    'type a sum per unit': (pick) => this.typeSum(pick),
    'type a phone': (pick) => this.typePhone(pick),
    'type a subsidy': (pick) => this.typeSubsidy(pick),
    'type an expense': (pick) => this.typeExpense(pick),
    'add or delete a coverage': (pick) => this.changeCoverages(pick),
    'type a remark': (pick) => this.typeRemark(pick),
    'enter a person': (pick) => this.enterPerson(pick),
    'look a person up': (pick) => this.lookUp(pick),
    'copy the applicant': () => this.copyApplicant(),
    'change a customer type': (pick) => this.changeType(pick(roles), pick(['1', '2'])),
    'go to a step': (pick) => this.goTo(pick([0, 1, 2, 3, 4, 5])),
    'go on': () => this.goOn(),
    calculate: () => this.calculate(),
    'leave and come back': (pick) => this.restart(pick),
    'go back to the guide': (pick) => this.backToGuide(pick),
    'save in vain': (pick) => this.saveInVain(pick),
    save: (pick) => this.save(pick),
    'save for good': (pick) => this.saveForGood(pick),
    copy: (pick) => this.copy(pick),
    renew: (pick) => this.renew(pick),
  });

  /** Where the application fails, the shortest way there is worth as much as for a wrong figure. */
  private tellingFaults(actions: Record<string, (pick: Pick) => Promise<unknown>>) {
    const telling = Object.entries(actions).map(([name, act]) => {
      const attempt = (pick: Pick) =>
        act(pick).catch((error) => this.faults.push(`it can't ${name}: ${error.message}`));
      return [name, attempt] as const;
    });
    return Object.fromEntries(telling);
  }

  async finish(pick: Pick): Promise<boolean> {
    await this.save(pick);
    return true;
  }

  async end(): Promise<void> {
    await this.screens.leave();
  }

  /** Everything that goes out has to be right. */
  private check(url: string, body: Fields): void {
    if (url === Api.SAVE_HOUSEHOLD_REDIS) this.list = body.saveRedisList;
    if (url === Api.SUBMIT_UNDERWRITTEN) {
      const [{ proposalno }] = body.submitUnderwrittenBaseReqDtos;
      const { number } = this.saved!;
      if (proposalno !== number) this.faults.push(`${proposalno} is submitted, not ${number}`);
    }
    if (url !== Api.SAVE_PROPOSAL) return;
    const areNew = body.modifyHouseholdFlag === '1';
    const stored = findProposal(this.gateway, body.tmainQueryDetailRespDto.proposalno);
    const households = areNew ? this.list : (stored?.households ?? []);
    this.faults.push(...faultsOf({ record: body, households, areNew }, this.known));
  }

  // From the guide to the editor

  async begin(pick: Pick): Promise<void> {
    await this.screens.forgetEntries();
    await this.prepare(pick);
  }

  /** Begins a proposal for one household: anew, as a copy of another one, or to renew a policy. */
  private async prepare(pick: Pick, original: Fields = {}): Promise<void> {
    const { riskcode } = this.insurance;
    const { screens } = this;
    const { classcode, templatecode } = riskOf(riskcode)!.base;
    const risk = { classcode, riskcode, templatecode };
    await CacheManager.openData().save('insurance_guide_page', risk);
    await CacheManager.openOffline().save('ADMINISTRATION', JSON.stringify(town));
    this.original = original;
    const open = async (pick: Pick, mayRestore?: boolean) => {
      this.hasOtherRisk = false;
      const openGuide = () => screens.openGuide(original);
      if (await this.mayRestore(pick, openGuide, mayRestore)) await screens.untilOpen();
      else await this.fillGuide(pick);
      typeKey();
    };
    this.reopen = open;
    await open(pick, false);
  }

  /** Opens something that may ask whether to bring back what wasn't saved; tells whether it has. */
  private async mayRestore(
    pick: Pick,
    open: () => Promise<unknown>,
    wantsIt = pick([true, true, false]),
  ): Promise<boolean | null> {
    let isAsked = false;
    this.screens.agrees = (question) => {
      if (!question.includes('恢复')) return true;
      isAsked = true;
      return wantsIt;
    };
    await open();
    await this.screens.settle();
    this.screens.agrees = () => true;
    return isAsked ? wantsIt : null;
  }

  /** Chooses whatever the guide asks for, sometimes after something else, and goes on. */
  private async fillGuide(pick: Pick): Promise<void> {
    const { screens } = this;
    const guide = screens.guide!;
    const { kindcodes, farmers } = this.insurance;
    const isCopy = guide.selectedKindList.length > 0 && !this.hasOtherRisk;
    if (pick([true, false, false])) await this.tryOtherRisk(guide, pick);
    for (const kind of guide.shownKindList) {
      if (kindcodes.includes(kind.kindcode!) !== guide.isSelected(kind)) guide.onSelect(kind);
    }
    // What is copied is always what was saved last.
    const copied = this.original.proposalno ? this.saved!.known : nothing();
    this.known = nothing();
    this.stored = new Set();
    if (isCopy && !this.hasOtherRisk) this.known.sums = new Map(copied.sums);
    this.chooseNext(places[0]!);
    guide.rows.area.selectCallback();
    const seeHouseholds = () => {
      for (const { customerName, identifyNumber } of guide.customerList) {
        this.see(customerName!, identifyNumber!);
      }
    };
    seeHouseholds();
    const others = farmers.filter((name) => !this.known.households.has(name));
    if (guide.customerList.length === 0 || (others.length > 0 && pick([true, false]))) {
      screens.inFarmers = (list) => this.choose(list, pick(others), pick);
      guide.rows.households.selectCallback();
      await screens.settle();
    }
    this.known.households.clear();
    seeHouseholds();
    this.known.persons = this.personsLeft(copied);
    guide.onConfirm();
    await screens.untilOpen();
  }

  private hasOtherRisk = false;

  /** A copy has the persons of its original, unless they were households that it hasn't. */
  private personsLeft({ persons, households }: Known): Known['persons'] {
    const isLeft = ({ name, number }: Person) =>
      number ||
      this.known.households.get(name)?.identifyNumber === households.get(name)?.identifyNumber;
    return Object.fromEntries(Object.entries(persons).filter(([, person]) => isLeft(person)));
  }

  private async tryOtherRisk(guide: InsuranceGuidePageState, pick: Pick): Promise<void> {
    const { riskcode } = this.insurance;
    for (const code of [
      pick(['3101', '3401', '3202'].filter((code) => code !== riskcode)),
      riskcode,
    ]) {
      const { classcode, templatecode, riskcname } = riskOf(code)!.base;
      vi.spyOn(OVKCupertinoPick, 'dropSingleSelect').mockImplementationOnce(async (choose) =>
        choose(ChipDto.of(classcode, classcode)),
      );
      guide.rows.riskClass.selectCallback();
      await this.screens.settle();
      vi.spyOn(CustomDialogView, 'showRiskDialog').mockImplementationOnce(async (choose) =>
        choose({ riskcode: code, riskcname, templatecode }),
      );
      guide.rows.risk.selectCallback();
      await this.screens.settle();
      if (code !== riskcode) guide.onSelect(guide.shownKindList[0]!);
    }
    this.hasOtherRisk = true;
  }

  /** Leaves a new proposal for the guide beneath it, and goes on with the same one or another. */
  private async backToGuide(pick: Pick): Promise<void> {
    const { screens } = this;
    const { guide } = screens;
    if (!guide) return;
    await screens.leave();
    const isRestored = await this.mayRestore(pick, async () => {
      guide.onConfirm();
      await screens.settle();
    });
    if (isRestored) await screens.untilOpen();
    else {
      if (screens.page) await screens.leave();
      await this.fillGuide(pick);
    }
    typeKey();
  }

  private get editor() {
    return this.screens.page!.editor!;
  }

  private get main() {
    return this.editor.proposal.tmainQueryDetailRespDto!;
  }

  // Households

  private async add(pick: Pick): Promise<void> {
    const others = this.insurance.farmers.filter((name) => !this.known.households.has(name));
    if (others.length === 0) return;
    await this.inFarmers((list) => this.choose(list, pick(others), pick));
  }

  /** Opens the farmer register above the proposal. */
  private inFarmers(act: (list: CustomerListPageState) => Promise<void>): Promise<void> {
    return this.changeHouseholds(async () => {
      this.screens.inFarmers = act;
      await new HouseholdListState(newRoute(), await this.baseStep()).add();
      await this.screens.settle();
    });
  }

  /** A quantity that was typed stays only as long as they insure the same. */
  private async changeHouseholds(change: () => Promise<void>): Promise<void> {
    const sizes = () => JSON.stringify(this.editor.households.map(insuredOf));
    const before = sizes();
    await change();
    if (sizes() !== before) this.known.quantity = undefined;
  }

  private async choose(list: CustomerListPageState, name: string, pick: Pick): Promise<void> {
    const farmer = await this.find(list, name);
    if (pick([true, false, false])) await this.edit(list, farmer, pick);
    const takeSome = (land: LandSelectedPageState) => {
      const parts = land.targets!.flatMap((target) => land.partsOf(target));
      const wanted = [pick(parts), pick(parts)];
      for (const part of parts) {
        if (wanted.includes(part) !== land.isChosen(part)) land.toggle(part);
      }
    };
    this.screens.inLand = takeSome;
    for (const group of farmer.targetGroups!) await list.chooseTargets(farmer, group);
    list.select(farmer);
    if (list.chosen.length === 0) return RouterUtil.pop();
    this.see(name, farmer.identifyNumber!);
    list.confirm();
  }

  private async find(list: CustomerListPageState, name: string) {
    list.search(name);
    await list.list.refresh();
    const number = this.known.households.get(name)?.identifyNumber;
    return list.list.rows.find(({ identifyNumber }) => !number || identifyNumber === number)!;
  }

  private see(name: string, identifyNumber: string): void {
    const {
      customerBasicInfoDto: base,
      customerBankInfoDto: bank,
      customerTargetDtos: targets,
    } = this.gateway.farmers.find(
      ({ customerBasicInfoDto: base }) => base.identifyNumber === identifyNumber,
    )!;
    const { phoneNumber: contactWay, accountNum: cardNumber } = { ...base, ...bank };
    const { households, sizes } = this.known;
    households.set(name, { identifyNumber, contactWay: contactWay!, cardNumber: cardNumber! });
    if (this.stored.has(name)) return;
    for (const target of targets as Fields[]) {
      const { customerTargetPlantNoDtoList: plots = [], customerForestTargetDtoList: woods = [] } =
        target;
      if (target.breedAddress) sizes.set(`${name} ${target.breedAddress}`, target.quantityNumber);
      for (const { areaPlotNo, areaPlotacreage } of [...(plots ?? []), ...(woods ?? [])]) {
        sizes.set(`${name} ${areaPlotNo}`, areaPlotacreage);
      }
    }
  }

  private async remove(pick: Pick): Promise<void> {
    const { households } = this.editor;
    if (households.length === 0) return;
    const household = pick(households);
    const name = household.customerName!;
    new HouseholdListState(newRoute(), await this.baseStep()).delete(household);
    await this.screens.settle();
    const { known } = this;
    known.quantity = undefined;
    // Of greenhouses, a stored household has a row for each coverage.
    if (households.some(({ customerName }) => customerName === name)) return;
    known.households.delete(name);
    this.stored.delete(name);
    for (const size of [...known.sizes.keys()]) {
      if (size.startsWith(`${name} `)) known.sizes.delete(size);
    }
    for (const role of roles) {
      const person = known.persons[role];
      const hasGone = person?.name === name && !person.number;
      if (hasGone || households.length === 0) delete known.persons[role];
    }
  }

  private async look(pick: Pick): Promise<void> {
    const { households } = this.editor;
    if (households.length === 0) return;
    const household = pick(households);
    // The gateway has none of a copy yet.
    if (household.itemCode && !this.main.proposalno) return;
    this.screens.viewed = null;
    new HouseholdListState(newRoute(), await this.baseStep()).tap(household);
    await this.screens.settle();
    const { viewed } = this.screens;
    if (!viewed) return;
    const { householdBasicRespDto } = await ProposalQueries.queryAppHouseHoldDetailInfo(viewed);
    if (!householdBasicRespDto) this.faults.push(`${household.customerName} can't be looked at`);
  }

  /** While choosing households for the proposal, from their row or from their land. */
  private async correct(pick: Pick): Promise<void> {
    const names = [...this.known.households.keys()];
    if (names.length === 0) return;
    const name = pick(names);
    await this.inFarmers(async (list) => {
      const farmer = await this.find(list, name);
      await this.edit(list, farmer, pick);
      this.see(name, farmer.identifyNumber!);
      RouterUtil.pop();
    });
  }

  private async edit(
    list: CustomerListPageState,
    farmer: CustomerListRespDto,
    pick: Pick,
  ): Promise<void> {
    const what = pick(['number', 'number', ...Object.keys(corrections)]);
    this.screens.inFarmer = (farmer) => corrections[what]!(farmer, pick);
    this.screens.inLand = (land) => land.add();
    if (pick([true, false])) await list.edit(farmer);
    else await list.chooseTargets(farmer, farmer.targetGroups![0]!);
  }

  /** While the proposal isn't open. */
  private async correctInRegister(pick: Pick): Promise<void> {
    const names = [...this.known.households.keys()];
    if (names.length === 0) return;
    const [name, what] = [pick(names), pick(['phone', 'card', 'size'])];
    const { identifyNumber } = this.known.households.get(name)!;
    const { customerCode } = this.gateway.farmers.find(
      ({ customerBasicInfoDto: base }) => base.identifyNumber === identifyNumber,
    )!;
    await this.changeHouseholds(async () => {
      await this.screens.leave();
      this.screens.inFarmer = (farmer) => corrections[what]!(farmer, pick);
      await this.screens.editFarmer(customerCode);
      await this.reopen(pick);
      const isInsured = this.known.households.get(name)?.identifyNumber === identifyNumber;
      if (isInsured && !this.stored.has(name)) this.see(name, identifyNumber);
    });
  }

  // The other rows of the form

  private async baseStep(): Promise<InsuranceBaseInfoPageState> {
    await this.goTo(0);
    typeKey();
    return this.screens.step as InsuranceBaseInfoPageState;
  }

  private async changeUnit(pick: Pick): Promise<void> {
    const step = await this.baseStep();
    vi.spyOn(OVKCupertinoPick, 'dropSingleSelect').mockImplementationOnce(async (choose, items) => {
      await choose(pick(items.filter(({ chipCode }) => this.insurance.units.includes(chipCode!))));
    });
    step.unit.selectCallback();
    await this.screens.settle();
  }

  private async changePeriod(pick: Pick): Promise<void> {
    const step = await this.baseStep();
    vi.spyOn(CupertinoPick, 'showCupertinoDatePicker').mockImplementationOnce(async (choose) =>
      choose(DateUtil.inDays(pick([120, 200, 300]), DateUtil.getDateTime(this.main.startdate)), ''),
    );
    step.period('enddate', '保险止期').selectCallback();
    await this.screens.settle();
  }

  private async changeInstitution(pick: Pick): Promise<void> {
    const step = await this.baseStep();
    const organ = { code: pick(['32083200', '32083201']), name: '支公司' } as Organ;
    vi.spyOn(TreeSelect, 'multy').mockImplementationOnce(async (choose) => choose([organ]));
    step.sales.institution.selectCallback();
    await this.screens.settle();
  }

  private chooseNext(place: (typeof places)[number]): void {
    vi.spyOn(AdministrationDialog, 'show').mockImplementationOnce(async (choose) =>
      choose(Object.assign(new AdministrationModel(), town, place)),
    );
  }

  private async changeArea(place: (typeof places)[number]): Promise<void> {
    const step = await this.baseStep();
    const isSame =
      lastAdministration(this.main) === (place.administration5 || town.administration4);
    const { householdChanged } = this.editor.proposal;
    this.chooseNext(place);
    await step.chooseArea();
    await this.screens.settle();
    if (isSame && householdChanged !== this.editor.proposal.householdChanged) {
      this.faults.push('the same area has its households stored anew');
    }
  }

  private async typeQuantity(pick: Pick): Promise<void> {
    const step = await this.baseStep();
    if (step.quantity.labelType !== 'input') return;
    const value = pick([9.5, 50, 123.45]);
    step.quantity.onChanged(String(value));
    this.known.quantity = { value, unit: this.main.statunitcode! };
  }

  private async typeSum(pick: Pick): Promise<void> {
    const step = await this.riskStep();
    if (!step) return;
    const line = pick(this.editor.proposal.coverages);
    const value = pick([15, 640, 1000.5]);
    step.rowsOf(line).number('unitamount').onChanged(String(value));
    this.known.sums.set(line.kindcode!, { value, unit: this.main.statunitcode! });
  }

  /** The first additional one of the risk, which can be added again as long as there is one. */
  private async changeCoverages(pick: Pick): Promise<void> {
    const step = await this.riskStep();
    if (!step?.canAdd) return;
    const [line, ...others] = step.additionalLines;
    this.known.sums.delete(line!.kindcode!);
    if (others.length > 0 || pick([true, false])) return step.deleteRiskItem(line!);
    step.addRiskItem();
    const added = step.additionalLines.at(-1)!;
    step.deleteRiskItem(line!);
    const chooseFirst = () =>
      vi
        .spyOn(OVKCupertinoPick, 'dropSingleSelect')
        .mockImplementationOnce(async (choose, [first]) => choose(first!));
    chooseFirst();
    await step.selectKind(added);
    chooseFirst();
    await step.selectRiskItem(added);
    await this.screens.settle();
  }

  private async typeSubsidy(pick: Pick): Promise<void> {
    await this.goTo(3);
    const { step } = this.screens;
    if (!(step instanceof InsuranceSubsidyPageState) || step.subsidies.length === 0) return;
    typeKey();
    step
      .rowsOf(pick(step.subsidies))
      .number('subsidyrate')
      .onChanged(pick(['0', '12.5', '30']));
  }

  private async typeExpense(pick: Pick): Promise<void> {
    await this.goTo(4);
    const { step } = this.screens;
    if (!(step instanceof InsurancePaymentPageState)) return;
    typeKey();
    step.rateOf(pick(step.expenses)).onChanged(pick(['1.5', '8']));
  }

  private async typeRemark(pick: Pick): Promise<void> {
    const step = await this.baseStep();
    this.known.basis = pick(['实地丈量', '村委会清册']);
    step.fields.text('datacollectionbasis').onChanged(this.known.basis);
  }

  // Applicant and insured

  private async changePerson(
    role: Role,
    change: (form: PrpTinsuredInfoState) => Promise<void>,
  ): Promise<void> {
    await this.goTo(1);
    const { step } = this.screens;
    if (!(step instanceof InsuranceAppliPageState)) return;
    typeKey();
    const isNobody = !step[role].insuredname;
    await change(new PrpTinsuredInfoState(newRoute(), { step, person: step[role] }));
    await this.screens.settle();
    // Whoever becomes that person brings everything along.
    if (isNobody && !step[role].insuredname) return;
    this.known.persons[role] = this.personOf(step, role);
  }

  /** What a person has of their own, beside what their household has. */
  private personOf(step: InsuranceAppliPageState, role: Role): Person {
    const { insuredname, identifynumber, mobile, account, insuredtype } = step[role];
    const household = this.known.households.get(insuredname!);
    const isTheirs = household?.identifyNumber === identifynumber;
    return {
      name: insuredname!,
      type: insuredtype!,
      ...(!isTheirs && { number: identifynumber! }),
      ...((!isTheirs || mobile !== household!.contactWay) && { mobile: mobile! }),
      ...((!isTheirs || account !== household!.cardNumber) && { account: account! }),
    };
  }

  private typePhone = (pick: Pick) =>
    this.changePerson(pick(roles), async ({ fields }) =>
      fields.text('mobile').onChanged(`1370000000${digits(pick, 1)}`),
    );

  private enterPerson = (pick: Pick) =>
    this.changePerson(pick(roles), async ({ name, certificateNumber, fields }) => {
      name.onChanged(pick(['周小明', '李桂英']));
      certificateNumber.onChanged(`32083219850101${digits(pick, 4)}`);
      await certificateNumber.onEditingComplete();
      if (pick([true, false])) fields.text('account').onChanged(`6217${digits(pick, 2)}`);
    });

  private lookUp = (pick: Pick) =>
    this.changePerson(pick(roles), async (form) => {
      const customerName = pick(this.insurance.farmers);
      const request = QueryCustomerReq.with({ customerName, pageNo: 0, pageSize: 20 });
      const { content } = await CustomerQueryService.queryCustomers(request);
      if (!content?.length) return;
      vi.spyOn(RouterUtil, 'navigateWithParameter').mockResolvedValueOnce(content[0]);
      await form.search();
    });

  private changeType = (role: Role, type: string) =>
    this.changePerson(role, async ({ customerType }) => {
      vi.spyOn(OVKPickerDataService, 'pickSingleData').mockImplementationOnce(async (choose) =>
        choose(ChipDto.of(type, type)),
      );
      customerType.selectCallback();
    });

  private async copyApplicant(): Promise<void> {
    await this.goTo(1);
    const { step } = this.screens;
    if (!(step instanceof InsuranceAppliPageState)) return;
    typeKey();
    step.sameToAppli();
    // Nobody is made of nobody.
    const { persons } = this.known;
    if (step.applicant.insuredname) persons.insured = this.personOf(step, 'applicant');
    else delete persons.insured;
  }

  /** Nobody may be there who has taken the place of somebody whose household still is. */
  private lookAtPersons(): void {
    const { step } = this.screens;
    if (!(step instanceof InsuranceAppliPageState) || this.editor.households.length === 0) return;
    for (const role of roles) {
      const { insuredname } = step[role];
      const before = this.known.persons[role];
      if (before && before.name !== insuredname) {
        this.faults.push(`${insuredname} is shown as ${role}, not ${before.name}`);
      }
      this.known.persons[role] ??= { name: insuredname! };
    }
  }

  // From step to step

  private async goTo(step: number): Promise<void> {
    this.screens.page!.goTo(step);
    await this.screens.settle();
    this.lookAtPersons();
  }

  private async goOn(): Promise<void> {
    const page = this.screens.page!;
    // The last step saves for good.
    if (page.step < 5) await page.next();
    await this.screens.settle();
    this.lookAtPersons();
  }

  /** The third step, if it opens. */
  private async riskStep(): Promise<InsuranceMainRiskPageState | null> {
    const { screens } = this;
    for (let turn = 0; turn < 3 && screens.page!.step !== 2; turn++) {
      await this.goTo(2);
      if (screens.page!.step !== 2) await this.goOn();
    }
    typeKey();
    return screens.step instanceof InsuranceMainRiskPageState ? screens.step : null;
  }

  private async calculate(): Promise<void> {
    const step = await this.riskStep();
    await step?.calculatePremium();
    await this.screens.settle();
  }

  private async restart(pick: Pick): Promise<void> {
    await this.screens.leave();
    await this.reopen(pick);
  }

  // Saves

  private remedies: Record<string, (pick: Pick) => Promise<void>> = {
    // Only a unit that pays much has to name who controls it.
    请填写投保人客户类型: () => this.changeType('applicant', '1'),
    请填写被保人客户类型: () => this.changeType('insured', '1'),
    请先选择分户: async (pick) => {
      // Elsewhere they may have nothing to insure.
      await this.changeArea(places[0]!);
      await this.add(pick);
    },
    请先点击计算总保额及总保费: () => this.calculate(),
    '请先点击计算总保额及总保费！': () => this.calculate(),
    '请重新计算保费，并核对补贴信息': () => this.calculate(),
    '投保人或被保人已随分户更改，请核对人员信息': () => this.goTo(1),
  };

  /** Whatever is missing is said plainly, so that the officer can do it. */
  private async attempt(pick: Pick, save: () => Promise<unknown>): Promise<boolean> {
    const { screens, toasts } = this;
    const before = this.saved;
    for (let turn = 0; turn < 15 && this.saved === before; turn++) {
      toasts.length = 0;
      await save();
      await screens.settle();
      if (this.saved === before) await this.remedies[toasts.at(-1) ?? '']?.(pick);
    }
    if (this.saved === before) this.faults.push(`it can't be saved: ${toasts.join()}`);
    return this.saved !== before;
  }

  private async save(pick: Pick): Promise<void> {
    if (await this.attempt(pick, () => this.screens.page!.saveDraft())) await this.openSaved(pick);
  }

  /** From the last step, and on to the underwriters: they refuse it, or it comes back. */
  private async saveForGood(pick: Pick): Promise<void> {
    const { screens } = this;
    const way = pick(['submitted', 'refused', 'left']);
    screens.agrees = (question) => !question.startsWith('保存成功') || way !== 'left';
    const refusal = { code: '9999', msg: '暂不受理' };
    const accept = way === 'refused' ? answerAt(Api.SUBMIT_UNDERWRITTEN, refusal) : () => {};
    const isSaved = await this.attempt(pick, () => screens.page!.next());
    accept();
    screens.agrees = () => true;
    if (!isSaved) return;
    const { number } = this.saved!;
    const { stage } = findProposal(this.gateway, number)!;
    if ((stage === 'underwriting') !== (way === 'submitted')) {
      this.faults.push(`it is ${stage} after it was ${way}: ${this.toasts.join()}`);
    }
    if (way === 'submitted') await ProposalService.cancelProposal(number);
    this.reopen = (pick) => this.openSaved(pick);
    if (way !== 'refused') await this.openSaved(pick);
  }

  private async saveInVain(pick: Pick): Promise<void> {
    const { page } = this.screens;
    const refusal = { rtnCode: '9999', rtnMsg: '系统繁忙' };
    const recover = pick([
      () => loseAnswers(Api.SAVE_PROPOSAL),
      () => answerAt(Api.SAVE_PROPOSAL, refusal),
      () => answerAt(Api.SAVE_HOUSEHOLD_REDIS, refusal),
    ])();
    await page!.saveDraft().catch(() => {});
    await this.screens.settle();
    recover();
    // Nothing has changed since it was opened, so that nothing had to be stored of the households.
    if (!this.screens.page) await this.openSaved(pick);
  }

  /** Under the number that the list shows, which a save without an answer may have changed. */
  private async openSaved(pick: Pick): Promise<void> {
    this.reopen = (pick) => this.openSaved(pick);
    await this.openStored(pick, { proposalno: this.saved!.number });
  }

  private async openStored(pick: Pick, map: Fields, mayRestore?: boolean): Promise<void> {
    const openEditor = () => this.screens.openEditor(map);
    const isRestored = await this.mayRestore(pick, openEditor, mayRestore);
    if (isRestored === false) this.known = structuredClone(this.saved!.known);
    const stored = this.editor.households.filter(({ itemCode }) => itemCode);
    this.stored = new Set(stored.map(({ customerName }) => customerName!));
    typeKey();
  }

  private async copy(pick: Pick): Promise<void> {
    if (!this.saved) return;
    const proposalno = this.saved.number;
    await this.screens.leave();
    if (pick([true, false])) return this.prepare(pick, { proposalno });
    this.known = structuredClone(this.saved.known);
    this.reopen = (pick) => this.openStored(pick, { proposalno, copy: true });
    await this.openStored(pick, { proposalno, copy: true }, false);
  }

  private async renew(pick: Pick): Promise<void> {
    const policies = this.gateway.proposals.filter(
      (proposal) =>
        proposal.stage === 'policy' && mainOf(proposal).riskcode === this.insurance.riskcode,
    );
    if (policies.length === 0) return;
    await this.screens.leave();
    await this.prepare(pick, { policyno: mainOf(pick(policies)).policyno });
  }
}

/** The gateway knows how much a stored household insures. */
const insuredOf = ({ itemCode, targetGroups }: CustomerListRespDto) =>
  itemCode ?? targetGroups?.flatMap(({ targets }) => targets.flatMap(quantitiesOf));
