import type { ReactNode } from 'react';
import { showDialog } from '../dialog';
import css from './dialogs.module.css';

/** Shows a question. It closes before the answer acts, which so may open the next dialog. */
export async function ask(
  draw: (answer: (action?: () => void) => () => void) => ReactNode,
  barrierDismissible = false,
): Promise<void> {
  const action = await showDialog<() => void>((close) => draw((chosen) => () => close(chosen)), {
    barrierDismissible,
    className: css.dialog,
  });
  action?.();
}
