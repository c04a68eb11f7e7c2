import { AdjustmentStepState } from './adjustment_editor';

export class AdjustmentFeePageState extends AdjustmentStepState {}
