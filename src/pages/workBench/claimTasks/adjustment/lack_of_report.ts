import type { AdjustmentEditor } from './adjustment_editor';

/** What the form of the report still lacks, for the user to read. */
export function lackOfReport({
  facts,
  adjustment,
}: Pick<AdjustmentEditor, 'facts' | 'adjustment'>) {
  const values = adjustment.saveAdjustReportExtDto!;
  const needed: [value: unknown, message: string][] = [
    [facts.statquantity, '请录入保险数量'],
    [values.insuranceUnit, '请选择保险单位'],
    [facts.damagestartdate, '请选择事故原因时间'],
    [values.insuranceStatus, '请选择标的物的状态'],
    [facts.isOfAnimals || values.growthPhase, '请填写生长时期'],
    [values.insuranceCount, '请填写投保数量'],
    [values.actualCount, '请填写实际可保数量'],
    [values.differentInsurance, '请填选择区分保险标的'],
    [values.fullInsurance, '请填选择是否足额投保'],
    [values.doubleInsurance, '请选择被保人是否重复投保'],
  ];
  return needed.find(([value]) => !value)?.[1];
}
