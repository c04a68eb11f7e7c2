import type { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import type { SurveyFacts } from '../widgets/survey_form_state';

type Key = keyof CheckResp;

/** Where a survey's record keeps each fact. The cause stands in two places. */
const places: Record<keyof SurveyFacts, Key | readonly Key[]> = {
  checkDate: 'checkdate',
  damageInsured: 'damageinsured',
  damageStartDate: 'damagestartdate',
  damageStartHour: 'damagestarthour',
  administration1: 'newAdministration1',
  administration2: 'newAdministration2',
  administration3: 'newAdministration3',
  administration4: 'newAdministration4',
  administration5: 'newAdministration5',
  administrationname1: 'newAdministrationname1',
  administrationname2: 'newAdministrationname2',
  administrationname3: 'newAdministrationname3',
  administrationname4: 'newAdministrationname4',
  administrationname5: 'newAdministrationname5',
  lossesNumber: 'lossesnumber',
  affectedArea: 'affectedarea',
  noProductionArea: 'noproductionarea',
  disasterArea: 'disasterarea',
  deathQuantity: 'deathquantity',
  killQuantity: 'killquantity',
  estimateLoss: 'estimateloss',
  lossesUnitName: 'lossesunitcodeCName',
  affectedUnitName: 'affectedunitCName',
  noProductionUnitName: 'noproductionunitCName',
  disasterUnitName: 'disasterunitCName',
  deathUnitName: 'deathunitCName',
  killUnitName: 'killunitCName',
  currency: 'currency',
  damageCode: ['newCauseCode', 'damagecode'],
  damageName: ['newCauseName', 'damagename'],
  damagedSubject: 'newDamagedSubject',
  damagedSubjectName: 'newDamagedSubjectName',
  catastropheCode: 'newCatastropheCode',
  catastropheName: 'newCatastropheName',
  innocenttreatmentflag: 'innocenttreatmentflag',
};

/** The record of a survey as the form sees it. */
export function factsOf(check: CheckResp): SurveyFacts {
  const facts = {} as SurveyFacts;
  for (const [name, place] of Object.entries(places)) {
    const keys = [place].flat();
    Object.defineProperty(facts, name, {
      get: () => check[keys[0]!],
      set: (value) => {
        for (const key of keys) Object.assign(check, { [key]: value });
      },
    });
  }
  return facts;
}
