// A registration in the hands of an officer, who remembers all of it as it must go out.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import type { JsonObject } from '@/model/json_record';
import { ClaimSwflogReqDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { PrplclaimDto } from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import { PrplclaimlossDto } from '@/model/workbench/claimTasks/filingcase/query_claim_loss_list_res_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { isLivestock } from '@/model/workbench/claimTasks/risk_class';
import { Operation, TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { EstimatedLossState } from '@/pages/workBench/claimTasks/filingCase/estimated_loss_state';
import { FilingCaseDetailPageState } from '@/pages/workBench/claimTasks/filingCase/filing_case_detail_page_state';
import { FilingCaseResultPageState } from '@/pages/workBench/claimTasks/filingCase/filing_case_result_page_state';
import { HouseholdCardState } from '@/pages/workBench/claimTasks/widgets/household_cards_state';
import { Api } from '@/services/api/api';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { policyOf } from '../../../../../gateway/claims';
import { type Fields, mainOf } from '../../../../../gateway/proposals';
import { otherIn } from '../../../../support/difference';
import { type Pick, pickAmount, pickFrom } from '../../../../support/random_officer';
import { newRoute } from '../../../../support/screens';
import { typeKey } from '../../../../support/taps';
import { ClaimFormOfficer } from './claim_form_officer';
import { factsOf, sources, sumOf, totalOf } from './claim_lines';

interface Form {
  households: Fields[];
  losses: Fields[];
  remark: string;
  /** Those that don't follow the households. */
  totals: Record<string, number>;
}

const ofCrops = ['disasterarea', 'affectedarea', 'noproductionarea', 'lossquantity', 'lossamount'];
const ofHerds = ['deathquantity', 'killquantity', 'lossquantity', 'lossamount'];

/** The gateway fills these in. */
const numbers = ['registno', 'policyno', 'claimno', 'riskcode', 'currency', 'unit', 'currencyname'];

/** What only the office has in a record gets a text, so that one that is emptied shows. */
function fillBlanks(
  record: Fields,
  type: { fromJson(json: unknown): JsonObject },
  but: string[] = [],
) {
  for (const [key, value] of Object.entries(type.fromJson(record).toJson())) {
    if (value === '' && !but.includes(key)) record[key] = `${key} of the office`;
  }
}

/** What a plot has that the phone doesn't show. */
const ofPlot = [
  'remark',
  'areacode',
  'areaname',
  'forestpropertyno',
  'forestlocation',
  'compartmentnumber',
  'itemno',
];

export class RegistrationOfficer extends ClaimFormOfficer {
  protected readonly url = Api.SAVECLAIMINFO;
  private form!: Form;
  private editor?: FilingCaseDetailPageState;
  private summary?: FilingCaseResultPageState;
  private summaryMap: Fields = {};
  /** In the reporter's words. */
  private accident = '';
  /** The claim as the gateway had it before the last save. */
  private record: Fields = {};
  /** Totals that were typed and not saved. */
  private unsavedTotals: Form['totals'] = {};
  /** Totals that had stopped following the households when the summary was opened. */
  private ownTotals: string[] = [];

  constructor(...given: ConstructorParameters<typeof ClaimFormOfficer>) {
    super(...given);
    Object.assign(this.do, this.withLines, this.withOffice);
  }

  override begin(pick: Pick): Promise<void> {
    vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation(async (_, map) => {
      this.summaryMap = map as Fields;
    });
    this.accident = this.claim.summary;
    if (this.claim.record) this.prepare(pick);
    return super.begin(pick);
  }

  /** What the office has stored, and the phone doesn't show. */
  private prepare(pick: Pick): void {
    const { record = {}, households, losses } = this.claim;
    if (pick([true, false, false])) {
      while (households.length < 7) {
        households.push({ ...households[0], serialno: households.length + 1 });
      }
      for (const total of ['damageinsured', ...Object.keys(sources)]) delete record[total];
    }
    for (const unit of this.units.flat()) record[unit] = '';
    fillBlanks(record, PrplclaimDto);
    for (const line of households) {
      fillBlanks(line, PrplvirturlitemDto, ['landparcelnumber', 'earlabrange']);
    }
    for (const line of losses) fillBlanks(line, PrplclaimlossDto);
    // A blank one may also be filled in by the gateway itself.
    losses[0]!.deductible = 1;
  }

  /** Lists of another length can't be compared line by line, and the summary shows what the editor saves. */
  protected override get isComparable(): boolean {
    const { households, losses } = this.claim;
    return (
      this.editor !== undefined &&
      households.length === this.form?.households.length &&
      losses.length === this.form.losses.length
    );
  }

  private get task() {
    return this.claim.tasks.findLast(({ node }) => node === 'claim')!;
  }

  private get registration() {
    return this.editor!.registration!;
  }

  private get isOfAnimals() {
    return isLivestock(this.claim.report.riskcode);
  }

  private async row(): Promise<Fields> {
    const request = ClaimSwflogReqDto.with({
      pageNum: 1,
      claimstatus: this.task.status,
      businessno: this.registno,
    });
    const { content } = (await FilingCaseService.queryClaimList(request))!;
    return content![0]!.toJson();
  }

  protected async open(): Promise<void> {
    this.end();
    const stored = this.stored();
    this.hasRestored = false;
    this.editor = new FilingCaseDetailPageState(
      newRoute({ ...(await this.row()), canEdit: true }),
      undefined,
    );
    await this.editor.load();
    typeKey();
    if (!this.hasRestored) this.form = stored;
  }

  /** What the gateway has. */
  private stored(): Form {
    const { households, losses, messages, record = {} } = this.claim;
    const own = ['damageinsured', ...Object.keys(sources)].filter(
      (total) => record[total] && record[total] !== totalOf(total, households),
    );
    const lines = households.length ? households : [{ serialno: 1 }];
    const estimates = losses.length ? losses : [{}];
    return {
      households: lines.map((line) => PrplvirturlitemDto.fromJson(line).toJson()),
      losses: estimates.map((line) => PrplclaimlossDto.fromJson(line).toJson()),
      remark: messages.find(({ nodetype }) => nodetype === 'claim')?.context ?? '',
      totals: Object.fromEntries(own.map((total) => [total, record[total]])),
    };
  }

  end(): void {
    this.editor?.dispose();
    this.summary?.dispose();
    this.editor = undefined;
    this.summary = undefined;
  }

  private readonly withOffice = this.withColleague(
    (note) => {
      const line = this.claim.losses.find(({ deductible }) => deductible);
      if (line) line.deductible = note;
      return Boolean(line);
    },
    ({ prplclaimlossDtoList: losses }) =>
      losses.find(({ deductible }: Fields) => deductible)?.deductible,
  );

  private readonly withLines: ClaimFormOfficer['do'] = {
    'adds a household': this.atEditor(async (pick) => {
      const { households } = this.registration;
      if (households.length > 4) return;
      await this.completeLines();
      const place = pick([...households.keys()]);
      this.editor!.addHousehold(place);
      const added = PrplvirturlitemDto.fromJson(households[place + 1]!.toJson()).toJson();
      this.form.households.splice(place + 1, 0, added);
      await this.choose(place + 1);
      this.lose(place + 1);
    }),
    'deletes a household': this.atEditor((pick) => {
      const { households } = this.registration;
      if (households.length < 2) return;
      const place = pick([...households.keys()]);
      this.editor!.deleteHousehold(place);
      this.form.households.splice(place, 1);
    }),
    'chooses another person': this.atEditor((pick) => this.choose(pick(this.shownHouseholds))),
    'corrects a loss': this.atEditor((pick) => this.lose(pick(this.shownHouseholds))),
    'corrects a herd': this.atEditor((pick) => {
      if (!this.isOfAnimals) return;
      const place = pick(this.shownHouseholds);
      const typed = { earlabrange: `${pickAmount(pick, 9)}-9`, earlabe: `${pickAmount(pick, 9)}` };
      for (const [field, text] of Object.entries(typed)) {
        this.card(place)
          .fields.text(field as 'earlabe')
          .onChanged(text);
      }
      const insuredobjectnumber = pick([7, 8, 9]);
      this.card(place)
        .fields.number('insuredobjectnumber', 0)
        .onChanged(String(insuredobjectnumber));
      Object.assign(this.form.households[place]!, typed, { insuredobjectnumber });
    }),
    'sets a degree': this.atEditor((pick) => {
      const place = pick(this.shownHouseholds);
      const lossdegree = pick([5, 60, 100]);
      this.card(place).setDegree(lossdegree);
      this.form.households[place]!.lossdegree = lossdegree;
    }),
    'adds an estimate': this.atEditor(async (pick) => {
      const { losses } = this.registration;
      if (losses.length > 3) return;
      await this.completeEstimates();
      const place = pick([...losses.keys()]);
      this.editor!.addLoss(place);
      this.form.losses.splice(place + 1, 0, losses[place + 1]!.toJson());
      await this.estimate(place + 1);
    }),
    'deletes an estimate': this.atEditor((pick) => {
      const { losses } = this.registration;
      if (losses.length < 2) return;
      const place = pick([...losses.keys()]);
      if (losses[place]!.deductible === this.note) this.isOutdated = false;
      this.editor!.deleteLoss(place);
      this.form.losses.splice(place, 1);
    }),
    'corrects an estimate': this.atEditor((pick) =>
      this.estimate(pick([...this.registration.losses.keys()])),
    ),
    'notes what was said': this.atEditor((pick) => {
      this.form.remark = `已告知${pickAmount(pick, 99)}`;
      this.editor!.setRemark(this.form.remark);
    }),
    'types a total': this.atSummary((pick) => {
      const total = pick(['damageinsured', 'lossesnumber', ...this.areas]);
      const value = pick([1, 2, 3, 4, pickAmount(pick, 9)]);
      this.summary!.fields.number(total as 'lossesnumber', 0).onChanged(String(value));
      const isTheirs = value === totalOf(total, this.form.households);
      const isOwn = !isTheirs || this.ownTotals.includes(total);
      for (const totals of [this.form.totals, this.unsavedTotals]) {
        // One that agrees with the households goes on following them.
        if (isOwn) totals[total] = value;
        else delete totals[total];
      }
    }),
    'goes on to the summary': this.atSummary(() => {}),
    'saves the summary and opens it again': this.atSummary(async () => {
      await this.saveSummary(Operation.draft);
      await this.open();
    }),
    'submits it, and takes it back': this.atSummary(async () => {
      await this.saveSummary(Operation.submission);
      await this.takeBack();
    }),
    'hears nothing of a submission': this.atSummary(async () => {
      await this.hearNothing(() => this.saveSummary(Operation.submission));
      if (this.task.status === TaskStatus.done) await this.takeBack();
    }),
  };

  private get areas(): string[] {
    return this.isOfAnimals
      ? ['deathquantity', 'killquantity']
      : ['disasterarea', 'affectedarea', 'noproductionarea'];
  }

  private get shownHouseholds(): number[] {
    return [...this.registration.households.slice(0, 5).keys()];
  }

  private atEditor(act: (pick: Pick) => unknown) {
    return this.act(async (pick) => {
      if (!this.editor) await this.open();
      await act(pick);
    });
  }

  private atSummary(act: (pick: Pick) => unknown) {
    return this.act(async (pick) => {
      if (await this.goToSummary()) await act(pick);
    });
  }

  private async goToSummary(): Promise<boolean> {
    if (this.summary) return true;
    await this.complete();
    this.summaryMap = {};
    this.look();
    this.questions = [];
    await this.editor!.file();
    await this.check();
    if (!this.summaryMap.prplclaimDto) return false;
    this.end();
    this.form = this.stored();
    this.hasRestored = false;
    const summary = new FilingCaseResultPageState(newRoute(this.summaryMap), undefined);
    await summary.load();
    typeKey();
    this.summary = summary;
    if (this.hasRestored) Object.assign(this.form.totals, this.unsavedTotals);
    else this.unsavedTotals = {};
    this.ownTotals = Object.keys(this.form.totals);
    return true;
  }

  private card(place: number): HouseholdCardState {
    const { households, persons, unit } = this.registration;
    return new HouseholdCardState(newRoute(), {
      line: households[place]!,
      persons,
      unit: unit.chipName ?? '',
      riskcode: this.editor!.task.riskcode ?? '',
      canEdit: true,
      look: { capsDegree: true, insured: () => null, contact: () => null },
    });
  }

  private async choose(place: number): Promise<void> {
    const { persons } = this.registration;
    const line = this.form.households[place]!;
    const { initCode: present, chipCode: chosen } = await pickFrom(
      this.card(place).person,
      this.pick,
    );
    const isAbout = (person: QueryToClaimDto) =>
      !otherIn(line, { ...factsOf(person), ...herdOf(person) });
    const [one, other] = persons.filter(isAbout);
    if (one && !other && one !== persons[Number(present)]) {
      this.faults.push('the picker stands at somebody else');
    }
    const entries = present === chosen ? {} : entriesOf(persons[Number(chosen)]!);
    Object.assign(line, factsOf(persons[Number(chosen)]!), entries);
  }

  private lose(place: number): void {
    for (const field of this.isOfAnimals ? ofHerds : ofCrops) {
      const value = pickAmount(this.pick, 9);
      this.card(place)
        .fields.number(field as 'lossamount', 0)
        .onChanged(String(value));
      this.form.households[place]![field] = value;
    }
  }

  private async completeLines(): Promise<void> {
    for (const [place, line] of this.registration.households.entries()) {
      if (!line.familyname) await this.choose(place);
      if (!line.lossamount) this.lose(place);
    }
  }

  private async estimate(place: number): Promise<void> {
    const { registration } = this;
    const line = registration.losses[place]!;
    const state = new EstimatedLossState(newRoute(), { line, registration });
    const kind = await pickFrom(state.kind, this.pick);
    const item = await pickFrom(state.item, this.pick);
    const feeType = await pickFrom(state.feeType, this.pick);
    const { chipCode: lossfeetype, chipName: lossfeetypename } = feeType;
    const sumclaim = pickAmount(this.pick, 999);
    state.fields.number('sumclaim', 0).onChanged(String(sumclaim));
    const { kindcode, kindname, itemcode, itemdetailname, itemkindno } = line;
    const coverage = { kindcode, kindname, itemcode, itemdetailname, itemkindno };
    const isInsured = registration.coverages.some((insured) => !otherIn({ ...insured }, coverage));
    if (!isInsured || kindcode !== kind.chipCode || itemcode !== item.chipCode) {
      this.faults.push('an estimate is of another coverage than the one chosen');
    }
    Object.assign(this.form.losses[place]!, coverage, { lossfeetype, lossfeetypename, sumclaim });
  }

  private async completeEstimates(): Promise<void> {
    for (const [place, line] of this.registration.losses.entries()) {
      if (!line.itemdetailname || !line.lossfeetypename) await this.estimate(place);
    }
  }

  protected async complete(): Promise<void> {
    if (!this.editor) await this.open();
    await this.completeEstimates();
    await this.completeLines();
  }

  protected save() {
    this.look();
    return this.editor!.saveDraft();
  }

  /** Notes the claim as it must go out, but for what is added up. */
  private look(): void {
    const { unitcode, unitname } = mainOf(policyOf(this.gateway.state, this.claim));
    const { registno } = this;
    const record = this.claim.record ?? { ...this.registration.policy.toJson(), registno };
    this.record = PrplclaimDto.fromJson(record).toJson();
    // The editor reads them again.
    if (this.editor) this.form.totals = this.stored().totals;
    for (const [code, name] of this.units) {
      if (!this.record[code]) Object.assign(this.record, { [code]: unitcode, [name]: unitname });
    }
  }

  private get units() {
    const counted = this.isOfAnimals
      ? ['deathunit', 'killunit']
      : ['noproductionunit', 'disasterunit', 'affectedunit'];
    const units = counted.map((unit) => [unit, `${unit}name`]);
    return [['lossesunitcode', 'lossesunitname'], ...units] as [string, string][];
  }

  private async saveSummary(operation: Operation): Promise<void> {
    this.look();
    await this.summary!.save(operation);
    await this.check();
    this.unsavedTotals = {};
  }

  private async takeBack(): Promise<void> {
    if (this.task.status === TaskStatus.done) await FilingCaseService.cancelClaim(await this.row());
    await this.open();
  }

  protected async submit(): Promise<boolean> {
    if (!(await this.goToSummary())) return false;
    await this.saveSummary(Operation.submission);
    return this.task.status === TaskStatus.done;
  }

  protected faultIn(request: Fields): string | undefined {
    const { prplvirturlitemDtoList: lines, prplclaimlossDtoList: losses } = request;
    const { prplclaimDto: claim, claimremark, summaryContext } = request;
    const { form } = this;
    if (lines.length !== form.households.length) return 'there are other households';
    if (losses.length !== form.losses.length) return 'there are other estimates';
    if (new Set(lines.map(({ serialno }: Fields) => serialno)).size < lines.length) {
      return 'two households have one number';
    }
    for (const [place, line] of form.households.entries()) {
      const fault = otherIn(lines[place], line, numbers);
      if (fault) return `a household: ${fault}`;
    }
    for (const [place, { serialno, deductible, ...line }] of form.losses.entries()) {
      const fault = otherIn(losses[place], line, numbers);
      if (fault) return `an estimate: ${fault}`;
    }
    const isInPlace = ({ serialno }: Fields, place: number) => serialno === place + 1;
    if (losses.length > 1 && !losses.every(isInPlace)) {
      return 'the estimates may come back in another order';
    }
    if (claimremark !== form.remark) return 'the remark is another one';
    if (summaryContext !== this.accident) return 'the accident is another one';
    if (claim.sumclaim !== sumOf(losses, 'sumclaim')) return 'the estimates don’t add up';
    if (request.operateType === Operation.submission) {
      const estimates = losses.filter(({ lossfeetype }: Fields) => lossfeetype === '0');
      const isOther = sumOf(estimates, 'sumclaim') !== sumOf(lines, 'lossamount');
      const wasAsked = this.questions.some((question) => question.includes('不一致'));
      if (wasAsked !== (isOther && estimates.length > 0)) {
        return `the officer was${wasAsked ? '' : 'n’t'} asked about the estimate`;
      }
    }
    const { sumclaim, ...record } = this.record;
    for (const total of ['damageinsured', ...Object.keys(sources)]) {
      delete record[total];
      const expected = form.totals[total] ?? totalOf(total, form.households);
      if ((claim[total] ?? 0) !== expected) {
        const kind = total in form.totals ? 'typed' : 'total';
        return `${kind} ${total} is ${claim[total]} in place of ${expected}`;
      }
    }
    return otherIn(claim, record);
  }
}

/** What tells herds of a person apart, until somebody corrects it. */
const herdOf = (person: QueryToClaimDto): Fields => ({
  earlabrange: person.batchnumber,
  insuredobjectnumber: Number(person.areaplotacreage || person.quantity),
});

/** What begins anew with another person. */
const entriesOf = (person: QueryToClaimDto): Fields => ({
  ...herdOf(person),
  lossdegree: 0,
  ...Object.fromEntries(ofPlot.map((key) => [key, ''])),
});
