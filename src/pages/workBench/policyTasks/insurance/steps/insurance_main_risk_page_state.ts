import { StepState } from './proposal_editor';

export class InsuranceMainRiskPageState extends StepState {}
