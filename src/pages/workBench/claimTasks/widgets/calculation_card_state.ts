import { ScreenState } from '@/provider/screen_state';
import type { CalculationCardProps } from './calculation_card';

export class CalculationCardState extends ScreenState<CalculationCardProps> {
  setText = (calculation: string): void => {
    const { claim } = this.props;
    Object.assign(claim, { calculation, calculatedFor: claim.compensation });
    this.setState();
  };
}
