import { useState } from 'react';
import { classNames } from '@/theme/class_names';
import css from './segment_control.module.css';

interface Props {
  titles: string[];
  /** Hears of every tap, also on the segment that is chosen already. */
  onChanged: (index: number) => void;
  /** The one that is chosen at first. */
  initialIndex?: number;
  /** The one that is chosen now, where a tap doesn't decide that by itself. */
  index?: number;
  /** Spaces, corners and the colour of the words that aren't chosen come with it. */
  className?: string;
}

/** A choice of a few titles that lie side by side. */
export function SegmentControl({ titles, onChanged, initialIndex = 0, index, className }: Props) {
  const [tapped, setTapped] = useState(initialIndex);
  const chosen = index ?? tapped;
  return (
    <div className={classNames(css.segments, className)}>
      {titles.map((title, position) => (
        <button
          key={title}
          type="button"
          aria-pressed={position === chosen}
          onClick={() => {
            setTapped(position);
            onChanged(position);
          }}
        >
          {title}
        </button>
      ))}
    </div>
  );
}
