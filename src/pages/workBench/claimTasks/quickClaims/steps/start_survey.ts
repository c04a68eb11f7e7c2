import { AppQueryByCompensatenoReq } from '@/model/workbench/claimTasks/app_query_req';
import { PrplQuickCheckDto } from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { QueryCompensateListService } from '@/services/workbench/claimTasks/query_compensate_list_service';
import { assign } from '@/utils/assign';
import { DateUtil } from '@/utils/date_util';
import { newLocation } from '../../widgets/survey_form_state';
import type { QuickClaimEditor } from './quick_claim_editor';
import { takeAsStored, updateClaim } from './update_claim';

/**
 * Brings what is known of a loss into its quick claim. Runs once, when everything has loaded and no
 * step is shown yet.
 */
export async function startSurvey(editor: QuickClaimEditor): Promise<void> {
  const { policy, quickClaim, task } = editor;
  quickClaim.prplQuickCheckDto ??= new PrplQuickCheckDto();
  const facts = quickClaim.prplQuickCheckDto;
  if (!facts.prplcheckGisDtos?.length) facts.prplcheckGisDtos = [newLocation(task.registno)];
  for (const household of quickClaim.prplQuickHouseHoldDtos ?? []) {
    household.policyno ||= policy.policyno;
  }
  takeAsStored(quickClaim.prplQuickHouseHoldDtos ?? []);
  if (!facts.damageStartDate?.trim()) takeOverSurvey(editor, facts);
  await Promise.all([
    unitOf(editor, policy.riskcode).then((unit) => {
      quickClaim.policyUnitName = unit;
    }),
    takeOverUnits(editor, facts),
    takeOverCalculation(editor),
  ]);
  updateClaim(editor);
}

/** The name of the unit in which the policy counts, among those of a risk or among all. */
const unitOf = ({ policy }: QuickClaimEditor, riskcode?: string | null) =>
  unitName(policy.unitcode, riskcode ?? '');

async function unitName(chipCode: string | null, riskCode = '') {
  const unit = { chipCode, riskCode };
  return (await DataDictionaryType.unitcode.getChipDtoWithDictionary(unit)).chipName;
}

/** A quick claim that nobody has begun starts from the ordinary survey. */
function takeOverSurvey({ survey, task }: QuickClaimEditor, facts: PrplQuickCheckDto): void {
  assign(facts, {
    registno: task.registno,
    // The row isn't editable, and whoever settles a loss on the spot surveys it today.
    checkDate: `${survey.checkdate || DateUtil.getNowDateStr()} 00:00:00`,
    damageStartDate: survey.damagestartdate ?? '',
    damageStartHour: survey.damagestarthour ?? '',
    currency: survey.currency ?? '',
    catastropheCode: '',
    catastropheName: '',
    damagedSubject: null,
    damagedSubjectName: null,
  });
}

/** Name and code of each unit, and what an ordinary survey calls them. */
const units = [
  ['killUnitName', 'killUnit', 'killunitCName', 'killunit'],
  ['deathUnitName', 'deathUnit', 'deathunitCName', 'deathunit'],
  ['disasterUnitName', 'disasterUnit', 'disasterunitCName', 'disasterunit'],
  ['noProductionUnitName', 'noProductionUnit', 'noproductionunitCName', 'noproductionunit'],
  ['affectedUnitName', 'affectedUnit', 'affectedunitCName', 'affectedunit'],
  ['lossesUnitName', 'lossesUnitCode', 'lossesunitcodeCName', 'lossesunitcode'],
] as const;

/** Units can't be chosen, so that one still missing, as after a refusal, would hold up the claim. */
async function takeOverUnits(editor: QuickClaimEditor, facts: PrplQuickCheckDto): Promise<void> {
  const { policy, survey } = editor;
  const policyUnit = await unitOf(editor);
  for (const [name, code, surveyedName, surveyedCode] of units) {
    if (facts[code]) {
      facts[name] ||= await unitName(facts[code]);
      continue;
    }
    // A name and a code from different places could be of two units.
    const isKnown = survey[surveyedName] && survey[surveyedCode];
    facts[name] = isKnown ? survey[surveyedName] : policyUnit;
    facts[code] = isKnown ? survey[surveyedCode] : (policy.unitcode ?? '');
  }
}

async function takeOverCalculation({ quickClaim, task }: QuickClaimEditor): Promise<void> {
  if (quickClaim.calculation) return;
  const request = AppQueryByCompensatenoReq.with({ compensateno: task.registno });
  const reply = await QueryCompensateListService.queryCompensateProcessInfo(request);
  quickClaim.calculation = reply.prplctextContext;
}
