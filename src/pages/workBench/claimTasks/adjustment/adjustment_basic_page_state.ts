import { Alert } from '@/utils/alert';
import { DateUtil } from '@/utils/date_util';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { DateType } from '@/widgets/pickers/date_pick';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { mostHouseholds } from '../widgets/claim_lines';
import { AdjustmentStepState } from './adjustment_editor';

export class AdjustmentBasicPageState extends AdjustmentStepState {
  private readonly fields = new RecordFields(
    () => this.props.facts,
    () => this.setState(),
  );

  /** A day and time from the wheels, as "2024-03-05 14:05:00". */
  moment(key: 'publicitystarttime' | 'publicityendtime', title: string) {
    const value = this.props.facts[key];
    return this.fields.pick(value, (change) =>
      CupertinoPick.showCupertinoDatePicker(
        (_, moment) => change({ [key]: moment.slice(0, 19) }),
        DateUtil.getDateTime(value),
        { dateType: DateType.YMD_HM, title },
      ),
    );
  }

  override check(): boolean {
    const { canEdit, hasMoreHouseholds, adjustment } = this.props;
    const isTooMany = hasMoreHouseholds || adjustment.prplvirturlitemDtos!.length > mostHouseholds;
    if (canEdit && isTooMany) {
      Alert('该单分户过多，请移至PC端操作');
      return false;
    }
    return true;
  }
}
