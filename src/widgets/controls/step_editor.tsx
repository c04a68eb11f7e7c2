import { type ReactNode, useLayoutEffect } from 'react';
import { dropSecondTap } from '@/platform/second_tap';
import { BottomBar } from './bottom_bar';
import css from './step_editor.module.css';
import { WYXStepWidget } from './wyx_step_widget';

interface Props {
  steps: string[];
  current: number;
  /** The furthest step that the user has reached. */
  maxStep?: number;
  onStep: (step: number) => void;
  /** The buttons at the foot. */
  actions: ReactNode;
  /** The current step. */
  children: ReactNode;
}

/** An editor that shows one step at a time, below its title bar. */
export function StepEditor({ steps, current, maxStep, onStep, actions, children }: Props) {
  // A double tap on "下一步" would go two steps on, or save what the user hasn't seen yet.
  // biome-ignore lint/correctness/useExhaustiveDependencies: with every other step
  useLayoutEffect(dropSecondTap, [current]);
  return (
    <>
      <WYXStepWidget steps={steps} currentStep={current} maxStep={maxStep} onTap={onStep} />
      {/* Each step is made anew, and begins at its first row. */}
      <div key={current} className={css.body}>
        {children}
      </div>
      <BottomBar>{actions}</BottomBar>
    </>
  );
}
