import { ScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { parseNumber } from '@/utils/json_analytic';

/** How much of the other unit one of each is. */
const factors: Record<string, number> = { 平方米: 0.0015, 亩: 666.6666 };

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
    const area = parseNumber(this.input) ?? -1;
    if (this.input === '') this.result = '';
    else if (area < 0) Alert('只能输入数字');
    else this.result = (area * factors[this.source]).toFixed(4);
    this.setState();
  }
}
