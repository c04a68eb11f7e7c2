// The adjustment report of a claim: fixed sentences around what is known of the case and what its
// form asks. Quick claims have the same.
import type { SaveAdjustReportExtDto } from '@/model/workbench/claimTasks/adjustment/adjustment_report';

type Text = string | null;

/** What the report says of the case itself. */
export interface ReportFacts {
  insuredname: Text;
  riskcodename: Text;
  /** How much is insured. */
  statquantity: number | null;
  insurestartdate: Text;
  insureenddate: Text;
  damagestartdate: Text;
  /** The cause of the accident. */
  damagename: Text;
  findCatasInfoByRegistDto: { ctastropheName: Text } | null;
}

/** What the form asks; the report of a quick claim has these very fields. */
export type ReportValues = Omit<
  SaveAdjustReportExtDto,
  'thridPartyFee' | 'accidentReasonName' | 'toJson' | 'toJsonOf'
>;

export function catastropheIn({ findCatasInfoByRegistDto: event }: ReportFacts): string {
  return event?.ctastropheName ? `(灾害事件:${event.ctastropheName}) ` : '';
}

/** Without the clause on a third party, which follows it. */
export function composeReport(
  facts: ReportFacts,
  values: ReportValues,
  isOfAnimals: boolean,
): string {
  const sufferer = isOfAnimals
    ? write`养殖险：出险标的畜龄为${values.animalAge}，尸重/尸长为${values.bodyWeight}`
    : write`种植险：出险时标的生长时期为${values.growthPhase}时期`;
  return write`一、被保险人概括
 被保险人${facts.insuredname} ，投保${facts.riskcodename}${isOfAnimals ? ' ' : ''}险种，保险数量${facts.statquantity}${values.insuranceUnitName}保险期限${facts.insurestartdate}至${facts.insureenddate}。
二、事故经过及原因调查
${facts.damagestartdate}，因${facts.damagename}${catastropheIn(facts)}造成标的物受损，造成保险标的${values.insuranceStatusName}。（${sufferer}）。
三、认定责任
出险原因为 ${facts.damagename},属于保险责任。
四、足额投保
投保数量${values.insuranceCount}，实际可保数量${values.actualCount}，${values.differentInsuranceName}区分保险标的，属于${values.fullInsuranceName}投保
五、是否存在重复投保及向第三者追偿前景
被保险人${values.doubleInsuranceName}重复投保${values.thridPartyRecoveryName}向第三者追偿前景。`;
}

/** Who else may have to pay, and why; the empty text when nobody is named. */
export function thirdPartyClause({ thridParty: party, thridPartyDuty: duty }: ReportValues) {
  const parts = [party && `第三者为${party}`, duty && `因${duty}产生责任造成保险标的损失`];
  const text = parts.filter(Boolean).join('，');
  return text && `（${text}）。`;
}

/** A template that leaves out what isn't there. */
const write = (texts: TemplateStringsArray, ...values: (Text | number)[]) =>
  String.raw({ raw: texts }, ...values.map((value) => value ?? ''));
