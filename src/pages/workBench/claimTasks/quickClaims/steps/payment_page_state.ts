import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { SaveSumPaidReqDto } from '@/model/workbench/claimTasks/adjustment/save_sum_paid_req_dto';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { fillName } from '@/services/common/fill_name';
import { assign } from '@/utils/assign';
import { showLack } from '@/widgets/controls/show_lack';
import { duesOf, personOf } from '../../money/dues';
import { lacksOf } from '../../money/may_submit_payments';
import { payeeIn } from '../../money/payments';
import { askToDelete } from '../../widgets/claim_lines';
import { QuickClaimStepState } from './quick_claim_editor';
import { newPayment, updateClaim } from './update_claim';

export class PaymentPageState extends QuickClaimStepState {
  readonly totals = SaveSumPaidReqDto.with({ sumdutypaid: this.compensation });

  override initState(): void {
    this.quickClaim.prplQuickClaimPaymentDtos ??= [];
    updateClaim(this.props);
    this.namePayments();
  }

  private get compensation(): number | null {
    return this.quickClaim.prplQuickPaymentSummaryDto?.thisTimeAmount ?? null;
  }

  private get payments(): PrplclaimpaymentDto[] {
    return this.quickClaim.prplQuickClaimPaymentDtos ?? [];
  }

  /** The payments, as the form of an adjustment takes them. */
  get adjustment(): SaveAdjustmentReqDto {
    return SaveAdjustmentReqDto.with({ summaryPaymentDtoList: this.payments });
  }

  update = (): void => {
    updateClaim(this.props);
    this.setState();
  };

  private async namePayments(): Promise<void> {
    const { paytype, payeenature } = DataDictionaryType;
    const names = this.payments.flatMap((payment) => [
      fillName(payment, 'payway', 'paywayname', paytype),
      fillName(payment, 'payeenature', 'payeenaturename', payeenature),
    ]);
    await Promise.all(names);
    this.setState();
  }

  /** Adds a payment after that position, or deletes the one there. */
  addPayment = (isAdd: boolean, position: number): void =>
    isAdd ? this.add(position) : askToDelete(this.payments, position, this.update);

  /** It goes to the first who isn't paid yet, until the user says otherwise. */
  private add(position: number): void {
    const payment = newPayment(this.task, this.payments);
    const paid = this.payments.map(personOf);
    const due = duesOf(this.quickClaim).find((other) => !paid.includes(personOf(other)));
    if (due) assign(payment, payeeIn(due));
    this.payments.splice(position + 1, 0, payment);
    this.update();
    this.namePayments();
  }

  override check(): boolean {
    updateClaim(this.props);
    const lack =
      this.payments.length === 0
        ? '请添加支付对象信息'
        : this.payments.flatMap((payment) => lacksOf(payment, true))[0];
    if (lack) showLack(lack);
    return !lack;
  }
}
