import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { InsurancePaymentPageState } from './insurance_payment_page_state';
import type { StepProps } from './proposal_editor';

/** The instalments and the expenses of a proposal. */
export function InsurancePaymentPage({ editor }: StepProps) {
  const state = useScreenState(InsurancePaymentPageState, editor);
  return <OVKForm state={state.form}>{null}</OVKForm>;
}
