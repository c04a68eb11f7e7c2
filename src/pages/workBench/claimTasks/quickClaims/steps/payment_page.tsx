import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { PaymentPageState } from './payment_page_state';
import type { StepProps } from './quick_claim_editor';

/** The third step: who receives the compensation. */
export function PaymentPage({ editor }: StepProps) {
  const state = useScreenState(PaymentPageState, editor);
  return <OVKForm state={state.form}>{null}</OVKForm>;
}
