import { useEffect, useRef, useState } from 'react';
import { banners } from '@/services/api/documents';
import { RoundedNetImage } from '@/widgets/controls/rounded_net_image';
import css from './home_banner_widget.module.css';

/** How long each banner stands. */
const turnMs = 4000;

/** The last banner also stands before the first one, and the first behind the last. */
const pages = [banners.at(-1)!, ...banners, banners[0]];

const pageOf = (row: HTMLElement) => Math.round(row.scrollLeft / row.clientWidth);
const turnTo = (row: HTMLElement, page: number, behavior: ScrollBehavior) =>
  row.scrollTo({ left: page * row.clientWidth, behavior });

/** Once a copy stands still, its original takes its place unseen: the row never ends. */
function replaceCopy(row: HTMLElement) {
  const page = pageOf(row);
  if (page === 0) turnTo(row, banners.length, 'instant');
  else if (page === banners.length + 1) turnTo(row, 1, 'instant');
}

export function HomeBannerWidget() {
  const row = useRef<HTMLDivElement>(null);
  const [shown, setShown] = useState(0);

  useEffect(() => {
    const element = row.current!;
    turnTo(element, 1, 'instant');
    const timer = setInterval(() => turnTo(element, pageOf(element) + 1, 'smooth'), turnMs);
    return () => clearInterval(timer);
  }, []);

  return (
    <div className={css.banner}>
      <div
        ref={row}
        className={css.row}
        onScroll={({ currentTarget }) =>
          setShown((pageOf(currentTarget) + banners.length - 1) % banners.length)
        }
        onScrollEnd={({ currentTarget }) => replaceCopy(currentTarget)}
      >
        {pages.map((banner, page) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the pages never change
          <div key={page} className={css.page}>
            <RoundedNetImage url={banner()} className={css.picture} />
          </div>
        ))}
      </div>
      <div className={css.dots} aria-hidden="true">
        {banners.map((banner, index) => (
          <span key={banner()} className={index === shown ? css.current : undefined} />
        ))}
      </div>
    </div>
  );
}
