import { useScreenState } from '@/provider/screen_state';
import { AdjustmentPayer } from '../widgets/adjustment_payer';
import { AdjustmentPaymentWidget } from '../widgets/adjustment_payment_widget';
import type { StepProps } from './adjustment_editor';
import { AdjustmentPaymentPageState } from './adjustment_payment_page_state';
import { AdjustmentReportPage } from './adjustment_report_page';
import { AdjustmentReportingPage } from './adjustment_reporting_page';
import { AdjustmentStep } from './adjustment_step';

/** The third step: who receives the compensation. */
export function AdjustmentPaymentPage({ editor }: StepProps) {
  const state = useScreenState(AdjustmentPaymentPageState, editor);
  const { adjustment, canEdit } = state;
  // There is nothing to fill in for those who only look.
  const next = canEdit ? AdjustmentReportingPage : AdjustmentReportPage;
  return (
    <AdjustmentStep state={state} onMain={() => state.goOn(next)}>
      <AdjustmentPaymentWidget saveSumPaidReqDto={adjustment.saveSumPaidReqDto!} />
      <AdjustmentPayer
        canEdit={canEdit}
        paymentEntryMethod={state.method}
        onAdd={state.addPayment}
        onPayment={state.update}
        onSelect={state.selectPaymentType}
        saveAdjustmentReq={adjustment}
      />
    </AdjustmentStep>
  );
}
