// A proposal that is being entered, and what the officer has seen and typed of it.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { AdministrationModel } from '@/model/common/administration_model';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import type { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import type { CustomerListPageState } from '@/pages/workBench/policyTasks/customer/customer_list_page_state';
import type { LandSelectedPageState } from '@/pages/workBench/policyTasks/customer/land_selected_page_state';
import { HouseholdListState } from '@/pages/workBench/policyTasks/insurance/steps/household_list_state';
import { InsuranceAppliPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_appli_page_state';
import type { InsuranceBaseInfoPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_base_info_page_state';
import { InsuranceMainRiskPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_main_risk_page_state';
import { Api } from '@/services/api/api';
import { quantitiesOf } from '@/services/workbench/policyTasks/proposal_queries';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { type Fields, findProposal } from '../../../../../../gateway/proposals';
import type { State } from '../../../../../../gateway/state';
import { AskedOfficer } from '../../../../../support/form_officer';
import type { Pick } from '../../../../../support/random_officer';
import { newRoute } from '../../../../../support/screens';
import { typeKey } from '../../../../../support/taps';
import { faultsOf, type Household, type Known, nothing, roles } from './rules';
import { Screens } from './screens';

export interface Insurance {
  riskcode: string;
  kindcodes: string[];
  units: string[];
  farmers: string[];
}

export const town = {
  administration1: '320000000000',
  administration2: '320800000000',
  administration3: '320832000000',
  administration4: '320832101000',
  administrationname4: '稻香镇',
};

export const places = [
  { administration5: '', administrationname5: '' },
  { administration5: '320832101201', administrationname5: '新圩村' },
  { administration5: '320832101202', administrationname5: '大塘村' },
];

export const digits = (pick: Pick, count: number) =>
  Array.from({ length: count }, () => pick('0123456789'.split(''))).join('');

const partsOf = (targets: CustomerTargetDto[]) => ({
  plots: targets.flatMap((target) => [
    ...(target.customerTargetPlantNoDtoList ?? []),
    ...(target.customerForestTargetDtoList ?? []),
  ]),
  herds: targets.filter(({ templateCode }) => templateCode === 'T02'),
});

/** What can be wrong with a farmer. */
export const mistakes: Record<string, (farmer: HistoryCustomerQueryRespDto, pick: Pick) => void> = {
  number: ({ customerBasicInfoDto: base }, pick) => {
    base!.identifyNumber = base!.identifyNumber!.slice(0, 14) + digits(pick, 4);
  },
  phone: ({ customerBasicInfoDto: base }, pick) => {
    base!.phoneNumber = `1390000000${digits(pick, 1)}`;
  },
  card: ({ customerBankInfoDto: bank }, pick) => {
    bank!.accountNum = `622848000000000000${digits(pick, 1)}`;
    bank!.openBank = pick([bank!.openBank, '泽安农村商业银行', '江苏银行泽安支行']);
  },
  /** Whoever insures it has to choose it again. */
  plot: ({ customerTargetDtos: targets }, pick) => {
    const { plots, herds } = partsOf(targets!);
    if (plots.length > 0) pick(plots).areaPlotNo = `XW-${digits(pick, 6)}`;
    const [ears] = herds.length > 0 ? pick(herds).customerTargetEarNoDtoList! : [];
    if (ears) ears.startEarLab = ears.endEarLab = `1${digits(pick, 14)}`;
  },
  size: ({ customerTargetDtos: targets }, pick) => {
    const { plots, herds } = partsOf(targets!);
    if (plots.length > 0) pick(plots).areaPlotacreage = pick(['2.5', '7.77', '12', '50']);
    if (herds.length > 0) pick(herds).quantityNumber = pick(['1', '20', '35']);
  },
};

export class ProposalInHand extends AskedOfficer {
  protected readonly screens = new Screens((question) => this.agreesTo(question));
  protected known = nothing();
  /** Households that the gateway keeps with the proposal, and not only the farmer register. */
  protected stored = new Set<string>();
  /** The proposal that the gateway has got last, and what the officer knew then. */
  protected saved: { number: string; known: Known } | null = null;
  /** The households that were sent last. */
  protected list: Fields[] = [];
  /** What the guide was opened for: an original to copy, or a policy to renew. */
  protected original: Fields = {};
  /** Opens the proposal again. */
  protected reopen = async (_pick: Pick) => {};

  constructor(
    protected readonly gateway: State,
    protected readonly insurance: Insurance,
    protected readonly toasts: string[],
  ) {
    super();
    this.screens.onRequest = (url, body) => this.check(url, body);
    this.screens.onReply = (url, { rtnCode, proposalno }) => {
      if (url !== Api.SAVE_PROPOSAL || rtnCode !== '0000') return;
      this.saved = { number: proposalno, known: structuredClone(this.known) };
    };
    for (const name of insurance.farmers) addUnit(gateway, name);
    // All of them can be insured together.
    for (const { customerTargetDtos } of gateway.farmers) {
      for (const target of customerTargetDtos as Fields[]) {
        if (target.templateCode === 'T03') Object.assign(target, town);
      }
    }
  }

  /** Everything that goes out has to be right. */
  protected check(url: string, body: Fields): void {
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

  protected get editor() {
    return this.screens.page!.editor!;
  }

  protected get main() {
    return this.editor.proposal.tmainQueryDetailRespDto!;
  }

  /** Opens the farmer register above the proposal. */
  protected inFarmers(act: (list: CustomerListPageState) => Promise<void>): Promise<void> {
    return this.changeHouseholds(async () => {
      this.screens.inFarmers = act;
      await new HouseholdListState(newRoute(), await this.baseStep()).add();
      await this.screens.settle();
    });
  }

  /**
   * A quantity that was typed stays only as long as they insure the same. Whoever has to be chosen again may do so:
   * then it is known afterwards.
   */
  protected async changeHouseholds(change: () => Promise<void>): Promise<void> {
    const sizes = () => JSON.stringify(this.editor.households.map(insuredOf));
    const isIncomplete = () => this.editor.households.some(({ lacksTargets }) => lacksTargets);
    const [before, wasIncomplete, shown] = [sizes(), isIncomplete(), this.main.statquantity];
    await change();
    const mayStay = (wasIncomplete || isIncomplete()) && this.main.statquantity === shown;
    if (sizes() !== before && !mayStay) this.known.quantity = undefined;
  }

  protected async choose(list: CustomerListPageState, name: string, pick: Pick): Promise<void> {
    const farmer = await this.find(list, name);
    const { identifyNumber: former } = farmer;
    if (pick([true, false, false])) await this.edit(list, farmer, pick);
    const takeSome = (land: LandSelectedPageState) => {
      const parts = land.answer!.flatMap(({ parts }) => parts);
      const wanted = [pick(parts), pick(parts)];
      for (const part of parts) {
        if (wanted.includes(part) !== land.isChosen(part)) land.toggle(part);
      }
    };
    this.screens.inLand = takeSome;
    for (const group of farmer.targetGroups!) await list.chooseTargets(farmer, group);
    list.select(farmer);
    if (list.chosen.length === 0) return RouterUtil.pop();
    this.see(name, farmer.identifyNumber!, former!);
    list.confirm();
  }

  protected async find(list: CustomerListPageState, name: string) {
    list.search(name);
    await list.list.refresh();
    const number = this.known.households.get(name)?.identifyNumber;
    return list.list.rows.find(({ identifyNumber }) => !number || identifyNumber === number)!;
  }

  /** Whoever was entered with the former number is corrected, too. */
  protected see(name: string, identifyNumber: string, former = identifyNumber): void {
    const {
      customerBasicInfoDto: base,
      customerBankInfoDto: bank,
      customerTargetDtos: targets,
    } = this.gateway.farmers.find(
      ({ customerBasicInfoDto: base }) => base.identifyNumber === identifyNumber,
    )!;
    const { households, sizes } = this.known;
    const household = {
      identifyNumber,
      contactWay: base.phoneNumber!,
      cardNumber: bank!.accountNum!,
      bankName: bank!.openBank!,
    };
    households.set(name, household);
    this.known.addresses.set(name, base.mailAddress!);
    this.recognise(name, household, former);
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

  protected async edit(
    list: CustomerListPageState,
    farmer: CustomerListRespDto,
    pick: Pick,
  ): Promise<void> {
    const what = pick(['number', 'number', ...Object.keys(mistakes)]);
    this.screens.inFarmer = (farmer) => mistakes[what]!(farmer, pick);
    this.screens.inLand = (land) => land.add();
    if (pick([true, false])) await list.edit(farmer);
    else await list.chooseTargets(farmer, farmer.targetGroups![0]!);
  }

  protected async baseStep(): Promise<InsuranceBaseInfoPageState> {
    await this.goTo(0);
    typeKey();
    return this.screens.step as InsuranceBaseInfoPageState;
  }

  protected chooseNext(place: (typeof places)[number]): void {
    vi.spyOn(AdministrationDialog, 'show').mockImplementationOnce(async (choose) =>
      choose(Object.assign(new AdministrationModel(), town, place)),
    );
  }

  /** Somebody who was entered by hand goes with their household from now on. */
  private recognise(name: string, household: Household, former: string): void {
    const { identifyNumber, contactWay, cardNumber, bankName } = household;
    for (const person of Object.values(this.known.persons)) {
      if (person.name !== name || ![identifyNumber, former].includes(person.number!)) continue;
      delete person.number;
      if (person.mobile === contactWay) delete person.mobile;
      if (person.account !== cardNumber || person.bank !== bankName) continue;
      delete person.account;
      delete person.bank;
    }
  }

  /** Where nobody is known, the first household is applicant and insured from now on. */
  protected expectFirst(): void {
    const [first] = this.editor.households;
    if (!first) return;
    for (const role of roles) this.known.persons[role] ??= { name: first.customerName! };
  }

  /** Nobody may be there who has taken the place of somebody whose household still is. */
  protected lookAtPersons(): void {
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

  protected async goTo(step: number): Promise<void> {
    this.screens.page!.goTo(step);
    await this.screens.settle();
    this.lookAtPersons();
  }

  protected async goOn(): Promise<void> {
    const page = this.screens.page!;
    // The last step saves for good.
    if (page.step < 5) await page.next();
    await this.screens.settle();
    this.lookAtPersons();
  }

  protected async calculate(): Promise<void> {
    const step = await this.riskStep();
    await step?.calculatePremium();
    await this.screens.settle();
  }

  /** One that may open only when the premium is known. */
  protected async openStep(step: number) {
    const page = this.screens.page!;
    await this.goTo(step);
    if (page.step !== step) await this.calculate();
    for (let turn = 0; turn < 3 && page.step < step; turn++) await this.goOn();
    return this.screens.step;
  }

  /** The third step, if it opens. */
  protected async riskStep(): Promise<InsuranceMainRiskPageState | null> {
    const { screens } = this;
    for (let turn = 0; turn < 3 && screens.page!.step !== 2; turn++) {
      await this.goTo(2);
      if (screens.page!.step !== 2) await this.goOn();
    }
    typeKey();
    return screens.step instanceof InsuranceMainRiskPageState ? screens.step : null;
  }
}

/** The sample has only one cooperative. Others are like it. */
function addUnit({ farmers }: State, customerName: string): void {
  if (farmers.some(({ customerBasicInfoDto: base }) => base.customerName === customerName)) return;
  const unit = structuredClone(
    farmers.find(({ customerBasicInfoDto: base }) => base.customerType === '2')!,
  );
  const serial = farmers.length;
  unit.customerCode += serial;
  Object.assign(unit.customerBasicInfoDto, {
    customerName,
    identifyNumber: `93320832MA1W7K3R${serial}`,
    phoneNumber: `158432319${serial}`,
    mailAddress: `稻香路${serial}号`,
    linkPhoneNum: `158432319${serial}`,
  });
  Object.assign(unit.customerBankInfoDto!, { accountNum: `62284803993786579${serial}` });
  for (const { customerTargetPlantNoDtoList: plots } of unit.customerTargetDtos as Fields[]) {
    for (const plot of plots) plot.areaPlotNo += serial;
  }
  farmers.push(unit);
}

/** The gateway knows how much a stored household insures. */
const insuredOf = ({ itemCode, targetGroups }: CustomerListRespDto) =>
  itemCode ?? targetGroups?.flatMap(({ targets }) => targets.flatMap(quantitiesOf));
