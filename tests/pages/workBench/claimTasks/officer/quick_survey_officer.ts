import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { QuickClaimsDetailPageState } from '@/pages/workBench/claimTasks/quickClaims/quick_claims_detail_page_state';
import { ClaimInfoPageState } from '@/pages/workBench/claimTasks/quickClaims/steps/claim_info_page_state';
import { SurveyPageState } from '@/pages/workBench/claimTasks/quickClaims/steps/survey_page_state';
import { Api } from '@/services/api/api';
import type { Fields } from '../../../../../gateway/proposals';
import { otherIn } from '../../../../support/difference';
import { type Pick, pickAmount } from '../../../../support/random_officer';
import { newRoute } from '../../../../support/screens';
import { typeKey } from '../../../../support/taps';
import { factsOf, placesIn } from './claim_lines';
import { openTask } from './quick_claim_officer';
import { SurveyFormOfficer } from './survey_form_officer';

/** By figure of a household, what the survey calls the same. */
const ofHousehold = {
  disasterarea: 'disasterArea',
  affectedarea: 'affectedArea',
  noproductionarea: 'noProductionArea',
  deathquantity: 'deathQuantity',
  killquantity: 'killQuantity',
  lossquantity: 'lossesNumber',
  lossamount: 'estimateLoss',
} as const;

/** By total of the case, its key in a save and in the survey. */
const ofCase = {
  damageinsured: ['damageInsured', 'damageInsured'],
  lossesnumber: ['lossNumber', 'lossesNumber'],
  disasterarea: ['disasterarea', 'disasterArea'],
  affectedarea: ['affectedarea', 'affectedArea'],
  noproductionarea: ['noproductionarea', 'noProductionArea'],
  deathquantity: ['deathQuantity', 'deathQuantity'],
  killquantity: ['killQuantity', 'killQuantity'],
} as const;

interface Line {
  /** What the officer has chosen and typed. */
  entries: Fields;
  /** As the gateway had it, but for what it had of the survey. */
  stored?: Fields;
}

/** The first two steps of a quick claim. */
export class QuickSurveyOfficer extends SurveyFormOfficer {
  protected readonly url = Api.QUICK_SAVE;
  private wizard?: QuickClaimsDetailPageState;
  private survey!: SurveyPageState;
  private lines: Line[] = [];
  private totals: Fields = {};

  constructor(...given: ConstructorParameters<typeof SurveyFormOfficer>) {
    super(...given);
    Object.assign(this.do, this.withHouseholds);
  }

  private get record() {
    return this.wizard!.editor!.quickClaim;
  }

  protected get form() {
    return this.survey.survey;
  }

  protected async open(): Promise<void> {
    this.end();
    const route = newRoute(await openTask(this.registno));
    this.hasRestored = false;
    this.wizard = new QuickClaimsDetailPageState(route, undefined);
    await this.wizard.load();
    typeKey();
    this.survey = new SurveyPageState(newRoute(), this.wizard.editor!);
    if (!this.hasRestored) return this.read();
    // A save without an answer may have stored what was filled in, which stays then.
    for (const line of this.lines) line.stored ??= {};
  }

  private read(): void {
    const { prplQuickCheckDto: survey, prplQuickHouseHoldDtos: households } = this.record;
    const { prplQuickClaimDto: totals } = this.claim.quick!.record ?? {};
    this.found = { ...survey };
    this.places = this.form.options.locations().map((place) => ({ ...place }));
    this.lines = (households ?? []).map((line) => ({ entries: {}, stored: this.ownOf(line) }));
    const own = Object.entries(ofCase).filter(
      ([, [key, name]]) => totals?.[key] && totals[key] !== this.found[name],
    );
    this.totals = Object.fromEntries(own.map(([total, [key]]) => [total, totals[key]]));
  }

  end(): void {
    this.wizard?.dispose();
  }

  /** What is done at the second step. */
  private atHouseholds(act: (pick: Pick, page: ClaimInfoPageState) => unknown) {
    return this.act(async (pick) => {
      this.complete();
      const page = new ClaimInfoPageState(newRoute(), this.wizard!.editor!);
      page.initState();
      if (this.lines.length === 0) this.lines.push({ entries: {} });
      await page.queryHousehold();
      await act(pick, page);
    });
  }

