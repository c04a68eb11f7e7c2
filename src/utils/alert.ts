// Short messages to the user, one at a time, over everything else.
import styles from './alert.module.css';

const shortMs = 2000;
const longMs = 3500;

let shown: HTMLElement | undefined;

/**
 * Shows a toast, the short kind when `time` is 2 and the long kind otherwise. The promise ends when
 * it is on the screen.
 */
export async function Alert(message: string | null | undefined, time = 2): Promise<void> {
  shown?.remove();
  const toast = document.createElement('div');
  toast.className = styles.toast;
  toast.role = 'alert';
  toast.textContent = message || '系统异常';
  document.body.append(toast);
  shown = toast;
  setTimeout(() => toast.remove(), time === 2 ? shortMs : longMs);
}
