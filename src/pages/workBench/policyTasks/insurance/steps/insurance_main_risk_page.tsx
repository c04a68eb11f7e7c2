import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { InsuranceMainRiskPageState } from './insurance_main_risk_page_state';
import type { StepProps } from './proposal_editor';

/** The coverages of a proposal and its premium. */
export function InsuranceMainRiskPage({ editor }: StepProps) {
  const state = useScreenState(InsuranceMainRiskPageState, editor);
  return <OVKForm state={state.form}>{null}</OVKForm>;
}
