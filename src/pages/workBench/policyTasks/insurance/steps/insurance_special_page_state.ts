import { StepState } from './proposal_editor';

export class InsuranceSpecialPageState extends StepState {}
