import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { SaveSumPaidReqDto } from '@/model/workbench/claimTasks/adjustment/save_sum_paid_req_dto';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { fillName } from '@/services/common/fill_name';
import { showLack } from '@/widgets/controls/show_lack';
import { askToDelete, freeNumber } from '../../widgets/claim_lines';
import { QuickClaimStepState } from './quick_claim_editor';
import { updateClaim } from './update_claim';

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
    isAdd ? this.add(position) : askToDelete(this.payments, position, () => this.setState());

  /** The whole compensation goes to the first household, until the user says otherwise. */
  private add(position: number): void {
    const payment = PrplclaimpaymentDto.with({
      paytype: 'c',
      serialno: String(freeNumber(this.payments, 0)),
      currency: '',
      registno: this.task.registno,
      payway: '4',
      paywayname: '网银/转账',
      payeenature: '1',
    });
    this.payments.splice(position + 1, 0, payment);
    updateClaim(this.props);
    this.setState();
    this.namePayments();
  }

  override check(): boolean {
    const lack =
      this.payments.length === 0
        ? '请添加支付对象信息'
        : this.payments.map(lackOfPayment).find(Boolean);
    if (lack) showLack(lack);
    return !lack;
  }
}

/** What a payment lacks, for the user to read. */
function lackOfPayment(payment: PrplclaimpaymentDto): string | undefined {
  const needed: [value: unknown, message: string][] = [
    [payment.payfeename, '请输入收款人户名'],
    [payment.payeenature, '请选择收款人性质'],
    [payment.payobjectcode, '请选择支付对象类型'],
    [payment.identifynumber, '请输入收款人证件号码'],
    [payment.province, '请选择省份'],
    [payment.city, '请选择城市'],
    [payment.payfeebanktypecode, '请选择银行类别'],
    [payment.unitname, '请输入开户行全称'],
    [payment.accountcode, '请输入收款人账号'],
    [(payment.payreffee ?? 0) > 0, '请输入付款金额'],
  ];
  return needed.find(([value]) => !value)?.[1];
}
