import type { MouseEvent, ReactNode, SyntheticEvent } from 'react';
import css from './swipe_row.module.css';

interface Props {
  /** Without it the row can't be wiped aside. */
  onDelete?: () => void;
  children: ReactNode;
}

/**
 * A row that a finger wipes aside for the button behind its end. Of the rows below one element one is
 * open at a time, and a tap elsewhere on them only closes it.
 */
export const SwipeRow = ({ onDelete, children }: Props) => (
  <div
    className={css.row}
    onTouchMove={closeOthers}
    onWheel={closeOthers}
    onClickCapture={closeInstead}
  >
    <div className={css.content}>{children}</div>
    {onDelete && (
      <button
        type="button"
        className={css.delete}
        onClick={() => onDelete()}
        // The browser has brought it into view for the keyboard.
        onBlur={({ currentTarget }) => close(currentTarget.parentElement!)}
      >
        删除
      </button>
    )}
  </div>
);

const close = (row: Element) => row.scrollTo({ left: 0, behavior: 'smooth' });

const openBeside = (row: Element) =>
  [...row.parentElement!.children].filter(({ scrollLeft }) => scrollLeft > 0);

function closeOthers({ currentTarget }: SyntheticEvent): void {
  for (const row of openBeside(currentTarget)) if (row !== currentTarget) close(row);
}

function closeInstead(event: MouseEvent): void {
  const open = openBeside(event.currentTarget);
  if (open.length === 0 || (event.target as Element).closest(`.${css.delete}`)) return;
  event.stopPropagation();
  open.forEach(close);
}
