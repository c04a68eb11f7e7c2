import { useScreenState } from '@/provider/screen_state';
import type { StepProps } from './adjustment_editor';
import { AdjustmentReportPage } from './adjustment_report_page';
import { AdjustmentReportingPageState } from './adjustment_reporting_page_state';
import { AdjustmentStep } from './adjustment_step';

/** The fourth step: the gaps of the report are filled in. */
export function AdjustmentReportingPage({ editor }: StepProps) {
  const state = useScreenState(AdjustmentReportingPageState, editor);
  return (
    <AdjustmentStep state={state} onMain={() => state.goOn(AdjustmentReportPage)}>
      {null}
    </AdjustmentStep>
  );
}
