import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { lackIn } from '../money/may_submit_payments';
import { askToDelete } from '../widgets/claim_lines';
import { AdjustmentStepState } from './adjustment_editor';
import { newPayment, updatePayments } from './update_payments';

const { byHand, otherwise } = PaymentMethod;

export class AdjustmentPaymentPageState extends AdjustmentStepState {
  /** How the payments are entered. */
  method = methodOf(this.adjustment);

  override initState(): void {
    this.store(this.method);
    if (this.mayUse(this.method)) this.update();
  }

  private get payments(): PrplclaimpaymentDto[] {
    return this.adjustment.summaryPaymentDtoList!;
  }

  selectPaymentType = (method: PaymentMethod): void => {
    const { adjustment } = this;
    if (!this.mayUse(method) || method === this.method) return;
    const { payments } = this;
    if (this.method === byHand) adjustment.enteredPaymentDtoList = payments;
    if (method === byHand && payments.length === 0) {
      adjustment.summaryPaymentDtoList = adjustment.enteredPaymentDtoList ?? [];
    }
    this.method = method;
    this.store(method);
    this.update();
  };

  private mayUse(method: PaymentMethod): boolean {
    const isPossible = method === byHand || this.adjustment.prplvirturlitemDtos!.length > 0;
    if (!isPossible) Alert('请先新增出险分户信息');
    return isPossible;
  }

  private store(method: PaymentMethod): void {
    assign(this.adjustment, { paymententrymethod: method, paymentchoosetype: method });
  }

  update = (): void => {
    if (this.canEdit) updatePayments(this.adjustment);
    this.setState();
  };

  /** Adds a payment after that position, or deletes the one there. */
  addPayment = (isAdd: boolean, position: number): void =>
    isAdd ? this.add(position) : askToDelete(this.payments, position, this.update);

  private add(position: number): void {
    this.payments.splice(position + 1, 0, newPayment(this.adjustment, this.payments));
    this.update();
  }

  override check(isDraft = false): boolean {
    this.update();
    const isChosen = !this.canEdit || this.method !== otherwise;
    if (!isChosen) Alert('请选择支付方式');
    // What was forgotten keeps nobody from going on.
    const lack = isChosen && this.canEdit && !isDraft && lackIn(this.adjustment);
    if (lack) Alert(lack);
    return isChosen;
  }
}

/** One that isn't known counts as entered by hand. */
function methodOf({ paymententrymethod }: SaveAdjustmentReqDto): PaymentMethod {
  return Object.values(PaymentMethod).find((method) => method === paymententrymethod) ?? byHand;
}
