import type { ReactNode } from 'react';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { AdjusstmentBottomButtons } from './adjusstment_bottom_buttons';
import type { AdjustmentStepState } from './adjustment_editor';
import css from './adjustment_step.module.css';

interface Props {
  state: AdjustmentStepState;
  /** What the green button says and does. */
  mainText?: string;
  onMain: () => void;
  children: ReactNode;
}

/** The frame of all steps: what is drawn in it scrolls between the title and the buttons. */
export const AdjustmentStep = ({ state, mainText = '下一步', onMain, children }: Props) => (
  <div className="page">
    <WYXAppBarWidget title="理算" backgroundImage={false} />
    <main className={css.body}>
      <OVKForm state={state.form}>{children}</OVKForm>
    </main>
    <AdjusstmentBottomButtons state={state} mainText={mainText} onMain={onMain} />
  </div>
);
