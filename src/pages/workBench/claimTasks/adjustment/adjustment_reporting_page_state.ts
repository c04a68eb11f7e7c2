import { AdjustmentStepState } from './adjustment_editor';

export class AdjustmentReportingPageState extends AdjustmentStepState {}
