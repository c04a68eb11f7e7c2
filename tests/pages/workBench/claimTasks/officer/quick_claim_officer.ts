import { expect, vi } from 'vitest';
import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import { PrplcheckGisDto } from '@/model/workbench/claimTasks/prplcheck_gis_dto';
import { QuickClaimsDetailPageState } from '@/pages/workBench/claimTasks/quickClaims/quick_claims_detail_page_state';
import { ClaimInfoPageState } from '@/pages/workBench/claimTasks/quickClaims/steps/claim_info_page_state';
import { ClaimReportPageState } from '@/pages/workBench/claimTasks/quickClaims/steps/claim_report_page_state';
import { PaymentPageState } from '@/pages/workBench/claimTasks/quickClaims/steps/payment_page_state';
import { SurveyPageState } from '@/pages/workBench/claimTasks/quickClaims/steps/survey_page_state';
import { AdjustmentPayerState } from '@/pages/workBench/claimTasks/widgets/adjustment_payer_state';
import { Api } from '@/services/api/api';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import type { Fields } from '../../../../../gateway/proposals';
import { lossNames, paymentNames, renamed } from '../../../../../gateway/sample_quick_claims';
import { pickAmount } from '../../../../support/random_officer';
import { newRoute, openScreen, startState } from '../../../../support/screens';
import { PaymentOfficer, reportValues, type Step } from './payment_officer';
import type { Claim } from './payment_rules';

const pages = [SurveyPageState, ClaimInfoPageState, PaymentPageState, ClaimReportPageState];
const places: Record<Step, number> = {
  survey: 0,
  households: 1,
  losses: 1,
  payments: 2,
  report: 3,
};

const surveyed = {
  prplcheckGisDtos: [
    PrplcheckGisDto.with({ latitude: '33.1', longitude: '119.2', checkaddress: '麦田' }),
  ],
  damageStartDate: '2026-05-01',
  administration3: '320832000000',
  administrationname3: '泽安县',
  damageInsured: 1,
  lossesNumber: 2.5,
  disasterArea: 3,
  affectedArea: 2.5,
  noProductionArea: 0,
  estimateLoss: 1500,
  damageName: '洪涝',
  damagedSubject: '1',
};

export class QuickClaimOfficer extends PaymentOfficer {
  protected readonly url = Api.QUICK_SAVE;
  readonly claimIn = claimIn;
  readonly saveUrls = [Api.QUICK_SAVE, Api.QUICK_WORKFLOW];
  readonly method = '0';
  readonly canChoosePayees = true;
  private wizard!: QuickClaimsDetailPageState;
  private leavePage = () => {};

  constructor(...given: ConstructorParameters<typeof PaymentOfficer>) {
    super(...given);
    this.do['estimates the loss anew'] = async (pick) => {
      if (!(await this.goTo('survey'))) return;
      this.record.prplQuickCheckDto!.estimateLoss = pickAmount(pick, 2000);
    };
  }

  private get editor() {
    return this.wizard.editor!;
  }

  get record() {
    return this.editor.quickClaim;
  }

  get households() {
    return this.record.prplQuickHouseHoldDtos!;
  }

  get losses() {
    return this.record.prplQuickLossDtos ?? [];
  }

  get payments() {
    return this.record.prplQuickClaimPaymentDtos ?? [];
  }

  get persons() {
    // They may still be on their way.
    return this.editor.persons ?? [];
  }

  async load(): Promise<void> {
    const map = await openTask(this.registno);
    const route = await openScreen(() => null, { map, beneath: '/quick_claims/' });
    this.wizard = startState(new QuickClaimsDetailPageState(route, undefined));
    await vi.waitFor(() => expect(this.wizard.editor).toBeTruthy());
    const survey = this.record.prplQuickCheckDto!;
    if (!survey.damagedSubject) Object.assign(survey, surveyed);
    await this.show(0);
  }

