// The one frame of all dialogs: it dims the screen and keeps taps and focus to itself.
import { type ReactNode, useEffect, useRef } from 'react';
import { navigator, type OverlayOptions } from '@/controller/router/navigator';
import styles from './dialog.module.css';

export interface DialogOptions extends OverlayOptions {
  /** Whether a tap outside closes the dialog. */
  barrierDismissible?: boolean;
  className?: string;
}

/** Shows a dialog; the result comes when it has closed. */
export function showDialog<T>(
  draw: (close: (result?: T) => void) => ReactNode,
  { barrierDismissible = false, className = '', onBack }: DialogOptions = {},
): Promise<T | undefined> {
  return navigator.showOverlay<T>(
    (close) => (
      <Dialog className={className} onBarrier={barrierDismissible ? () => close() : undefined}>
        {draw(close)}
      </Dialog>
    ),
    { onBack },
  );
}

interface DialogProps {
  className: string;
  onBarrier?: () => void;
  children: ReactNode;
}

function Dialog({ className, onBarrier, children }: DialogProps) {
  const dialog = useRef<HTMLDialogElement>(null);
  // A field beneath loses the focus, and its keyboard goes.
  useEffect(() => dialog.current?.focus(), []);
  return (
    <div className={styles.layer}>
      <div className={styles.barrier} onPointerUp={onBarrier} />
      <dialog
        ref={dialog}
        open
        aria-modal="true"
        tabIndex={-1}
        className={`${styles.dialog} ${className}`}
      >
        {children}
      </dialog>
    </div>
  );
}
