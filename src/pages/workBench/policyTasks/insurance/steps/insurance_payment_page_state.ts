import { StepState } from './proposal_editor';

export class InsurancePaymentPageState extends StepState {}
