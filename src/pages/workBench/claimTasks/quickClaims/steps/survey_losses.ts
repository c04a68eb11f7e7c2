// What the second step takes over from the survey.
import { AdjustmentBasicRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { PrplQuickCheckDto } from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import type { QuickClaimEditor } from './quick_claim_editor';

/** Facts of the case, each with what it is called in the survey. They follow it whenever it changes. */
const following = {
  sumclaimloss: 'estimateLoss',
  noproductionarea: 'noProductionArea',
  noproductionunit: 'noProductionUnit',
  noproductionunitname: 'noProductionUnitName',
  affectedunit: 'affectedUnit',
  affectedunitname: 'affectedUnitName',
  killunit: 'killUnit',
  killunitname: 'killUnitName',
  disasterunit: 'disasterUnit',
  disasterunitname: 'disasterUnitName',
  deathunitname: 'deathUnitName',
  lossesunitcode: 'lossesUnitCode',
  lossesunitname: 'lossesUnitName',
} as const;

/** These are the user's after that. */
const atFirst = {
  damageinsured: 'damageInsured',
  deathquantity: 'deathQuantity',
  deathunit: 'deathUnit',
  killquantity: 'killQuantity',
  disasterarea: 'disasterArea',
  affectedarea: 'affectedArea',
  lossesnumber: 'lossesNumber',
} as const;

const ofHousehold = {
  lossquantity: 'lossesNumber',
  disasterarea: 'disasterArea',
  affectedarea: 'affectedArea',
  noproductionarea: 'noProductionArea',
  deathquantity: 'deathQuantity',
  killquantity: 'killQuantity',
  lossamount: 'estimateLoss',
} as const;

/** Brings the facts of the case up to date with the survey. */
export function updateFacts({ quickClaim, task }: QuickClaimEditor): void {
  const { registno, riskcode } = task;
  quickClaim.prplQuickClaimDto ??= AdjustmentBasicRespDto.with({
    ...found(quickClaim.prplQuickCheckDto, atFirst),
    sumclaimlossfee: 0,
    replevyflag: '0',
    replevyflagname: '否',
    lawsuitflag: '0',
    lawsuitflagname: '否',
    registno,
  });
  const { prplQuickClaimDto: facts, prplQuickCheckDto: survey } = quickClaim;
  Object.assign(facts, found(survey, following), { riskcode });
}

/** A household that has lost all of it, until the user says who it is and how much was its own. */
export function newHousehold({ quickClaim, task }: QuickClaimEditor): PrplvirturlitemDto {
  const { policyno, registno, riskcode } = task;
  const losses = found(quickClaim.prplQuickCheckDto, ofHousehold);
  return PrplvirturlitemDto.with({ ...losses, policyno, registno, riskcode, serialno: 1 });
}

function found<Names extends Record<string, keyof PrplQuickCheckDto>>(
  survey: PrplQuickCheckDto | null,
  names: Names,
) {
  const findings = survey ?? new PrplQuickCheckDto();
  const values = Object.entries(names).map(([field, name]) => [field, findings[name]]);
  return Object.fromEntries(values) as { [Field in keyof Names]: PrplQuickCheckDto[Names[Field]] };
}
