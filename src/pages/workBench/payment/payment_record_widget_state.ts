import type { PaymentRecordQueryResp } from '@/model/workbench/policyTasks/payment/payment_record_resp';
import { AnswerState } from '@/provider/answer_state';
import { PaymentService } from '@/services/workbench/policyTasks/payment_service';

/** Takes the number of the proposal. */
export class PaymentRecordState extends AnswerState<PaymentRecordQueryResp, string> {
  protected override ask() {
    return PaymentService.queryPaymentRecords(this.props);
  }
}
