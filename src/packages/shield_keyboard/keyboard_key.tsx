import { type ReactNode, useEffect, useState } from 'react';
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
      onPointerUp={() => setPressed(false)}
      onPointerCancel={() => setPressed(false)}
      // A screen reader clicks without touching.
      onClick={({ nativeEvent }) => {
        if (!(nativeEvent as PointerEvent).pointerType) onTap();
      }}
    >
      {children}
    </button>
  );
}
