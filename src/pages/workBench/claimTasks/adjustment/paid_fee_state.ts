import type { PaidFeeDto } from '@/model/workbench/claimTasks/adjustment/paid_fee_dto';
import { ScreenState } from '@/provider/screen_state';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { regionRows } from '@/widgets/pickers/region_rows';

export class PaidFeeState extends ScreenState<PaidFeeDto> {
  private readonly redraw = () => this.setState();
  private readonly fields = new RecordFields(() => this.props, this.redraw);
  readonly choice = this.fields.choice;
  readonly text = this.fields.text;

  /** An amount that stays as it was when the field is left without a number. */
  amount = (key: 'chargeamount' | 'sumrealpay' | 'payreffee') => {
    const amount = this.props[key];
    return { ...this.fields.number(key, amount, amount), value: String(amount ?? 0) };
  };

  region = () => regionRows(this.fields, ['provincename', 'province'], ['cityname', 'city']);
}
