// A column of texts that turns under the finger and comes to rest with one of them under its band.
// The browser does the moving, so it stays smooth whatever the page is busy with.
import { type KeyboardEvent, type MouseEvent, memo, useId, useLayoutEffect, useRef } from 'react';
import { dropSecondTap } from '@/platform/second_tap';
import { forgetSnapping } from '@/platform/snapping';
import css from './wheel.module.css';

/** An array of texts, or something that writes them when their turn comes. */
type Items = Pick<readonly string[], 'length' | 'slice'>;

interface WheelProps {
  /** What is chosen here, for screen readers. */
  label: string;
  /** Keep the array while its texts are the same, and a long wheel draws only what is new. */
  items: Items;
  /** The item under the band. */
  index: number;
  /**
   * Hears of items while they pass under the band, so the last one heard is always the choice. One
   * that is tapped is heard of at once, and none of those on the way there.
   */
  onChanged: (index: number) => void;
  /** May set `--item-height` (36px) and `--band`, the colour behind the chosen item. */
  className?: string;
}

export function Wheel({ label, items, index, onChanged, className = '' }: WheelProps) {
  const id = useId();
  const wheel = useRef<HTMLDivElement>(null);
  const shown = useRef(0);
  /** Whether it is on its way to a tapped item. */
  const isGliding = useRef(false);
  const { length } = items;
  const blocks = blocksAround(index, length);

  useLayoutEffect(() => {
    if (index === shown.current) return;
    isGliding.current = false;
    wheel.current!.scrollTop = index * itemHeight(wheel.current!, length);
    shown.current = index;
  }, [index, length]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: other items are drawn from there on
  useLayoutEffect(() => forgetSnapping(wheel.current!), [blocks[0]]);

  const choose = (chosen: number) => {
    shown.current = chosen;
    onChanged(chosen);
  };

  const onScroll = () => {
    const place = Math.round(wheel.current!.scrollTop / itemHeight(wheel.current!, length));
    // In Safari a finger draws it past its ends.
    const passing = Math.max(0, Math.min(place, length - 1));
    if (passing === shown.current) isGliding.current = false;
    else if (!isGliding.current && !Number.isNaN(passing)) choose(passing);
  };

  const endGlide = () => {
    isGliding.current = false;
    onScroll();
  };

  const onKeyDown = (event: KeyboardEvent) => {
    const step = steps[event.key];
    if (!step) return;
    event.preventDefault();
    onChanged(Math.max(0, Math.min(shown.current + step, length - 1)));
  };

  const onClick = ({ target }: MouseEvent) => {
    const tapped = Number((target as HTMLElement).ariaPosInSet) - 1;
    if (tapped < 0 || tapped === shown.current) return;
    isGliding.current = true;
    // Another item glides under the finger meanwhile.
    dropSecondTap();
    const top = tapped * itemHeight(wheel.current!, length);
    wheel.current!.scrollTo({ top, behavior: 'smooth' });
    choose(tapped);
  };

  return (
    <div
      ref={wheel}
      role="listbox"
      aria-label={label}
      aria-activedescendant={`${id}${index}`}
      tabIndex={0}
      className={`${css.wheel} ${className}`}
      onScroll={onScroll}
      // A finger that draws the wheel has it from then on.
      onPointerCancel={endGlide}
      onWheel={endGlide}
      onScrollEnd={endGlide}
      onKeyDown={onKeyDown}
      onClick={onClick}
    >
      <div
        role="presentation"
        className={css.items}
        style={{ height: `calc(${length} * var(--row))` }}
      >
        {blocks.map((from) => (
          <Block
            key={from}
            id={id}
            items={items}
            from={from}
            selected={index >= from && index < from + blockLength ? index : undefined}
          />
        ))}
      </div>
    </div>
  );
}

const steps: Record<string, number> = {
  ArrowUp: -1,
  ArrowDown: 1,
  PageUp: -5,
  PageDown: 5,
  Home: -Infinity,
  End: Infinity,
};

/** Exact also where an item is no whole number of pixels high. */
const itemHeight = (wheel: HTMLElement, length: number) =>
  (wheel.scrollHeight - wheel.clientHeight) / Math.max(1, length - 1);

// A long wheel has only the blocks of items in the page that the strongest fling can reach.
const blockLength = 50;
const reach = 250;

function blocksAround(index: number, length: number): number[] {
  const first = Math.max(0, Math.floor((index - reach) / blockLength));
  const end = Math.ceil(Math.min(length, index + reach) / blockLength);
  return Array.from({ length: end - first }, (_, i) => (first + i) * blockLength);
}

interface BlockProps {
  id: string;
  items: Items;
  from: number;
  selected?: number;
}

const Block = memo(function Block({ id, items, from, selected }: BlockProps) {
  return (
    <div role="presentation" className={css.block} style={{ top: `calc(${from} * var(--row))` }}>
      {items.slice(from, from + blockLength).map((text, i) => (
        // biome-ignore lint/a11y/useFocusableInteractive: the wheel has the focus
        <div
          // biome-ignore lint/suspicious/noArrayIndexKey: an item is its place
          key={i}
          id={`${id}${from + i}`}
          role="option"
          aria-selected={from + i === selected}
          aria-posinset={from + i + 1}
          aria-setsize={items.length}
          className={css.item}
        >
          {text}
        </div>
      ))}
    </div>
  );
});
