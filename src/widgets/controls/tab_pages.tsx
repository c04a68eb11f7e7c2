// Lists side by side, each under its tab: a tap or a swipe goes from one to the next.
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { TabBar, type TabBarProps } from './tab_bar';
import css from './tab_pages.module.css';

interface Props extends Omit<TabBarProps, 'className'> {
  /** A control at the end of the tab bar. */
  action?: ReactNode;
  /** Draws a tab's page: from the first time that it comes into view, and then it stays. */
  draw: (tab: number) => ReactNode;
}

export function TabPages({ titles, selected, onSelected, pills, action, draw }: Props) {
  const pages = useRef<HTMLDivElement>(null);
  const [seen, setSeen] = useState(() => new Set([selected]));
  if (!seen.has(selected)) setSeen(new Set([...seen, selected]));
  const isOpen = useRef(false);
  const position = () => pages.current!.scrollLeft / pages.current!.clientWidth;

  useLayoutEffect(() => {
    const { clientWidth, scrollLeft } = pages.current!;
    const left = selected * clientWidth;
    const isNear = isOpen.current && Math.abs(left - scrollLeft) <= clientWidth;
    isOpen.current = true;
    // On the way to a tab further away, or to the one that is shown first, others would load too.
    pages.current!.scrollTo({ left, behavior: isNear ? 'smooth' : 'instant' });
  }, [selected]);

  const scrolled = () => {
    const now = position();
    const inView = [Math.floor(now), Math.ceil(now)].filter((tab) => tab in titles);
    if (!inView.every((tab) => seen.has(tab))) setSeen(new Set([...seen, ...inView]));
  };
  const settled = () => {
    const tab = Math.round(position());
    if (tab !== selected && tab in titles) onSelected(tab);
    // A jump that cuts a glide short ends beside its page.
    else pages.current!.scrollTo({ left: tab * pages.current!.clientWidth, behavior: 'instant' });
  };

  return (
    <>
      <div className={css.bar}>
        <TabBar
          titles={titles}
          selected={selected}
          onSelected={(tab) => tab === selected || onSelected(tab)}
          pills={pills}
          className={pills ? css.pills : undefined}
        />
        {action}
      </div>
      <div ref={pages} className={css.pages} onScroll={scrolled} onScrollEnd={settled}>
        {titles.map((title, tab) => (
          <div
            // biome-ignore lint/suspicious/noArrayIndexKey: the tabs keep their places
            key={tab}
            role="tabpanel"
            aria-label={title}
            className={css.page}
            inert={tab !== selected}
          >
            {seen.has(tab) && draw(tab)}
          </div>
        ))}
      </div>
    </>
  );
}
