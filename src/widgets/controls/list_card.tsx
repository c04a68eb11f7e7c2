import type { MouseEvent, ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import css from './list_card.module.css';

interface Props {
  /** What a tap on the card does; taps on its own buttons do what these do. */
  onTap?: () => void;
  /** What the card opens, for those who hear it. */
  label?: string;
  children: ReactNode;
  /** Buttons at the right of its foot. */
  actions?: ReactNode;
  className?: string;
}

/** The lines of a card, every second one on a stripe from edge to edge. */
export const CardRows = ({ children }: { children: ReactNode }) => (
  <div className={css.rows}>{children}</div>
);

const controls = 'button, a, input, textarea, label';

/** A white card in a list. */
export function ListCard({ onTap, label = '查看', children, actions, className }: Props) {
  const tap = ({ target }: MouseEvent) => {
    if (!(target as Element).closest(controls)) onTap?.();
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the button below does the same
    // biome-ignore lint/a11y/useKeyWithClickEvents: the button below does the same
    <div className={classNames(css.card, onTap && css.tappable, className)} onClick={tap}>
      {onTap && (
        <button type="button" className="spoken" onClick={() => onTap()}>
          {label}
        </button>
      )}
      {children}
      {actions && <div className={css.actions}>{actions}</div>}
    </div>
  );
}
