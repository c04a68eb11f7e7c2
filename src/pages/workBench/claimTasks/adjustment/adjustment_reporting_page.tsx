import { useScreenState } from '@/provider/screen_state';
import { SectionCard } from '@/widgets/controls/section_card';
import { ReportForm } from '../widgets/report_form';
import type { StepProps } from './adjustment_editor';
import { AdjustmentReportPage } from './adjustment_report_page';
import { AdjustmentReportingPageState } from './adjustment_reporting_page_state';
import { AdjustmentStep } from './adjustment_step';

/** The fourth step: the gaps of the report are filled in. */
export function AdjustmentReportingPage({ editor }: StepProps) {
  const state = useScreenState(AdjustmentReportingPageState, editor);
  return (
    <AdjustmentStep state={state} onMain={() => state.goOn(AdjustmentReportPage)}>
      <SectionCard title="理算报告" icon="icon_report">
        <ReportForm
          facts={state.facts}
          values={state.values}
          riskcode={state.facts.riskcode}
          kind={state.facts.isOfAnimals ? 'animals' : 'plants'}
          canEdit
          onQuantity={state.setQuantity}
          onDamageDate={state.pickDamageDate}
        />
      </SectionCard>
    </AdjustmentStep>
  );
}
