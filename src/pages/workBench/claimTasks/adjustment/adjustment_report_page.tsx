import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { SectionCard } from '@/widgets/controls/section_card';
import { CalculationCard } from '../widgets/calculation_card';
import type { StepProps } from './adjustment_editor';
import css from './adjustment_report_page.module.css';
import { AdjustmentReportPageState } from './adjustment_report_page_state';
import { AdjustmentStep } from './adjustment_step';

/** The last step: the report as it will be sent, and its submission. */
export function AdjustmentReportPage({ editor }: StepProps) {
  const state = useScreenState(AdjustmentReportPageState, editor);
  const { adjustment, canEdit } = state;
  return (
    <AdjustmentStep state={state} mainText={canEdit ? '提交' : '返回'} onMain={state.finish}>
      <SectionCard title="理算报告" icon="icon_report">
        <p className={classNames(css.report, WYXStyles.s14_cFF333333)}>
          {adjustment.prplltextContexts}
        </p>
      </SectionCard>
      <CalculationCard claim={adjustment} canEdit={canEdit} />
    </AdjustmentStep>
  );
}
