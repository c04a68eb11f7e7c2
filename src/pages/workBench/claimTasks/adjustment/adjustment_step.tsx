import type { ReactNode } from 'react';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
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
    <BottomBar>
      {state.canEdit && <PrimaryButton outlined text="暂存" onPressed={state.saveDraft} />}
      <PrimaryButton text={mainText} onPressed={onMain} />
    </BottomBar>
  </div>
);
