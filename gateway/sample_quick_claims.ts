// What officers have saved of quick claims, under the keys of the application's save request.
import { sampleSheet } from './calculation_sheets';
import { areaFields, type Claim, type Worker } from './claims';
import type { Fields, Proposal } from './proposals';

/** Under the names of a quick claim. */
export const renamed = (fields: Fields, names: Record<string, string>): Fields =>
  Object.fromEntries(Object.entries(names).map(([name, quick]) => [quick, fields[name]]));

/** By the key of an ordinary survey. */
const surveyNames = {
  lossesnumber: 'lossesNumber',
  lossesunitcode: 'lossesUnitCode',
  lossesunitcodeCName: 'lossesUnitName',
  disasterarea: 'disasterArea',
  disasterunit: 'disasterUnit',
  disasterunitCName: 'disasterUnitName',
  affectedarea: 'affectedArea',
  affectedunit: 'affectedUnit',
  affectedunitCName: 'affectedUnitName',
  noproductionarea: 'noProductionArea',
  noproductionunit: 'noProductionUnit',
  noproductionunitCName: 'noProductionUnitName',
  deathquantity: 'deathQuantity',
  deathunit: 'deathUnit',
  deathunitCName: 'deathUnitName',
  killquantity: 'killQuantity',
  killunit: 'killUnit',
  killunitCName: 'killUnitName',
  estimateloss: 'estimateLoss',
  currency: 'currency',
  innocenttreatmentflag: 'innocenttreatmentflag',
  gisinfolist: 'prplcheckGisDtos',
  damagestartdate: 'damageStartDate',
  damagestarthour: 'damageStartHour',
  damagecode: 'damageCode',
  damagename: 'damageName',
};

/** By the key of an adjustment, as the next two. */
const factNames = {
  lossesNumber: 'lossNumber',
  lossesUnitCode: 'lossUnitCode',
  lossesUnitName: 'lossUnitName',
  estimateLoss: 'sumClaimLoss',
  damageInsured: 'damageInsured',
  disasterArea: 'disasterarea',
  disasterUnit: 'disasterunit',
  disasterUnitName: 'disasterunitName',
  affectedArea: 'affectedarea',
  affectedUnit: 'affectedunit',
  affectedUnitName: 'affectedunitName',
  noProductionArea: 'noproductionarea',
  noProductionUnit: 'noproductionunit',
  noProductionUnitName: 'noproductionunitName',
  deathQuantity: 'deathQuantity',
  deathUnit: 'deathUnit',
  deathUnitName: 'deathUnitName',
  killQuantity: 'killQuantity',
  killUnit: 'killUnit',
  killUnitName: 'killUnitName',
};

/**
 * Only the fields listed here reach the quick claim; renamed drops all others. A listed field that
 * a loss doesn't have still gets its key, with the value undefined.
 */
export const lossNames = {
  lossname: 'lossName',
  deductiblerate: 'deductibleRate',
  sumloss: 'sumLoss',
  amount: 'amount',
  deductible: 'deductible',
  sumrest: 'sumRest',
  kindcode: 'kindCode',
  itemcode: 'itemCode',
  serialno: 'serialno',
  claimrate: 'claimRate',
  sumrealpay: 'sumRealPay',
};

/**
 * The names on the right are those of the save request, so their spelling has to stay as it is,
 * including "proviceCode" and the lower-case "payfeename". The case's number isn't in the table,
 * because sampleQuickClaim adds it to each payment itself.
 */
export const paymentNames = {
  payobjectcode: 'payObjectCode',
  payobjectcodename: 'payObjectName',
  unitname: 'unitName',
  payfeebanktypecode: 'payFeeBankTypeCode',
  payfeebanktypename: 'payFeeBankTypeName',
  paytype: 'payType',
  paynature: 'payNature',
  accountcode: 'accountCode',
  payeenature: 'payeeNature',
  payeenaturename: 'payeeNatureName',
  payreffee: 'payRefFee',
  // The application has the codes of areas in the names' places.
  province: 'proviceCode',
  provincename: 'proviceName',
  city: 'cityCode',
  cityname: 'cityName',
  identifytype: 'identifyType',
  identifynumber: 'identifyNumber',
  serialno: 'serialno',
  payway: 'payWay',
  currency: 'currency',
  payfeename: 'payfeename',
};

/** A quick claim that pays the households for these lines of their losses. */
export function sampleQuickClaim(
  claim: Claim,
  policy: Proposal,
  lines: Fields[],
  { userCode, userName }: Worker,
): Fields {
  // The facts come from two places: survey holds what was counted and measured, while found holds
  // the place, cause and subject as the survey has last corrected them.
  const { registno, survey, found, report } = claim;
  // The calculation runs on a copy of the claim in which the given lines replace its households,
  // so losses, payments and totals cover just these lines. The claim keeps its own households and
  // record.
  const sheet = sampleSheet({ ...claim, households: lines, record: report }, policy);
  // This has to be ready before the claim's part below, which renames it a second time:
  // lossesnumber in the survey becomes lossesNumber here and lossNumber there. damageInsured isn't
  // in surveyNames, so it is set by hand; the survey keeps it as text, and "3" becomes the number
  // 3. The survey's date has no time, so midnight is added.
  const check = {
    ...renamed(survey, surveyNames),
    ...areaFields(found.areaCode, 'administration', 'administrationname'),
    registno,
    checkDate: `${survey.checkdate} 00:00:00`,
    damageAddress: report.damageaddress,
    damageInsured: Number(survey.damageinsured),
    damagedSubject: found.subjectCode,
    damagedSubjectName: found.subjectName,
    catastropheCode: found.catastropheCode,
    catastropheName: found.catastropheName,
  };
  // The report's part of the sheet is used twice, whole for the report's parameters and for the
  // growth phase of the claim.
  const form = sheet.saveAdjustReportExtDto;
  // Losses and payments are renamed from the sheet, but the household lines are passed on as they
  // came, in the same array. The two texts differ by one letter in the sheet: prplltextContexts
  // keeps its name, and prplctextContexts becomes prplltextProcess. The case's number is written
  // after the spreads, so it holds even if the form brings one along.
  return {
    prplQuickCheckDto: check,
    prplQuickClaimPaymentDtos: sheet.prplclaimpaymentDtoList.map((payment: Fields) => ({
      ...renamed(payment, paymentNames),
      registno,
    })),
    prplQuickHouseHoldDtos: lines,
    prplQuickLossDtos: sheet.prpllossDtoList.map((loss: Fields) => renamed(loss, lossNames)),
    prplQuickPaymentSummaryDto: {
      registno,
      thisTimeAmount: sheet.sumthispaid,
      thisTimeFee: 0,
    },
    prplltextContexts: sheet.prplltextContexts,
    prplltextProcess: sheet.prplctextContexts,
    prplQuickReportParamDto: { ...form, registno },
    prplQuickClaimDto: {
      ...renamed(check, factNames),
      registno,
      growthPhase: form.growthPhase,
      isreplevycase: '0',
      lawsuitflag: '0',
      sumClaimLossFee: 0,
    },
    registno,
    submitType: '1',
    operatorCode: userCode,
    operatorName: userName,
  };
}
