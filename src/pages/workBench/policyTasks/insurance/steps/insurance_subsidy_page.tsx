import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { InsuranceSubsidyPageState } from './insurance_subsidy_page_state';
import type { StepProps } from './proposal_editor';

/** Who pays which part of the premium. */
export function InsuranceSubsidyPage({ editor }: StepProps) {
  const state = useScreenState(InsuranceSubsidyPageState, editor);
  return <OVKForm state={state.form}>{null}</OVKForm>;
}
