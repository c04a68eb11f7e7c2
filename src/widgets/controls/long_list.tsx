import { type ReactNode, useCallback, useState } from 'react';

/** More than the screen shows, and quickly drawn. */
const step = 30;

interface Props<Row> {
  rows: Row[];
  /** How many are drawn at once; tall rows fill the screen sooner. */
  first?: number;
  /** Draws those that are near enough. */
  children: (near: Row[]) => ReactNode;
}

/** Rows that are all on the phone, a season's thousands: they are drawn as the user comes near them. */
export function LongList<Row>({ rows, first = step, children }: Props<Row>) {
  const [count, setCount] = useState(first);
  const watch = useCallback((end: HTMLElement | null) => {
    const observer = new IntersectionObserver(
      (changes) => changes.at(-1)!.isIntersecting && setCount((count) => count + step),
      // A screen ahead, in browsers that know how.
      { scrollMargin: '0px 0px 100%' } as IntersectionObserverInit,
    );
    observer.observe(end!);
    return () => observer.disconnect();
  }, []);
  return (
    <>
      {children(rows.slice(0, count))}
      {/* Each growth has an end of its own: one that stays in sight isn't told of again. */}
      {count < rows.length && <div key={count} ref={watch} />}
    </>
  );
}
