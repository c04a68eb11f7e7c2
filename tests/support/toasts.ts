// Records the short messages that the user got to see.
import { onTestFinished } from 'vitest';
import styles from '@/utils/alert.module.css';

export function recordToasts(): string[] {
  const toasts: string[] = [];
  const observer = new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes])) {
      const isToast = node instanceof HTMLElement && node.classList.contains(styles.toast);
      // One that an equal one has replaced at once was never seen.
      if (isToast && node.isConnected) toasts.push(node.textContent);
    }
  });
  observer.observe(document.body, { childList: true, subtree: true });
  onTestFinished(() => observer.disconnect());
  return toasts;
}
