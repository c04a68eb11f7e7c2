import { Alert } from '@/utils/alert';
import { DateUtil } from '@/utils/date_util';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { unsigned } from '@/widgets/pickers/record_fields';
import { AdjustmentStepState } from './adjustment_editor';
import { lackOfReport } from './lack_of_report';
import { writeReport } from './update_adjustment';

export class AdjustmentReportingPageState extends AdjustmentStepState {
  get facts() {
    return this.props.facts;
  }

  get values() {
    return this.adjustment.saveAdjustReportExtDto!;
  }

  setQuantity = (text: string): void => {
    const quantity = Number(unsigned(text));
    if (Number.isFinite(quantity)) this.facts.statquantity = quantity;
    this.setState();
  };

  pickDamageDate = (): void => {
    CupertinoPick.showCupertinoDatePicker((day) => {
      this.facts.damagestartdate = day;
      this.setState();
    }, DateUtil.getDateTime(this.facts.damagestartdate));
  };

  override check(): boolean {
    const lack = lackOfReport(this.props);
    if (lack) Alert(lack);
    else writeReport(this.props);
    return !lack;
  }
}
