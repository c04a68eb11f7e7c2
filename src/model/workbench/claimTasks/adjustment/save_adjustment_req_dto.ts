import { integer, JsonRecord, listOf, number, recordOf, strict, text } from '../../../json_record';
import { PrplvirturlitemDto } from '../prplvirturlitem_dto';
import { SaveAdjustBasicReqDto } from './adjustment_basic';
import { SaveAdjustReportExtDto } from './adjustment_report';
import { PaidFeeDto } from './paid_fee_dto';
import { PaymentMethod } from './payment_method';
import { PrplclaimpaymentDto } from './prplclaimpayment_dto';
import { compensationOf, PrpllossDto } from './prplloss_dto';
import { SaveSumPaidReqDto } from './save_sum_paid_req_dto';

export class PrpladvancepaymentDto extends JsonRecord({
  compensateno: text,
  currency: text,
  policyno: text,
  paytype: text,
  riskcode: text,
  coinsrate: strict(number),
  paytypename: text,
  validstatus: text,
  remark: text,
  claimno: text,
  serialno: strict(integer),
  coinscode: text,
  coinsname: text,
  chargecodename: text,
  chargecode: text,
  advancepayment: strict(number),
}) {}

export class SaveAdvancePaymentReqDto extends JsonRecord({
  prpladvancepaymentDtoList: listOf(() => PrpladvancepaymentDto),
}) {}

/** Those of other methods than by hand; the ones in use are sent in the place of the latter. */
const payments = strict(listOf(() => PrplclaimpaymentDto)).readOnly();

function listBy(method: string | null) {
  switch (method) {
    case PaymentMethod.byHousehold:
      return 'householdPaymentDtoList';
    case PaymentMethod.byPayee:
      return 'mergedPaymentDtoList';
    case PaymentMethod.otherwise:
      return 'otherPaymentDtoList';
    default:
      return 'summaryPaymentDtoList';
  }
}

/** A loss adjustment in progress: all its steps work on one of these, and every save sends it whole. */
export class SaveAdjustmentReqDto extends JsonRecord({
  flowid: text,
  /** The payments entered by hand; read from whichever were sent. */
  summaryPaymentDtoList: listOf(() => PrplclaimpaymentDto).as('prplclaimpaymentDtoList'),
  saveAdjustBasicReqDto: recordOf(() => SaveAdjustBasicReqDto),
  saveAdvancePaymentReqDto: recordOf(() => SaveAdvancePaymentReqDto),
  /** "2" for a temporary save, "4" for a submission. */
  operateType: text,
  nodetype: text,
  logno: strict(integer),
  /** The same as `paymententrymethod`. */
  paymentchoosetype: text,
  prplvirturlitemDtos: listOf(() => PrplvirturlitemDto),
  prpllossDtoList: listOf(() => PrpllossDto),
  paidFeeDtoList: listOf(() => PaidFeeDto),
  /** How the compensation was calculated, in words. */
  prplctextContexts: text,
  saveAdjustReportExtDto: recordOf(() => SaveAdjustReportExtDto),
  mergeflag: text,
  /** A `PaymentMethod`. */
  paymententrymethod: text,
  /** The report. */
  prplltextContexts: text,
  saveSumPaidReqDto: recordOf(() => SaveSumPaidReqDto),
  /** One for each household. */
  householdPaymentDtoList: payments,
  /** One for each payee. */
  mergedPaymentDtoList: payments,
  /** As the gateway had them. */
  otherPaymentDtoList: payments,
  /** What was entered by hand when another method was chosen, for which the gateway drops it. */
  enteredPaymentDtoList: payments,
}) {
  claimno: string | null = null;
  /** What the form of the report made of it last. */
  reportOfForm: string | null = null;
  /** Why a public notice was due that may have begun: its answer got lost. */
  unansweredNotice = '';

  get calculation(): string | null {
    return this.prplctextContexts;
  }

  set calculation(text: string | null) {
    this.prplctextContexts = text;
  }

  get households(): PrplvirturlitemDto[] | null {
    return this.prplvirturlitemDtos;
  }

  get losses(): PrpllossDto[] | null {
    return this.prpllossDtoList;
  }

  /** What is paid; null until it was worked out. */
  get compensation(): number | null {
    return compensationOf(this.prpllossDtoList);
  }

  paymentsBy(method: string | null): PrplclaimpaymentDto[] | null {
    return this[listBy(method)];
  }

  /** Those of the method in use, the only ones that are sent. */
  get payments(): PrplclaimpaymentDto[] | null {
    return this.paymentsBy(this.paymententrymethod);
  }

  set payments(payments: PrplclaimpaymentDto[] | null) {
    this[listBy(this.paymententrymethod)] = payments;
  }

  /** Sums up the rows and fees as they stand. */
  updateTotals(): void {
    this.saveSumPaidReqDto ??= SaveSumPaidReqDto.zero();
    this.saveSumPaidReqDto.sumUp(this.prpllossDtoList ?? [], this.paidFeeDtoList ?? []);
  }

  /** Marks payments and households as made from a list, which their method tells. */
  resetHouseholdExcelFlag(): void {
    const { byHand, byHousehold, byPayee } = PaymentMethod;
    const method = this.paymententrymethod;
    for (const payment of this.payments ?? []) {
      if (method === byHand) payment.excelflag = null;
      if (method === byHousehold || method === byPayee) payment.excelflag = '1';
    }
    for (const household of this.prplvirturlitemDtos ?? []) {
      household.excelflag = method === byHand ? null : '1';
    }
  }

  override toJson(): Record<string, unknown> {
    const payments = this.summaryPaymentDtoList && this.payments;
    return {
      ...super.toJson(),
      prplclaimpaymentDtoList: payments?.map((payment) => payment.toJson()) ?? null,
    };
  }
}
