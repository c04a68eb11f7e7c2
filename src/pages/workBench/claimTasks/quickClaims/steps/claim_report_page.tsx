import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { ClaimReportPageState } from './claim_report_page_state';
import type { StepProps } from './quick_claim_editor';

/** The last step: the adjustment report. */
export function ClaimReportPage({ editor }: StepProps) {
  const state = useScreenState(ClaimReportPageState, editor);
  return <OVKForm state={state.form}>{null}</OVKForm>;
}
