// Records the short messages that the user got to see.
import { onTestFinished } from 'vitest';

export function recordToasts(): string[] {
  const toasts: string[] = [];
  const observer = new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes])) {
      if ((node as HTMLElement).role === 'alert') toasts.push(node.textContent ?? '');
    }
  });
  observer.observe(document.body, { childList: true });
  onTestFinished(() => observer.disconnect());
  return toasts;
}
