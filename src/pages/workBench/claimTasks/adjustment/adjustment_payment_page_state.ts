import { AdjustmentStepState } from './adjustment_editor';

export class AdjustmentPaymentPageState extends AdjustmentStepState {}
