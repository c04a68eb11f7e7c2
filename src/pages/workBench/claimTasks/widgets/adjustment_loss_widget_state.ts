import { ScreenState } from '@/provider/screen_state';
import { RecordFields } from '@/widgets/pickers/record_fields';
import type { AdjustmentLossProps } from './adjustment_loss_widget';

type Quantity = 'lossesnumber' | 'disasterarea' | 'affectedarea' | 'noproductionarea';

export class AdjustmentLossState extends ScreenState<AdjustmentLossProps> {
  readonly fields = new RecordFields(
    () => this.props.facts,
    () => this.setState(),
  );

  /** A number that shows 0 where the case has none. */
  count = (key: Quantity) => ({
    ...this.fields.number(key),
    value: String(this.props.facts[key] ?? 0),
  });
}
