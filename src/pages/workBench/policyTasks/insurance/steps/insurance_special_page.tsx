import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { InsuranceSpecialPageState } from './insurance_special_page_state';
import type { StepProps } from './proposal_editor';

/** The special agreements of a proposal. */
export function InsuranceSpecialPage({ editor }: StepProps) {
  const state = useScreenState(InsuranceSpecialPageState, editor);
  return <OVKForm state={state.form}>{null}</OVKForm>;
}
