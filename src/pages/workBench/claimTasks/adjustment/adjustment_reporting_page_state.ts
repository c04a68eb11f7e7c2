import { Alert } from '@/utils/alert';
import { DateUtil } from '@/utils/date_util';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { composeReport, thirdPartyClause } from '../widgets/report_text';
import { AdjustmentStepState } from './adjustment_editor';

export class AdjustmentReportingPageState extends AdjustmentStepState {
  get facts() {
    return this.props.facts;
  }

  get values() {
    return this.adjustment.saveAdjustReportExtDto!;
  }

  setQuantity = (text: string): void => {
    const quantity = Number(text);
    if (Number.isFinite(quantity)) this.facts.statquantity = quantity;
    this.setState();
  };

  pickDamageDate = (): void => {
    CupertinoPick.showCupertinoDatePicker((day) => {
      this.facts.damagestartdate = day;
      this.setState();
    }, DateUtil.getDateTime(this.facts.damagestartdate));
  };

  private get missing(): string | undefined {
    const { facts, values } = this;
    const checks: [value: unknown, message: string][] = [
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
    return checks.find(([value]) => !value)?.[1];
  }

  override check(): boolean {
    const { missing, facts, values } = this;
    if (missing) {
      Alert(missing);
      return false;
    }
    values.accidentReason = facts.damagename;
    this.adjustment.prplltextContexts =
      composeReport(facts, values, facts.isOfAnimals) + thirdPartyClause(values);
    return true;
  }
}