  private async show(step: number): Promise<void> {
    this.leavePage();
    this.wizard.goTo(step);
    const page = new pages[step]!(newRoute(), this.editor);
    this.leavePage = page.attach();
    if (page instanceof ClaimInfoPageState) await page.queryHousehold();
  }

  async goTo(step: Step): Promise<boolean> {
    while (this.wizard.step > places[step]) await this.show(this.wizard.step - 1);
    while (this.wizard.step < places[step]) {
      const { step: before } = this.wizard;
      await this.next();
      if (this.wizard.step === before) return false;
      await this.show(this.wizard.step);
    }
    if (step === 'losses') await this.formLosses();
    return true;
  }

  private async next(): Promise<void> {
    const { step } = this.editor;
    if (step instanceof ClaimInfoPageState) await this.formLosses();
    if (step instanceof PaymentPageState) this.completePayments();
    if (step instanceof ClaimReportPageState) Object.assign(step.values, reportValues);
    await this.wizard.next();
  }

  private async formLosses(): Promise<void> {
    this.completeHouseholds();
    this.record.prplQuickClaimDto!.growthphase ||= '成熟';
    await (this.editor.step as ClaimInfoPageState).formLosses();
    this.completeLosses();
  }

  addHousehold(): void {
    (this.editor.step as ClaimInfoPageState).addHousehold(this.households.length - 1);
  }

  deleteHousehold(place: number): void {
    (this.editor.step as ClaimInfoPageState).deleteHousehold(place);
  }

  addPayment(): void {
    (this.editor.step as PaymentPageState).addPayment(true, this.payments.length - 1);
  }

  deletePayment(place: number): void {
    (this.editor.step as PaymentPageState).addPayment(false, place);
  }

  saveDraft() {
    return this.wizard.saveDraft();
  }

  end(): void {
    this.wizard.dispose();
  }

  updatePayments(): void {
    (this.editor.step as PaymentPageState).update();
  }

  payer() {
    return new AdjustmentPayerState(newRoute(), {
      canEdit: true,
      paymentEntryMethod: PaymentMethod.byHand,
      onAdd: () => {},
      onPayment: () => {},
      saveAdjustmentReq: (this.editor.step as PaymentPageState).adjustment,
    });
  }

  async submit(): Promise<void> {
    if (await this.goTo('report')) await this.next();
  }

  stored(): Claim {
    return claimIn(this.claim.quick!.record ?? {});
  }

  correctStored(account: Fields): void {
    const [payment] = this.claim.quick!.record?.prplQuickClaimPaymentDtos ?? [];
    if (!payment) return;
    const corrected = { ...renamed(payment, swap(paymentNames)), ...account };
    Object.assign(payment, renamed(corrected, paymentNames));
  }
}

/** What the list gives its editor. */
export async function openTask(businessno: string): Promise<Fields> {
  const query = { pageNum: 1, pageSize: 10, businessno };
  const lists = await Promise.all(
    ['1', '2'].map((nodestatus) => QuickClaimService.queryQuickClaimList({ ...query, nodestatus })),
  );
  const [task] = lists.flatMap((list) => list!.content!);
  return { ...task!.toJson(), canEdit: true };
}

const swap = (names: Record<string, string>) =>
  Object.fromEntries(Object.entries(names).map(([name, quick]) => [quick, name]));

const claimIn = (record: Fields): Claim => ({
  isSubmitted: record.submitType === '1',
  method: '0',
  households: record.prplQuickHouseHoldDtos ?? [],
  losses: (record.prplQuickLossDtos ?? []).map((row: Fields) => renamed(row, swap(lossNames))),
  payments: (record.prplQuickClaimPaymentDtos ?? []).map((row: Fields) =>
    renamed(row, swap(paymentNames)),
  ),
  compensation: record.prplQuickPaymentSummaryDto?.thisTimeAmount ?? null,
  calculation: record.prplltextProcess ?? '',
  record,
});
