import { Alert } from '@/utils/alert';

/** Tells what a form lacks, and brings the row or section into view that the message names, or `title`. */
export function showLack(message: string, title = message): void {
  Alert(message);
  // The row may belong to a step that is only now being drawn.
  requestAnimationFrame(() =>
    rowOf(title)?.scrollIntoView({ block: 'center', behavior: 'smooth' }),
  );
}

/** Where several cards have it, the first empty one, or that of the card whose number is named. */
function rowOf(message: string): Element | undefined {
  const titles = document.querySelectorAll(
    ':is(h2, :is(label, button) > span:first-child):not([inert] *)',
  );
  const named = [...titles]
    .map((title) => ({ title, name: title.textContent.replace(/\(.*/, '') }))
    .filter(({ name }) => name.length > 1 && message.includes(name));
  const longest = Math.max(...named.map(({ name }) => name.length));
  const rows = named.filter(({ name }) => name.length === longest).map(({ title }) => title);
  const card = Number(message.match(/\d+/)?.[0] ?? 1);
  return rows.find(isEmpty) ?? rows[card - 1] ?? rows[0];
}

function isEmpty({ nextElementSibling: value }: Element): boolean {
  if (value instanceof HTMLTextAreaElement) return value.value === '';
  return !!value?.textContent.startsWith('请选择');
}
