import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { ClaimInfoPageState } from './claim_info_page_state';
import type { StepProps } from './quick_claim_editor';

/** The second step: whom the loss has hit, and what is paid for it. */
export function ClaimInfoPage({ editor }: StepProps) {
  const state = useScreenState(ClaimInfoPageState, editor);
  return <OVKForm state={state.form}>{null}</OVKForm>;
}
