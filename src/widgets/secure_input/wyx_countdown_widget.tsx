import { useEffect, useState } from 'react';
import css from './wyx_countdown_widget.module.css';

interface Props {
  seconds: number;
  idleText: string;
  /** "%s" stands for the seconds left. */
  countingText: string;
  /** Asks for the code; true when one went out. */
  onSend: () => Promise<boolean>;
}

/** Sends a code by text message, then counts down until another one can be asked for. */
export function QXCountdownButton({ seconds, idleText, countingText, onSend }: Props) {
  const [sending, setSending] = useState(false);
  /** Below zero the button is idle. */
  const [remaining, setRemaining] = useState(-1);
  const counting = remaining >= 0;

  useEffect(() => {
    if (!counting) return;
    const start = Date.now();
    const timer = setInterval(() => {
      // By the clock, since a sleeping phone doesn't tick; yet a clock set back holds nothing up.
      const left = seconds - Math.floor((Date.now() - start) / 1000);
      setRemaining((previous) => Math.min(previous - 1, left));
    }, 1000);
    return () => clearInterval(timer);
  }, [counting, seconds]);

  async function send() {
    setSending(true);
    try {
      if (await onSend()) setRemaining(seconds);
    } finally {
      setSending(false);
    }
  }

  return (
    <button type="button" className={css.button} disabled={sending || counting} onClick={send}>
      {counting ? countingText.replace('%s', String(remaining)) : idleText}
    </button>
  );
}
