// An officer who enters a proposal, corrects it again and again, and expects it to be right in the end.
//
// What they have seen and typed they remember, and compare it after each save with what the gateway has.
import { vi } from 'vitest';
import { CacheManager, unsavedPrefix } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import type { Organ } from '@/model/common/organ';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import type { CustomerListPageState } from '@/pages/workBench/policyTasks/customer/customer_list_page_state';
import { HouseholdListState } from '@/pages/workBench/policyTasks/insurance/steps/household_list_state';
import { InsuranceAppliPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_appli_page_state';
import type { InsuranceBaseInfoPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_base_info_page_state';
import { InsuranceMainRiskPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_main_risk_page_state';
import { CupertinoPick, OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { TreeSelect } from '@/widgets/pickers/tree_select';
import { day } from '../../../../../../gateway/dates';
import { findProposal } from '../../../../../../gateway/proposals';
import type { State } from '../../../../../../gateway/state';
import type { Officer, Pick } from '../../../../../support/random_officer';
import { newRoute } from '../../../../../support/screens';
import { typeKey } from '../../../../../support/taps';
import { faultsOf, type Known } from './rules';
import { Screens } from './screens';

export interface Insurance {
  riskcode: string;
  templatecode: string;
  kindcodes: string[];
  units: string[];
}

const farmers = ['周德贵', '徐兰英', '刘长富', '吴凤霞', '朱立军'];

const town = {
  administration1: '320000000000',
  administration2: '320800000000',
  administration3: '320832000000',
  administration4: '320832101000',
  administrationname4: '稻香镇',
};

/** What can be wrong with a farmer. */
const corrections: Record<string, (farmer: HistoryCustomerQueryRespDto, pick: Pick) => void> = {
  number: ({ customerBasicInfoDto: base }, pick) => {
    const digits = Array.from({ length: 4 }, () => pick('0123456789'.split('')));
    base!.identifyNumber = base!.identifyNumber!.slice(0, 14) + digits.join('');
  },
  phone: ({ customerBasicInfoDto: base }, pick) => {
    base!.phoneNumber = `1390000000${pick('0123456789'.split(''))}`;
  },
  card: ({ customerBankInfoDto: bank }, pick) => {
    bank!.accountNum = `622848000000000000${pick('0123456789'.split(''))}`;
  },
  area: ({ customerTargetDtos }, pick) => {
    const plots = customerTargetDtos!.flatMap((land) => land.customerTargetPlantNoDtoList ?? []);
    pick(plots).areaPlotacreage = pick(['2.5', '7.77', '12', '50']);
  },
};

/** What has gone wrong most is tried most. */
export const habits = [
  'add a household',
  'delete a household',
  'correct a farmer',
  'correct a farmer',
  'correct a farmer in the register',
  'change the unit',
  'change the unit',
  'change the period',
  'change the institution',
  'type a quantity',
  'type a phone',
  'type a remark',
  'go to a step',
  'go on',
  'calculate',
  'leave and come back',
  'save',
  'copy',
];

export class ProposalOfficer implements Officer {
  readonly faults: string[] = [];
  private readonly screens = new Screens();
  private known: Known = { households: new Map() };
  /** Households that the gateway keeps with the proposal, and not only the farmer register. */
  private stored = new Set<string>();
  /** What the officer knew when the proposal was saved last. */
  private saved: Known = { households: new Map() };
  private number: string | null = null;
  /** Opens the proposal again, with whatever was entered and not saved. */
  private reopen = async () => {};

  constructor(
    private readonly gateway: State,
    private readonly insurance: Insurance,
    private readonly toasts: string[],
  ) {}

  readonly do: Record<string, (pick: Pick) => Promise<unknown>> = {
    'add a household': (pick) => this.add(pick),
    'delete a household': (pick) => this.remove(pick),
    'correct a farmer': (pick) => this.correct(pick),
    'correct a farmer in the register': (pick) => this.correctInRegister(pick),
    'change the unit': (pick) => this.changeUnit(pick),
    'change the period': (pick) => this.changePeriod(pick),
    'change the institution': (pick) => this.changeInstitution(pick),
    'type a quantity': (pick) => this.typeQuantity(pick),
    'type a phone': (pick) => this.typePhone(pick),
    'type a remark': (pick) => this.typeRemark(pick),
    'go to a step': (pick) => this.goTo(pick([0, 1, 2, 3, 4, 5])),
    'go on': () => this.goOn(),
    calculate: () => this.calculate(),
    'leave and come back': () => this.restart(),
    save: (pick) => this.save(pick),
    copy: (pick) => this.copy(pick),
  };

  async finish(pick: Pick): Promise<boolean> {
    await this.save(pick);
    return true;
  }

  async end(): Promise<void> {
    await this.screens.leave();
  }

  /** Begins a proposal for one household, anew or as a copy of another one. */
  async begin(pick: Pick, original?: string): Promise<void> {
    const { riskcode, templatecode, kindcodes } = this.insurance;
    const { screens } = this;
    await screens.forgetEntries();
    const risk = { classcode: riskcode.slice(0, 2), riskcode, templatecode };
    await CacheManager.openData().save('insurance_guide_page', risk);
    await CacheManager.openOffline().save('ADMINISTRATION', JSON.stringify(town));
    this.known = { households: new Map() };
    this.stored = new Set();
    this.number = null;
    const map = original ? { proposalno: original } : {};
    const guide = await screens.openGuide(map);
    for (const kind of guide.shownKindList) {
      if (kindcodes.includes(kind.kindcode!) !== guide.isSelected(kind)) guide.onSelect(kind);
    }
    screens.inFarmers = (list) => this.choose(list, pick(farmers), pick);
    guide.rows.households.selectCallback();
    await screens.settle();
    guide.onConfirm();
    await screens.untilOpen();
    this.reopen = async () => {
      // Nothing is kept of a proposal into which nothing was entered.
      const kept = await CacheManager.openOffline().keys(unsavedPrefix);
      if (kept.length === 0) return this.begin(pick, original);
      await screens.openGuide(map);
      await screens.untilOpen();
    };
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
    const others = farmers.filter((name) => !this.known.households.has(name));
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
    const sizes = () => JSON.stringify(this.editor.households.map(sizesOf));
    const before = sizes();
    await change();
    if (sizes() !== before) this.known.quantity = undefined;
  }

  private async choose(list: CustomerListPageState, name: string, pick: Pick): Promise<void> {
    const farmer = await this.find(list, name);
    this.screens.inLand = (land) => {
      const plots = land.answer!.flatMap((target) => land.partsOf(target));
      const wanted = [pick(plots), pick(plots)];
      for (const plot of plots)
        if (wanted.includes(plot) !== land.isChosen(plot)) land.toggle(plot);
    };
    for (const group of farmer.targetGroups!) await list.chooseTargets(farmer, group);
    list.select(farmer);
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
    const { customerBasicInfoDto: base, customerBankInfoDto: bank } = this.gateway.farmers.find(
      ({ customerBasicInfoDto: base }) => base.identifyNumber === identifyNumber,
    )!;
    const { phoneNumber, accountNum } = { ...base, ...bank };
    this.known.households.set(name, {
      identifyNumber,
      contactWay: phoneNumber!,
      cardNumber: accountNum!,
    });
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
    if (known.applicant === name || households.length === 0) {
      known.applicant = known.mobile = undefined;
    }
    if (known.insured === name || households.length === 0) known.insured = undefined;
  }

  /** While choosing households for the proposal. */
  private async correct(pick: Pick): Promise<void> {
    const names = [...this.known.households.keys()];
    if (names.length === 0) return;
    const [name, what] = [pick(names), pick(['number', 'number', ...Object.keys(corrections)])];
    this.screens.inFarmer = (farmer) => corrections[what]!(farmer, pick);
    await this.inFarmers(async (list) => {
      const farmer = await this.find(list, name);
      await list.edit(farmer);
      this.see(name, farmer.identifyNumber!);
      RouterUtil.pop();
    });
  }

  /** While the proposal isn't open. */
  private async correctInRegister(pick: Pick): Promise<void> {
    const names = [...this.known.households.keys()];
    if (names.length === 0) return;
    const [name, what] = [pick(names), pick(['phone', 'card', 'area'])];
    const { identifyNumber } = this.known.households.get(name)!;
    const { customerCode } = this.gateway.farmers.find(
      ({ customerBasicInfoDto: base }) => base.identifyNumber === identifyNumber,
    )!;
    await this.changeHouseholds(async () => {
      await this.screens.leave();
      this.screens.inFarmer = (farmer) => corrections[what]!(farmer, pick);
      await this.screens.editFarmer(customerCode);
      if (!this.stored.has(name)) this.see(name, identifyNumber);
      await this.reopen();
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
      choose(day(pick([120, 200, 300])), ''),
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

  private async typeQuantity(pick: Pick): Promise<void> {
    const step = await this.baseStep();
    if (step.quantity.labelType !== 'input') return;
    const value = pick([9.5, 50, 123.45]);
    step.quantity.onChanged(String(value));
    this.known.quantity = { value, unit: this.main.statunitcode! };
  }

  private async typePhone(pick: Pick): Promise<void> {
    await this.goTo(1);
    const { step } = this.screens;
    if (!(step instanceof InsuranceAppliPageState) || !this.known.applicant) return;
    typeKey();
    this.known.mobile = `1370000000${pick([1, 2, 3])}`;
    step.fieldsOf(step.applicant).text('mobile').onChanged(this.known.mobile);
  }

  private async typeRemark(pick: Pick): Promise<void> {
    const step = await this.baseStep();
    this.known.basis = pick(['实地丈量', '村委会清册']);
    step.fields.text('datacollectionbasis').onChanged(this.known.basis);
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

  /** Nobody may be there who has taken the place of somebody whose household still is. */
  private lookAtPersons(): void {
    const { step } = this.screens;
    if (!(step instanceof InsuranceAppliPageState) || this.editor.households.length === 0) return;
    for (const role of ['applicant', 'insured'] as const) {
      const { insuredname } = step[role];
      const before = this.known[role];
      if (before && before !== insuredname) {
        this.faults.push(`${insuredname} is shown as ${role}, not ${before}`);
      }
      this.known[role] = insuredname ?? undefined;
    }
  }

  private async calculate(): Promise<void> {
    const { screens } = this;
    for (let turn = 0; turn < 3 && screens.page!.step !== 2; turn++) {
      await this.goTo(2);
      if (screens.page!.step !== 2) await this.goOn();
    }
    if (!(screens.step instanceof InsuranceMainRiskPageState)) return;
    typeKey();
    await screens.step.calculatePremium();
    await screens.settle();
  }

  private async restart(): Promise<void> {
    await this.screens.leave();
    await this.reopen();
  }

  /** Whatever is missing is said plainly, so that the officer can do it. */
  private async save(pick: Pick): Promise<void> {
    const { screens, toasts, main, known } = this;
    const remedies: Record<string, () => Promise<void>> = {
      请先选择分户: () => this.add(pick),
      请先点击计算总保额及总保费: () => this.calculate(),
    };
    for (let attempt = 0; attempt < 4 && screens.page; attempt++) {
      toasts.length = 0;
      await screens.page.saveDraft();
      await screens.settle();
      if (screens.page) await remedies[toasts.at(-1) ?? '']?.();
    }
    if (screens.page) return void this.faults.push(`it can't be saved: ${toasts.join()}`);
    const number = main.proposalno!;
    const { record, households } = findProposal(this.gateway, number)!;
    this.faults.push(...faultsOf({ stage: 'temporary', record, households }, known));
    known.applicant = record.tappliQueryDetailjRespDtos?.[0]?.insuredname;
    known.insured = record.tinsuredQueryDetailjRespDtos?.[0]?.insuredname;
    this.saved = structuredClone(known);
    this.stored = new Set(known.households.keys());
    this.number = number;
    this.reopen = () => screens.openEditor({ proposalno: number });
    await this.reopen();
  }

  private async copy(pick: Pick): Promise<void> {
    const { number, screens } = this;
    if (!number) return;
    await screens.leave();
    if (pick([true, false])) return this.begin(pick, number);
    this.known = structuredClone(this.saved);
    this.stored = new Set(this.known.households.keys());
    this.number = null;
    this.reopen = () => screens.openEditor({ proposalno: number, copy: true });
    await this.reopen();
  }
}

const sizesOf = ({ targetGroups }: CustomerListRespDto) =>
  targetGroups?.flatMap(({ targets }) =>
    targets.flatMap((target) =>
      target.customerTargetPlantNoDtoList?.map(({ areaPlotacreage }) => areaPlotacreage),
    ),
  );
