import { ScreenState } from '@/provider/screen_state';
import type { CalculationCardProps } from './calculation_card';

export class CalculationCardState extends ScreenState<CalculationCardProps> {
  setText = (calculation: string): void => {
    this.props.claim.calculation = calculation;
    this.setState();
  };
}
