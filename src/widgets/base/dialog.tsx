// The one frame of all dialogs and sheets: it dims the screen and keeps taps and focus to itself.
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { navigator, type OverlayOptions } from '@/controller/router/navigator';
import { classNames } from '@/theme/class_names';
import css from './dialog.module.css';

interface DialogOptions extends OverlayOptions {
  /** Whether a tap outside closes it without a result. */
  barrierDismissible?: boolean;
  className?: string;
}

type Draw<T> = (close: (result?: T) => void) => ReactNode;

/** Shows a dialog; the result comes when it has closed. */
export const showDialog = <T,>(draw: Draw<T>, options: DialogOptions = {}) =>
  show(draw, css.dialog, options);

/** Slides a sheet up from the bottom; the result comes when it has closed. */
export const showSheet = <T,>(draw: Draw<T>, options: DialogOptions = {}) =>
  show(draw, css.sheet, { barrierDismissible: true, ...options });

function show<T>(
  draw: Draw<T>,
  kind: string,
  { barrierDismissible, className, onBack }: DialogOptions,
): Promise<T | undefined> {
  return navigator.showOverlay<T>(
    (close) => (
      <Frame
        className={classNames(kind, className)}
        onBarrier={barrierDismissible ? () => close() : undefined}
      >
        {draw(close)}
      </Frame>
    ),
    { onBack },
  );
}

interface FrameProps {
  className: string;
  onBarrier?: () => void;
  children: ReactNode;
}

function Frame({ className, onBarrier, children }: FrameProps) {
  const frame = useRef<HTMLDialogElement>(null);
  const [opener] = useState(() => document.activeElement);
  useEffect(() => {
    const dialog = frame.current as HTMLDialogElement;
    // What a screen reader says first.
    dialog.ariaLabel = dialog.querySelector('h2, p')?.textContent ?? null;
    // A field beneath loses the focus, and its keyboard goes.
    dialog.focus();
    return () => {
      const isFree = document.activeElement === document.body;
      if (isFree && opener instanceof HTMLButtonElement) opener.focus({ preventScroll: true });
    };
  }, [opener]);
  return (
    <div className={css.layer}>
      <button
        type="button"
        className={css.barrier}
        aria-label="关闭"
        aria-hidden={!onBarrier}
        tabIndex={-1}
        onClick={onBarrier}
      />
      <dialog ref={frame} open aria-modal="true" tabIndex={-1} className={className}>
        {children}
      </dialog>
    </div>
  );
}
