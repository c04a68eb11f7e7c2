import { useScreenState } from '@/provider/screen_state';
import { SectionCard } from '@/widgets/controls/section_card';
import { LineCards } from '../widgets/line_cards';
import { LossRows } from '../widgets/loss_rows';
import type { StepProps } from './adjustment_editor';
import { AdjustmentFeePageState } from './adjustment_fee_page_state';
import { AdjustmentPaymentPage } from './adjustment_payment_page';
import { AdjustmentStep } from './adjustment_step';
import { PaidFee } from './paid_fee';

/** The second step: what is paid for each damaged thing, and the fees. */
export function AdjustmentFeePage({ editor }: StepProps) {
  const state = useScreenState(AdjustmentFeePageState, editor);
  return (
    <AdjustmentStep state={state} onMain={() => state.goOn(AdjustmentPaymentPage)}>
      <LossRows
        rows={state.losses}
        coverages={state.coverages}
        onRetry={state.hasFailed ? state.load : undefined}
      />
      <SectionCard title="费用信息" icon="icon_fee" />
      <LineCards
        lines={state.fees}
        draw={(fee) => <PaidFee fee={fee} />}
        canEdit={state.canEdit}
        onAdd={state.addFee}
        onDelete={state.deleteFee}
      />
    </AdjustmentStep>
  );
}
