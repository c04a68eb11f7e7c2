import type { PaymentRecordQueryResp } from '@/model/workbench/policyTasks/payment/payment_record_resp';
import { ScreenState } from '@/provider/screen_state';
import { PaymentService } from '@/services/workbench/policyTasks/payment_service';

/** Takes the number of the proposal. */
export class PaymentRecordState extends ScreenState<string> {
  /** Null until there is an answer. */
  record: PaymentRecordQueryResp | null = null;
  hasFailed = false;

  override initState(): void {
    this.load();
  }

  load = async (): Promise<void> => {
    this.hasFailed = false;
    this.setState();
    try {
      this.record = await PaymentService.queryPaymentRecords(this.props);
    } finally {
      this.hasFailed = !this.record;
      this.setState();
    }
  };
}
