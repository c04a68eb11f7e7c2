import { QuickClaimStepState } from './quick_claim_editor';

export class SurveyPageState extends QuickClaimStepState {}
