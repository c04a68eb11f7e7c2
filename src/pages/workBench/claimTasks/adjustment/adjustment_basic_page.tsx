import { useScreenState } from '@/provider/screen_state';
import { AdjustmentLossWidget } from '../widgets/adjustment_loss_widget';
import { AdjustmentBaseinfo } from './adjustment_baseinfo';
import { AdjustmentBasicPageState } from './adjustment_basic_page_state';
import type { StepProps } from './adjustment_editor';
import { AdjustmentFeePage } from './adjustment_fee_page';
import { AdjustmentStep } from './adjustment_step';
import { AffectedHouseholds } from './affected_households';

/** The first step: the facts of the case, and whom the loss has hit. */
export function AdjustmentBasicPage({ editor }: StepProps) {
  const state = useScreenState(AdjustmentBasicPageState, editor);
  return (
    <AdjustmentStep state={state} onMain={() => state.goOn(AdjustmentFeePage)}>
      <AdjustmentBaseinfo state={state} />
      <AdjustmentLossWidget facts={editor.facts} />
      <AffectedHouseholds editor={editor} />
    </AdjustmentStep>
  );
}
