import { RouterUtil } from '@/controller/router/router_util';
import { useScreenState } from '@/provider/screen_state';
import type { StepProps } from './adjustment_editor';
import { AdjustmentReportPageState } from './adjustment_report_page_state';
import { AdjustmentStep } from './adjustment_step';

/** The last step: the report as it will be sent, and its submission. */
export function AdjustmentReportPage({ editor }: StepProps) {
  const state = useScreenState(AdjustmentReportPageState, editor);
  return (
    <AdjustmentStep
      state={state}
      mainText={state.canEdit ? '提交' : '返回'}
      onMain={() => RouterUtil.pop()}
    >
      {null}
    </AdjustmentStep>
  );
}
