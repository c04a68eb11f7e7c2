import { type ReactNode, useEffect, useRef } from 'react';
import { classNames } from '@/theme/class_names';
import { makeZoomable } from './zoom';
import css from './zoom_view.module.css';

interface Props {
  className?: string;
  maxZoom?: number;
  /** Takes its sizes from the view, in `cqw` and `cqh`, times `var(--zoom, 1)`. */
  children: ReactNode;
}

/** Enlarges its content under two fingers or a double tap. */
export function ZoomView({ className, maxZoom = 4, children }: Props) {
  const view = useRef<HTMLDivElement>(null);
  useEffect(() => makeZoomable(view.current!, maxZoom), [maxZoom]);
  return (
    <div ref={view} className={classNames(css.view, className)}>
      <div className={css.room}>
        <div className={css.content}>{children}</div>
      </div>
    </div>
  );
}
