import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { InsuranceAppliPageState } from './insurance_appli_page_state';
import type { StepProps } from './proposal_editor';

/** The applicant, the insured and the beneficial owner of a proposal. */
export function InsuranceAppliPage({ editor }: StepProps) {
  const state = useScreenState(InsuranceAppliPageState, editor);
  return <OVKForm state={state.form}>{null}</OVKForm>;
}
