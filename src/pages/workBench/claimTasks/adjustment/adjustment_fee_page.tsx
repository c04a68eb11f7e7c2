import { useScreenState } from '@/provider/screen_state';
import type { StepProps } from './adjustment_editor';
import { AdjustmentFeePageState } from './adjustment_fee_page_state';
import { AdjustmentPaymentPage } from './adjustment_payment_page';
import { AdjustmentStep } from './adjustment_step';

/** The second step: what is paid for each damaged thing, and the fees. */
export function AdjustmentFeePage({ editor }: StepProps) {
  const state = useScreenState(AdjustmentFeePageState, editor);
  return (
    <AdjustmentStep state={state} onMain={() => state.goOn(AdjustmentPaymentPage)}>
      {null}
    </AdjustmentStep>
  );
}
