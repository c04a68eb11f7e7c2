import { ScreenState } from '@/provider/screen_state';
import { assign } from '@/utils/assign';
import type { CalculationCardProps } from './calculation_card';

export class CalculationCardState extends ScreenState<CalculationCardProps> {
  setText = (calculation: string): void => {
    const { claim } = this.props;
    assign(claim, { calculation, calculatedFor: claim.compensation });
    this.setState();
  };
}
