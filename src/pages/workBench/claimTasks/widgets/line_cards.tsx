// The lines of a claim as numbered cards. Each can be deleted, or get a new one after it.
import type { ReactNode } from 'react';
import { keyOf } from '@/utils/object_key';
import { BottomAddDeleteWidget } from '@/widgets/controls/bottom_add_delete_widget';
import { NumberWidget } from '@/widgets/controls/number_widget';
import css from './line_cards.module.css';

export interface LineOptions {
  canEdit: boolean;
  /** Whether a single line can't be deleted. */
  keepsLast?: boolean;
  /** Gets the position of the card whose button was tapped; −1 where there is none. */
  onAdd?: (position: number) => void;
  onDelete?: (position: number) => void;
}

interface Props<Line> extends LineOptions {
  lines: Line[];
  /** Draws the rows of a card. */
  draw: (line: Line) => ReactNode;
}

export const LineCards = <Line extends object>({
  lines,
  draw,
  canEdit,
  keepsLast,
  onAdd,
  onDelete,
}: Props<Line>) => (
  <>
    {lines.map((line, position) => (
      <div key={keyOf(line)} className={css.card}>
        <NumberWidget number={position + 1}>
          <div className={css.rows}>{draw(line)}</div>
        </NumberWidget>
        {canEdit && (
          <BottomAddDeleteWidget
            onAdd={() => onAdd?.(position)}
            onDelete={(lines.length > 1 || !keepsLast) && (() => onDelete?.(position))}
          />
        )}
      </div>
    ))}
    {canEdit && lines.length === 0 && (
      <div className={css.card}>
        <BottomAddDeleteWidget onAdd={() => onAdd?.(-1)} />
      </div>
    )}
  </>
);
