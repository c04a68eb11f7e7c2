import { StepState } from './proposal_editor';

export class InsuranceBaseInfoPageState extends StepState {}