  private readonly withHouseholds: SurveyFormOfficer['do'] = {
    'goes on to the households': this.atHouseholds(() => {}),
    'adds a household': this.atHouseholds((pick, page) => {
      if (this.lines.length > 4) return;
      const place = pick([...this.lines.keys()]);
      page.addHousehold(place);
      this.lines.splice(place + 1, 0, { entries: {} });
    }),
    'deletes a household': this.atHouseholds((pick, page) => {
      if (this.lines.length < 2) return;
      const place = pick([...this.lines.keys()]);
      page.deleteHousehold(place);
      this.lines.splice(place, 1);
    }),
    'chooses another person': this.atHouseholds((pick, page) => {
      const place = pick([...this.lines.keys()]);
      const person = pick(this.wizard!.editor!.persons!);
      page.households[place]!.updateHouseinfo(person);
      Object.assign(this.lines[place]!.entries, {
        ...factsOf(person),
        earlabrange: person.batchnumber,
        insuredobjectnumber: Number(person.areaplotacreage || person.quantity),
        residualinsurance: person.residualinsurance,
        cardnumber: person.cardnumber,
      });
    }),
    'types a figure': this.atHouseholds((pick, page) => {
      const place = pick([...this.lines.keys()]);
      const figure = pick(Object.keys(ofHousehold) as (keyof typeof ofHousehold)[]);
      const value = pickAmount(pick, 9);
      page.households[place]![figure] = value;
      this.lines[place]!.entries[figure] = value;
    }),
    'types a total': this.atHouseholds((pick, page) => {
      const total = pick(Object.keys(ofCase) as (keyof typeof ofCase)[]);
      const value = pick([1, 2, 3, pickAmount(pick, 9)]);
      page.facts![total] = value;
      // What agrees with the survey follows it.
      if (value === this.found[ofCase[total][1]] && !(total in this.totals)) return;
      this.totals[total] = value;
    }),
  };

  protected save() {
    return this.wizard!.saveDraft();
  }

  protected async submit(): Promise<boolean> {
    await this.save();
    return this.claim.quick!.record !== undefined;
  }

  protected faultIn(request: Fields): string | undefined {
    const { prplQuickCheckDto: survey, prplQuickClaimDto: totals } = request;
    const { damageAddress, prplcheckGisDtos, filledFrom, ...found } = this.found;
    const households: Fields[] = request.prplQuickHouseHoldDtos ?? [];
    const other = otherIn(survey, found);
    if (other) return `the survey: ${other}`;
    if (placesIn(survey.prplcheckGisDtos) !== placesIn(this.places))
      return 'there are other places';
    const { administrationname5: village } = found;
    if (village && !survey.damageAddress.includes(village)) return 'the address is another one';
    if (households.length !== this.lines.length) return 'there are other households';
    for (const [place, line] of this.lines.entries()) {
      const fault = otherIn(households[place]!, this.expected(line));
      if (fault) return `a household: ${fault}`;
    }
    for (const [total, [key, name]] of Object.entries(totals ? ofCase : {})) {
      const expected = this.totals[total] ?? found[name];
      if ((totals[key] ?? 0) !== (expected ?? 0)) {
        return `the total ${total} is ${totals[key]} in place of ${expected}`;
      }
    }
    return undefined;
  }

  /** What the office has stored may have been filled in: such figures may follow the survey, or stay. */
  private ownOf(household: PrplvirturlitemDto): Fields {
    const own = Object.entries(household.toJson()).filter(([field, value]) => {
      const name = ofHousehold[field as keyof typeof ofHousehold];
      return !value || !name || value !== this.found[name];
    });
    return Object.fromEntries(own);
  }

  private expected({ entries, stored }: Line): Fields {
    const isOnly = this.lines.length === 1;
    const figures = Object.entries(ofHousehold).map(([figure, name]) => [
      figure,
      isOnly ? this.found[name] : null,
    ]);
    return { ...(stored ?? Object.fromEntries(figures)), ...entries };
  }
}
