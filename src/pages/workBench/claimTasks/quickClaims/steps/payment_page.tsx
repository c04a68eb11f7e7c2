import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import { useScreenState } from '@/provider/screen_state';
import { AdjustmentPayer } from '../../widgets/adjustment_payer';
import { AdjustmentPaymentWidget } from '../../widgets/adjustment_payment_widget';
import { PaymentPageState } from './payment_page_state';
import type { StepProps } from './quick_claim_editor';

/** The third step: who receives the compensation. */
export function PaymentPage({ editor }: StepProps) {
  const state = useScreenState(PaymentPageState, editor);
  return (
    <>
      <AdjustmentPaymentWidget saveSumPaidReqDto={state.totals} />
      <AdjustmentPayer
        canEdit={state.canEdit}
        paymentEntryMethod={PaymentMethod.byHand}
        onAdd={state.addPayment}
        onPayment={state.update}
        saveAdjustmentReq={state.adjustment}
      />
    </>
  );
}
