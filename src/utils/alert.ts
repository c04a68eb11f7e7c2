// Short messages to the user, over everything else.
import styles from './alert.module.css';

const shortMs = 2000;
const longMs = 3500;
/** What a text takes to be read, for each character: long ones stay that long. */
const characterMs = 80;
/** How much longer a message stays for each one above it, which is read first, and at most. */
const readingMs = 1000;
const longestReadingMs = 5000;

let stack: HTMLElement | undefined;

/**
 * Shows a toast, the short kind when `time` is 2 and the long kind otherwise. Several stand below
 * one another, equal ones once. The promise ends when it is on the screen.
 */
export async function Alert(message: string | null | undefined, time = 2): Promise<void> {
  stack ??= document.body.appendChild(document.createElement('div'));
  stack.className = styles.stack;
  const toast = document.createElement('div');
  toast.className = styles.toast;
  toast.role = 'alert';
  toast.textContent = message || '系统异常';

  const shown = [...stack.children];
  const equal = shown.findIndex(({ textContent }) => textContent === toast.textContent);
  if (equal >= 0) shown[equal]?.replaceWith(toast);
  else stack.append(toast);
  const above = equal >= 0 ? equal : shown.length;
  const waiting = Math.min(above * readingMs, longestReadingMs);
  const own = Math.max(time === 2 ? shortMs : longMs, toast.textContent.length * characterMs);
  setTimeout(() => toast.remove(), own + waiting);
}
