import { QuickClaimStepState } from './quick_claim_editor';

export class PaymentPageState extends QuickClaimStepState {}
