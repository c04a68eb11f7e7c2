// What the steps of a quick claim take over from those before them.
import { areaName } from '@/model/common/administration_model';
import type { AdjustmentBasicRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import {
  PrplQuickCheckDto,
  PrplQuickPaymentSummaryDto,
} from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { isPlanting } from '@/model/workbench/claimTasks/risk_class';
import { assign } from '@/utils/assign';
import { follow, own, propose, proposeFigures, takeAsProposed } from '@/utils/filled_in';
import { NumUtil } from '@/utils/num_util';
import { duesOf } from '../../money/dues';
import { payChosen } from '../../money/payments';
import { freeNumber } from '../../widgets/claim_lines';
import type { QuickClaimEditor } from './quick_claim_editor';

/** By field of a record, what the survey calls the same. */
type Names<R> = Partial<Record<keyof R, keyof PrplQuickCheckDto>>;

/** What the case has of the survey, each with its name there. Nobody can type these. */
const facts = {
  sumclaimloss: 'estimateLoss',
  noproductionunit: 'noProductionUnit',
  noproductionunitname: 'noProductionUnitName',
  affectedunit: 'affectedUnit',
  affectedunitname: 'affectedUnitName',
  killunit: 'killUnit',
  killunitname: 'killUnitName',
  disasterunit: 'disasterUnit',
  disasterunitname: 'disasterUnitName',
  deathunit: 'deathUnit',
  deathunitname: 'deathUnitName',
  lossesunitcode: 'lossesUnitCode',
  lossesunitname: 'lossesUnitName',
} as const satisfies Names<AdjustmentBasicRespDto>;

const figures = {
  disasterarea: 'disasterArea',
  affectedarea: 'affectedArea',
  noproductionarea: 'noProductionArea',
  deathquantity: 'deathQuantity',
  killquantity: 'killQuantity',
} as const satisfies Names<AdjustmentBasicRespDto | PrplvirturlitemDto>;

const ofCase = {
  ...figures,
  damageinsured: 'damageInsured',
  lossesnumber: 'lossesNumber',
} as const satisfies Names<AdjustmentBasicRespDto>;

/** The only household has lost all of it. */
const ofHousehold = {
  ...figures,
  lossquantity: 'lossesNumber',
  lossamount: 'estimateLoss',
} as const satisfies Names<PrplvirturlitemDto>;

/** What the survey says for each of these. */
function foundFor(names: Record<string, keyof PrplQuickCheckDto>, survey: PrplQuickCheckDto) {
  const found = Object.entries(names).map(([field, name]) => [field, survey[name]]);
  return Object.fromEntries(found);
}

/** Brings everything up to date that follows from an earlier step. Who only looks sees what is stored. */
export function updateClaim({ canEdit, quickClaim, task }: QuickClaimEditor): void {
  if (!canEdit) return;
  const survey = quickClaim.prplQuickCheckDto ?? new PrplQuickCheckDto();
  follow(survey, { damageAddress: areaName(survey) });
  const { prplQuickClaimDto: basic, prplQuickReportParamDto: report } = quickClaim;
  if (basic) {
    follow(basic, foundFor(facts, survey));
    proposeFigures(basic, foundFor(ofCase, survey));
  }
  updateHouseholds(quickClaim.prplQuickHouseHoldDtos ?? [], survey);
  const losses = quickClaim.prplQuickLossDtos ?? [];
  if (losses.length > 0) {
    quickClaim.prplQuickPaymentSummaryDto ??= new PrplQuickPaymentSummaryDto();
    assign(quickClaim.prplQuickPaymentSummaryDto, {
      thisTimeAmount: NumUtil.sumCents(losses.map(({ sumrealpay }) => sumrealpay)),
      thisTimeFee: 0,
      registno: task.registno,
    });
  }
  payChosen(quickClaim.payments ?? [], duesOf(quickClaim));
  if (report) {
    follow(report, { accidentReason: survey.damageName });
    const growth = { growthPhase: basic?.growthphase ?? null };
    // Only the report of a crop asks for it.
    if (isPlanting(task.riskcode)) propose(report, growth);
    else follow(report, growth);
  }
}

/** What stored households lack isn't filled in: a total of the case is no household's figure. */
export function takeAsStored(households: PrplvirturlitemDto[]): void {
  const names = Object.keys(ofHousehold) as (keyof typeof ofHousehold)[];
  for (const household of households) {
    const blank = names.filter((field) => !household[field]);
    takeAsProposed(household, Object.fromEntries(blank.map((field) => [field, own])));
  }
}

/** Among several, each has lost a part that the user has to tell, unless there is nothing to share. */
function updateHouseholds(households: PrplvirturlitemDto[], survey: PrplQuickCheckDto): void {
  const isOnly = households.length === 1;
  const figures = Object.entries<number>(foundFor(ofHousehold, survey)).map(([field, figure]) => [
    field,
    isOnly || figure === 0 ? figure : null,
  ]);
  for (const household of households) proposeFigures(household, Object.fromEntries(figures));
}

/** What every new payment has. */
export const newPayment = (
  { registno }: QuickClaimEditor['task'],
  others: PrplclaimpaymentDto[] = [],
): PrplclaimpaymentDto =>
  PrplclaimpaymentDto.with({
    serialno: String(freeNumber(others, 0)),
    paytype: 'c',
    currency: '',
    registno,
    payway: '4',
    paywayname: '网银/转账',
    payeenature: '1',
  });
