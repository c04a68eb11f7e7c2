import { QuickClaimStepState } from './quick_claim_editor';

export class ClaimReportPageState extends QuickClaimStepState {}
