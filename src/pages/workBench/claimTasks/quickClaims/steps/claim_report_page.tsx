import { useScreenState } from '@/provider/screen_state';
import { SectionCard } from '@/widgets/controls/section_card';
import { CalculationCard } from '../../widgets/calculation_card';
import { ReportForm } from '../../widgets/report_form';
import { ClaimReportPageState } from './claim_report_page_state';
import type { StepProps } from './quick_claim_editor';

/** The last step: the adjustment report. */
export function ClaimReportPage({ editor }: StepProps) {
  const state = useScreenState(ClaimReportPageState, editor);
  const { canEdit, facts, kind, values } = state;
  return (
    <>
      <SectionCard title="理算报告" icon="icon_report">
        <ReportForm
          facts={facts}
          values={values}
          riskcode={editor.task.riskcode}
          kind={kind}
          canEdit={canEdit}
        />
      </SectionCard>
      <CalculationCard claim={editor.quickClaim} canEdit={canEdit} />
    </>
  );
}
