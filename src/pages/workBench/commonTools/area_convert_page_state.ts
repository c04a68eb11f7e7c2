import { ScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';

/** How much of the other unit one of each is. */
const factors: Record<string, number> = { 平方米: 0.0015, 亩: 666.6666 };

const decimal = /^\s*\+?(\d+\.?\d*|\.\d+)\s*$/;

export class AreaConvertPageState extends ScreenState {
  source = '平方米';
  target = '亩';
  input = '';
  result = '';

  onChanged(input: string): void {
    this.input = input;
    this.convert();
  }

  swap(): void {
    [this.source, this.target] = [this.target, this.source];
    this.convert();
  }

  private convert(): void {
    if (this.input === '') this.result = '';
    else if (decimal.test(this.input)) {
      this.result = (Number(this.input) * factors[this.source]).toFixed(4);
    } else Alert('只能输入数字');
    this.setState();
  }
}
