import { QuickClaimStepState } from './quick_claim_editor';

export class ClaimInfoPageState extends QuickClaimStepState {}
