import { type ReactNode, useEffect, useRef, useState } from 'react';
import css from './keyboard.module.css';

interface Props {
  onTap: () => void;
  onLongPress?: () => void;
  /** What a screen reader says where the caption doesn't say it. */
  label?: string;
  /** Whether a key that switches something on and off is on. */
  on?: boolean;
  className?: string;
  children: ReactNode;
}

/** A key acts when it is touched, not when it is released: two thumbs overlap in fast typing. */
export function KeyboardKey({ onTap, onLongPress, label, on, className = '', children }: Props) {
  const [pressed, setPressed] = useState(false);
  const releasedAt = useRef(-Infinity);

  useEffect(() => {
    if (!pressed || !onLongPress) return;
    const timer = setTimeout(onLongPress, 500);
    return () => clearTimeout(timer);
  }, [pressed, onLongPress]);

  return (
    <button
      type="button"
      tabIndex={-1}
      aria-label={label}
      aria-pressed={on}
      className={`${css.key} ${pressed ? css.touched : ''} ${className}`}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId);
        setPressed(true);
        onTap();
      }}
      onPointerUp={({ timeStamp }) => {
        setPressed(false);
        releasedAt.current = timeStamp;
      }}
      onPointerCancel={() => setPressed(false)}
      // A screen reader clicks without touching. The click itself doesn't say so in Safari before 18.2.
      onClick={({ timeStamp }) => {
        if (timeStamp - releasedAt.current > 500) onTap();
      }}
    >
      {children}
    </button>
  );
}
