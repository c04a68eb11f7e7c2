import { ScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { NumUtil } from '@/utils/num_util';
import { RecordFields } from '@/widgets/pickers/record_fields';
import type { LossRowProps } from './loss_rows';

type Operand = 'sumloss' | 'sumrest' | 'claimrate' | 'deductiblerate' | 'deductible';

export class LossRowState extends ScreenState<LossRowProps> {
  private readonly fields = new RecordFields(
    () => this.props.row,
    () => this.setState(),
  );
  private isTypingCompensation = false;

  get kindName(): string | null | undefined {
    const { row, coverages } = this.props;
    return coverages.find(({ kindcode }) => kindcode === row.kindcode)?.kindcname;
  }

  number = (key: 'itemvalue') => this.fields.number(key);

  /** A number that the compensation follows with each key. */
  operand = (key: Operand) => {
    const { row, isQuick } = this.props;
    const field = this.fields.number(key, isQuick && key.startsWith('deductible') ? 0 : null);
    return {
      ...field,
      value: shortened(row[key] ?? 0),
      onChanged: (text: string) => {
        field.onChanged(text);
        if (row.compensate()) this.setState();
      },
      onEditingComplete: () => {
        if (row.restExceedsLoss) Alert('残值不能大于核定损失');
        this.setState();
      },
    };
  };

  /** In an adjustment it can be typed only where nothing was worked out. */
  get compensation() {
    const { row, isQuick } = this.props;
    const isPaid = (row.sumrealpay ?? 0) > 0;
    if (isPaid && !isQuick && !this.isTypingCompensation) {
      return { value: NumUtil.decimalText(row.sumrealpay!) };
    }
    const field = this.fields.number('sumrealpay');
    return {
      ...field,
      backgroundColor: isPaid && isQuick ? '#eafbf4' : undefined,
      onChanged: (text: string) => {
        this.isTypingCompensation = true;
        field.onChanged(text);
        this.setState();
      },
      onEditingComplete: () => {
        this.isTypingCompensation = false;
        this.setState();
      },
    };
  }
}

/** With two decimals or none; the row keeps all that was typed. */
const shortened = (value: number) => (Number.isInteger(value) ? String(value) : value.toFixed(2));
