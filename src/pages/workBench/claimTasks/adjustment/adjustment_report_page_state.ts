import { AdjustmentStepState } from './adjustment_editor';

export class AdjustmentReportPageState extends AdjustmentStepState {}
