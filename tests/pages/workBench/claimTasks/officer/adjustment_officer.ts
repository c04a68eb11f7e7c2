import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import { AdjustmentBasicPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_basic_page_state';
import type { AdjustmentDetailPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_detail_page_state';
import { AdjustmentFeePageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_fee_page_state';
import { AdjustmentPaymentPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_payment_page_state';
import { AdjustmentReportPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_report_page_state';
import { AdjustmentReportingPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_reporting_page_state';
import { AffectedHouseholdsState } from '@/pages/workBench/claimTasks/adjustment/affected_households_state';
import { updateAdjustment } from '@/pages/workBench/claimTasks/adjustment/update_adjustment';
import { AdjustmentPayerState } from '@/pages/workBench/claimTasks/widgets/adjustment_payer_state';
import { Api } from '@/services/api/api';
import type { Fields } from '../../../../../gateway/proposals';
import { partOf } from '../../../../support/difference';
import { pickAmount } from '../../../../support/random_officer';
import { newRoute } from '../../../../support/screens';
import { typeKey } from '../../../../support/taps';
import { openCase, openStep } from '../adjustment/case';
import { linesIn, sources, totalOf } from './claim_lines';
import { PaymentOfficer, reportValues, type Step } from './payment_officer';
import type { Claim } from './payment_rules';

const places: Record<Step, number> = {
  survey: 0,
  households: 0,
  losses: 1,
  payments: 2,
  report: 3,
};
const { byHand, byHousehold, byPayee } = PaymentMethod;

export class AdjustmentOfficer extends PaymentOfficer {
  protected readonly url = Api.SAVEAJUSTMENT;
  readonly claimIn = claimIn;
  readonly saveUrls = [Api.SAVEPAYMENT, Api.SAVEAJUSTMENT];
  private state!: AdjustmentDetailPageState;
  private step = 0;

  constructor(...given: ConstructorParameters<typeof PaymentOfficer>) {
    super(...given);
    this.do['chooses another method'] = async (pick) => {
      if (!(await this.goTo('payments'))) return;
      this.paymentPage().selectPaymentType(pick([byHand, byHousehold, byPayee]));
    };
    this.do['types an amount for a plot'] = async (pick) => {
      if (!(await this.goTo('payments'))) return;
      typeKey();
      this.paymentPage().selectPaymentType(byHousehold);
      this.typeAmount(pick(this.payments), pickAmount(pick, 3000));
    };
    this.do['writes a remark'] = async (pick) => {
      if (!(await this.goTo('payments'))) return;
      typeKey();
      const payment = pick(this.payments);
      if (payment) payment.remark = `第${pickAmount(pick, 9)}户`;
    };
    this.do['adds a fee'] = async (pick) => {
      if (!(await this.goTo('losses'))) return;
      typeKey();
      openStep(AdjustmentFeePageState, this.editor).addFee(-1);
      const amount = pickAmount(pick, 500);
      this.record.paidFeeDtoList![0]!.chargeamount = amount;
      this.form.fees = [amount, ...this.form.fees];
    };
    this.do['types a total'] = async (pick) => {
      if (!(await this.goTo('households'))) return;
      typeKey();
      const total = pick(['damageinsured', ...Object.keys(sources)]);
      const value = pickAmount(pick, 99);
      (this.editor.facts as Fields)[total] = value;
      this.form.totals = { ...this.form.totals, [total]: value };
    };
    this.do['corrects the insured quantity'] = async (pick) => {
      if (!(await this.goTo('report'))) return;
      typeKey();
      this.form.quantity = pickAmount(pick, 99);
      openStep(AdjustmentReportingPageState, this.editor).setQuantity(`${this.form.quantity}`);
    };
  }

  private get form() {
    return this.entered.form;
  }

  /** Totals that agree with the households follow them. */
  protected override recallForm({ record, households }: Claim): void {
    const { saveAdjustBasicReqDto: basic = this.claim.record, paidFeeDtoList: fees = [] } = record;
    const own = ['damageinsured', ...Object.keys(sources)].filter(
      (total) => (basic?.[total] ?? null) !== null && basic[total] !== totalOf(total, households),
    );
    this.form.totals = partOf(basic ?? {}, own);
    this.form.fees = fees.map(({ chargeamount }: Fields) => chargeamount);
  }

  protected override faultInForm(claim: Claim): string | undefined {
    const { record, households } = claim;
    const { saveAdjustBasicReqDto: basic, paidFeeDtoList: fees } = record;
    const { fees: expected, totals, quantity } = this.form;
    if (linesIn(households) !== this.linesLeft) return 'the households have changed';
    if (`${fees.map(({ chargeamount }: Fields) => chargeamount)}` !== `${expected}`) {
      return 'there are other fees';
    }
    const other = ['damageinsured', ...Object.keys(sources)].find(
      (total) => (basic[total] ?? 0) !== (totals[total] ?? totalOf(total, households)),
    );
    if (other) return `the total ${other} is ${basic[other]}`;
    const report = record.prplltextContexts;
    const isOutdated = report && quantity && !report.includes(`保险数量${quantity}`);
    if (isOutdated) return 'the report tells another quantity';
    return undefined;
  }

  private get editor() {
    return this.state.editor!;
  }

  get record() {
    return this.editor.adjustment;
  }

  get households() {
    return this.record.prplvirturlitemDtos!;
  }

  get losses() {
    return this.record.prpllossDtoList ?? [];
  }

  get payments() {
    return this.record.payments ?? [];
  }

  get persons() {
    return this.editor.persons;
  }

  get method() {
    return this.record.paymententrymethod as PaymentMethod;
  }

  get canChoosePayees() {
    return this.method === byHand;
  }

  async load(): Promise<void> {
    this.state = await openCase(this.registno);
    this.step = 0;
  }

  async goTo(step: Step): Promise<boolean> {
    this.step = Math.min(this.step, places[step]);
    while (this.step < places[step]) {
      if (!(await this.complete())) return false;
      updateAdjustment(this.editor);
      this.step++;
    }
    if (step === 'losses') await this.formLosses();
    if (step === 'payments') this.paymentPage();
    return true;
  }

  /** Fills in what the step still lacks; tells whether it leads on. */
  private async complete(): Promise<boolean> {
    const { editor } = this;
    switch (this.step) {
      case 0:
        this.completeHouseholds();
        return openStep(AdjustmentBasicPageState, editor).check();
      case 1:
        return this.formLosses();
      case 2: {
        const page = this.paymentPage();
        this.completePayments();
        return page.check();
      }
      default:
        Object.assign(this.record.saveAdjustReportExtDto!, reportValues);
        return openStep(AdjustmentReportingPageState, editor).check();
    }
  }

  private async formLosses(): Promise<boolean> {
    const page = openStep(AdjustmentFeePageState, this.editor);
    await page.load();
    this.completeLosses();
    return page.check();
  }

  private paymentPage() {
    return openStep(AdjustmentPaymentPageState, this.editor);
  }

  private householdList() {
    return openStep(AffectedHouseholdsState, this.editor);
  }

  addHousehold(): void {
    this.householdList().add(this.households.length - 1);
  }

  deleteHousehold(place: number): void {
    this.householdList().delete(place);
  }

  addPayment(): void {
    this.paymentPage().addPayment(true, this.payments.length - 1);
  }

  deletePayment(place: number): void {
    this.paymentPage().addPayment(false, place);
  }

  saveDraft() {
    return openStep(AdjustmentBasicPageState, this.editor).saveDraft();
  }

  end(): void {
    this.state.dispose();
  }

  updatePayments(): void {
    this.paymentPage().update();
  }

  payer() {
    return new AdjustmentPayerState(newRoute(), {
      canEdit: true,
      paymentEntryMethod: this.method,
      onAdd: () => {},
      onPayment: () => {},
      saveAdjustmentReq: this.record,
    });
  }

  async submit(): Promise<void> {
    if (!(await this.goTo('report')) || !(await this.complete())) return;
    updateAdjustment(this.editor);
    await openStep(AdjustmentReportPageState, this.editor).finish();
  }

  stored(): Claim {
    const { adjustment, households } = this.claim;
    return claimIn({ prplvirturlitemDtos: households, ...adjustment });
  }

  correctStored(account: Fields): void {
    const [payment] = this.claim.adjustment?.prplclaimpaymentDtoList ?? [];
    if (payment) Object.assign(payment, account);
  }
}

const claimIn = (record: Fields): Claim => ({
  isSubmitted: record.operateType === '4',
  method: record.paymententrymethod ?? byHand,
  households: record.prplvirturlitemDtos ?? [],
  losses: record.prpllossDtoList ?? [],
  payments: record.prplclaimpaymentDtoList ?? [],
  compensation: record.saveSumPaidReqDto?.sumdutypaid ?? null,
  calculation: record.prplctextContexts ?? '',
  record,
});
