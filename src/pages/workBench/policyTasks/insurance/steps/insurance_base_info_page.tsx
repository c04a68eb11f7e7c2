import { useScreenState } from '@/provider/screen_state';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { InsuranceBaseInfoPageState } from './insurance_base_info_page_state';
import type { StepProps } from './proposal_editor';

/** The households of a proposal, its area, period and other base data. */
export function InsuranceBaseInfoPage({ editor }: StepProps) {
  const state = useScreenState(InsuranceBaseInfoPageState, editor);
  return <OVKForm state={state.form}>{null}</OVKForm>;
}
