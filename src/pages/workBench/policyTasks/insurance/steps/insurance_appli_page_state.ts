import { StepState } from './proposal_editor';

export class InsuranceAppliPageState extends StepState {}
