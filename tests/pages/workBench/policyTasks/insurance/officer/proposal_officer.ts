// An officer who enters a proposal, corrects it again and again, and expects it to be right in the end.
//
// What they have seen and typed they remember, and compare it with each proposal that goes out.
import { vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { ChipDto } from '@/model/common/chip_dto';
import type { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import type { InsuranceGuidePageState } from '@/pages/workBench/policyTasks/insurance/insurance_guide_page_state';
import { applicantOf, insuredOf } from '@/pages/workBench/policyTasks/insurance/proposal_persons';
import { householdOf } from '@/pages/workBench/policyTasks/insurance/steps/update_persons';
import { Api } from '@/services/api/api';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { DateUtil } from '@/utils/date_util';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { CustomDialogView } from '@/widgets/pickers/custom_dialog_view';
import { type Fields, findProposal, mainOf } from '../../../../../../gateway/proposals';
import { riskOf } from '../../../../../../gateway/risks';
import { answerAt, loseAnswers, refuseAt } from '../../../../../support/gateway';
import type { Officer, Pick } from '../../../../../support/random_officer';
import { typeKey } from '../../../../../support/taps';
import { Corrections } from './corrections';
import { places, town } from './proposal_in_hand';
import { type Known, nothing, type Person, roles } from './rules';

export class ProposalOfficer extends Corrections implements Officer {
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
    'choose a salesman': (pick) => this.chooseSalesman(pick),
    'type a phone': (pick) => this.typePhone(pick),
    'name who controls a unit': (pick) => this.nameController(pick(roles), pick),
    'type a subsidy': (pick) => this.typeSubsidy(pick),
    'type an expense': (pick) => this.typeExpense(pick),
    'choose how it is paid': (pick) => this.choosePayment(pick),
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
    this.openFromGuide = this.reopen = open;
    await open(pick, false);
  }

  /** What was saved last is what there is. */
  protected override startOver(): void {
    if (this.saved) this.known = structuredClone(this.saved.known);
  }

  /** Opens something that may ask whether to bring back what wasn't saved; tells whether it has. */
  private async mayRestore(
    pick: Pick,
    open: () => Promise<unknown>,
    wantsIt = pick([true, true, false]),
  ): Promise<boolean> {
    this.hasRestored = false;
    this.wantsEntries = wantsIt;
    await open();
    await this.screens.settle();
    this.wantsEntries = true;
    return this.hasRestored;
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
    if (isCopy && !this.hasOtherRisk) {
      this.known.sums = new Map(copied.sums);
      this.known.rates = new Map(copied.rates);
    }
    this.chooseNext(places[0]!);
    guide.rows.area.selectCallback();
    const seeHouseholds = () => {
      for (const { customerName, identifyNumber } of guide.customerList) {
        this.see(customerName!, identifyNumber!);
      }
    };
    seeHouseholds();
    if (pick([true, false, false, false])) await this.tryOtherArea(guide, pick);
    const others = farmers.filter((name) => !this.known.households.has(name));
    if (guide.customerList.length === 0 || (others.length > 0 && pick([true, false]))) {
      screens.inFarmers = (list) => this.choose(list, pick(others), pick);
      guide.rows.households.selectCallback();
      await screens.settle();
    }
    this.known.households.clear();
    seeHouseholds();
    this.known.persons = { ...this.personsLeft(copied), ...this.personsRenewed() };
    this.known.expenses = new Map(copied.expenses);
    const { startdate, enddate } = guide.proposalSaveReq!.tmainQueryDetailRespDto!;
    this.known.entries = { startdate, enddate };
    await screens.confirmGuide();
    this.expectFirst();
    this.lookAtOriginal();
  }

  /** What somebody insures lies in one area. */
  private async tryOtherArea(guide: InsuranceGuidePageState, pick: Pick): Promise<void> {
    this.screens.inFarmers = (list) => this.choose(list, pick(this.insurance.farmers), pick);
    if (guide.customerList.length === 0) guide.rows.households.selectCallback();
    await this.screens.settle();
    for (const place of [places[1]!, places[0]!]) {
      this.chooseNext(place);
      guide.rows.area.selectCallback();
      if (guide.customerList.length > 0) this.faults.push('households of another area stay');
    }
    if (this.insurance.riskcode === '3401') {
      guide.rows.households.selectCallback();
      await this.screens.settle();
      const [kind] = guide.selectedKindList;
      for (const _ of ['chosen', 'not chosen']) guide.onSelect(kind!);
      if (guide.customerList.length > 0) this.faults.push('households without a coverage stay');
    }
    this.known.households.clear();
    this.known.sizes.clear();
  }

  /** A renewal goes on where its policy ends. */
  private lookAtOriginal(): void {
    const { policyno } = this.original;
    if (!policyno) return;
    const { enddate } = mainOf(findProposal(this.gateway, policyno)!);
    const startdate = DateUtil.inDays(
      1,
      enddate < DateUtil.inDays(-1) ? undefined : DateUtil.getDateTime(enddate),
    );
    Object.assign(this.known.entries, { startdate, repolicyno: policyno });
  }

  private hasOtherRisk = false;
  private openFromGuide = this.reopen;

  /** A copy has the persons of its original, unless they were households that it hasn't. */
  private personsLeft({ persons, households }: Known): Known['persons'] {
    const isLeft = ({ name, number }: Person) =>
      number ||
      this.known.households.get(name)?.identifyNumber === households.get(name)?.identifyNumber;
    return Object.fromEntries(Object.entries(persons).filter(([, person]) => isLeft(person)));
  }

  /**
   * A renewal has those of its policy, or of an earlier attempt, who are among its households, whichever comes
   * first.
   */
  private personsRenewed(): Known['persons'] {
    if (!this.original.policyno) return {};
    const { proposalSaveReq, customerList } = this.screens.guide!;
    const persons = {
      applicant: applicantOf(proposalSaveReq!),
      insured: insuredOf(proposalSaveReq!),
    };
    const isLeft = (person?: PrpTinsured) => person && householdOf(person, customerList);
    return Object.fromEntries(
      Object.entries(persons)
        .filter(([, person]) => isLeft(person))
        .map(([role, person]) => [role, { name: person!.insuredname! }]),
    );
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
      await this.screens.untilOffered(code);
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
    this.reopen = this.openFromGuide;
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

  private async restart(pick: Pick): Promise<void> {
    await this.screens.leave();
    await this.reopen(pick);
  }

  // Saves

  /** Whether a proposal that is saved for good goes on to the underwriters at once. */
  private submits = true;

  protected override agreesTo(question: string) {
    return question.startsWith('保存成功') ? this.submits : super.agreesTo(question);
  }

  private remedies: Record<string, (pick: Pick) => Promise<void>> = {
    // Only a unit that pays much has to name who controls it.
    请填写投保人客户类型: (pick) => this.nameController('applicant', pick),
    请填写被保人客户类型: (pick) => this.nameController('insured', pick),
    '所有补贴类型的补贴金额之和要大于0并且小于等于总保费！': () => this.deleteFixedSubsidies(),
    请先选择分户: async (pick) => {
      // Elsewhere they may have nothing to insure.
      await this.changeArea(places[0]!);
      await this.add(pick);
    },
    请先点击计算总保额及总保费: () => this.calculate(),
    '请先点击计算总保额及总保费！': () => this.calculate(),
    '请重新计算保费，并核对补贴信息': () => this.calculate(),
    '承保数量已随分户标的更新，请核对后重新计算保费': () => {
      // The guide has them as they were when they were chosen.
      this.known.quantity = undefined;
      return this.calculate();
    },
    '投保人或被保人已随分户更改，请核对人员信息': () => this.goTo(1),
  };

  /** Whatever is missing is said plainly, so that the officer can do it. */
  private async attempt(pick: Pick, save: () => Promise<unknown>): Promise<boolean> {
    const { screens, toasts } = this;
    const before = this.saved;
    for (let turn = 0; turn < 30 && this.saved === before; turn++) {
      toasts.length = 0;
      await save();
      await screens.settle();
      const problem = toasts.at(-1) ?? '';
      if (this.saved !== before) break;
      if (problem in this.remedies) await this.remedies[problem]!(pick);
      else if (problem.startsWith('请填写投保人')) await this.completePerson('applicant', pick);
      else if (problem.startsWith('请填写被保人')) await this.completePerson('insured', pick);
      // Also on the way to the premium.
      const changed = toasts.join('\n').match(/^(.+)原选的标的已更改/m)?.[1];
      if (!changed) continue;
      // Land is offered where the proposal insures.
      await this.changeArea(places[0]!);
      await this.inFarmers((list) => this.choose(list, changed, pick));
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
    this.submits = way !== 'left';
    const refusal = { code: '9999', msg: '暂不受理' };
    const accept = way === 'refused' ? answerAt(Api.SUBMIT_UNDERWRITTEN, refusal) : () => {};
    const isSaved = await this.attempt(pick, () => screens.page!.next());
    accept();
    if (!isSaved) return;
    const { number } = this.saved!;
    const { stage } = findProposal(this.gateway, number)!;
    if ((stage === 'underwriting') !== (way === 'submitted')) {
      this.faults.push(`it is ${stage} after it was ${way}: ${this.toasts.join()}`);
    }
    if (way === 'submitted') await ProposalService.cancelProposal(number);
    this.reopen = (pick) => this.openSaved(pick);
    if (way === 'refused') this.noteStored();
    else await this.openSaved(pick);
  }

  private async saveInVain(pick: Pick): Promise<void> {
    const { page } = this.screens;
    const recover = pick([
      () => loseAnswers(Api.SAVE_PROPOSAL),
      () => refuseAt(Api.SAVE_PROPOSAL),
      () => refuseAt(Api.SAVE_HOUSEHOLD_REDIS),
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
    await this.mayRestore(pick, openEditor, mayRestore);
    this.noteStored();
    typeKey();
  }

  private noteStored(): void {
    const stored = this.editor.households.filter(({ itemCode }) => itemCode);
    this.stored = new Set(stored.map(({ customerName }) => customerName!));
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
