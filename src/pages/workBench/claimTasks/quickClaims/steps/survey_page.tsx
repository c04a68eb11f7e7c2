import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import type { StepProps } from './quick_claim_editor';
import { SurveyPageState } from './survey_page_state';

/** The first step: the policy, the report, and what the survey has found. */
export function SurveyPage({ editor }: StepProps) {
  const state = useScreenState(SurveyPageState, editor);
  return <OVKForm state={state.form}>{null}</OVKForm>;
}
