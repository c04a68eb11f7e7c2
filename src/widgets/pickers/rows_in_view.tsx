// A list of thousands of rows. Only blocks of them near the view are drawn, the rest is blank room.
import { Fragment, type ReactNode, useEffect, useRef, useState } from 'react';
import { NumExt } from '@/utils/num_ext';

const blockLength = 20;
const usualHeight = 40;

interface Props {
  length: number;
  draw: (index: number) => ReactNode;
  /** A row that is drawn from the beginning, so that it can be scrolled to. */
  start: number;
  className?: string;
}

export function RowsInView({ length, draw, start, className }: Props) {
  return (
    <div className={className}>
      {Array.from({ length: Math.ceil(length / blockLength) }, (_, block) => {
        const from = block * blockLength;
        const rows = Math.min(blockLength, length - from);
        return (
          <Block
            // biome-ignore lint/suspicious/noArrayIndexKey: a block is its place
            key={block}
            rows={rows}
            draw={(row) => draw(from + row)}
            near={block === 0 || (start >= from && start < from + rows)}
          />
        );
      })}
    </div>
  );
}

interface BlockProps {
  rows: number;
  draw: (row: number) => ReactNode;
  /** Whether it is drawn at once. */
  near: boolean;
}

function Block({ rows, draw, near }: BlockProps) {
  const box = useRef<HTMLDivElement>(null);
  /** As high as the rows were, or will be; nothing while they are there. */
  const [room, setRoom] = useState(near ? null : NumExt.scale(rows * usualHeight));

  useEffect(() => {
    const observer = new IntersectionObserver(
      (changes) => {
        const { isIntersecting, boundingClientRect } = changes.at(-1)!;
        setRoom(isIntersecting ? null : boundingClientRect.height);
      },
      { root: box.current!.parentElement, rootMargin: '300% 0px' },
    );
    observer.observe(box.current!);
    return () => observer.disconnect();
  }, []);

  return (
    <div ref={box} style={{ height: room ?? undefined }}>
      {room === null &&
        Array.from({ length: rows }, (_, row) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: rows keep nothing of their own
          <Fragment key={row}>{draw(row)}</Fragment>
        ))}
    </div>
  );
}
