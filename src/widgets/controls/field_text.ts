import { type KeyboardEvent, useLayoutEffect, useRef } from 'react';

/**
 * The text of a field that its owner may follow or not. With `onChanged` the owner keeps the text,
 * and what it gives at a redraw is shown. Without, the typed text stays until another one is given.
 *
 * The field itself holds what is typed: a key press redraws nothing, and an input method isn't
 * disturbed while it composes. What comes while the user is typing waits until the field is left.
 */
export function useFieldText<Field extends HTMLInputElement | HTMLTextAreaElement>(
  text: string | null | undefined,
  onChanged?: (text: string) => void,
) {
  const field = useRef<Field>(null);
  const given = useRef<string | null>(undefined);
  const waiting = useRef<string | null>(undefined);
  useLayoutEffect(() => {
    const isNew = text !== given.current;
    given.current = text;
    if (text === undefined || !(isNew || onChanged)) return;
    if (document.activeElement === field.current) waiting.current = text ?? '';
    else show(field.current!, text);
  });
  useLayoutEffect(() => {
    const input = field.current!;
    const leave = () => {
      // The field keeps the focus while the user is in another window.
      if (document.activeElement === input) return;
      if (waiting.current !== undefined) show(input, waiting.current);
      waiting.current = undefined;
    };
    input.addEventListener('blur', leave);
    return () => input.removeEventListener('blur', leave);
  }, []);
  return {
    ref: field,
    onChange: () => {
      grow(field.current!);
      waiting.current = undefined;
      onChanged?.(field.current!.value);
    },
    /** A lone 0 gives way to what is typed: before it, the caret would make 500 of 50. */
    onClick: () => {
      if (field.current!.value === '0') field.current!.select();
    },
  };
}

function show(field: HTMLInputElement | HTMLTextAreaElement, text: string | null): void {
  if (field.value === (text ?? '')) return;
  field.value = text ?? '';
  grow(field);
}

/** Shows all of a long text in a field of one line where the style sheet can't: in Safari before 26.2. */
function grow(field: HTMLInputElement | HTMLTextAreaElement): void {
  if (!('rows' in field) || field.rows !== 1 || CSS.supports('field-sizing', 'content')) return;
  const place = field.parentElement!;
  // Otherwise the page would be shorter for a moment, and scroll.
  place.style.minHeight = `${place.offsetHeight}px`;
  field.style.height = '0';
  const borders = field.offsetHeight - field.clientHeight;
  field.style.height = `${field.scrollHeight + borders}px`;
  place.style.minHeight = '';
}

// A phone that is turned has lines of another length.
addEventListener('resize', () => document.querySelectorAll('textarea').forEach(grow));

/** Lets Enter end the editing, unless it ends a word that an input method composes. */
export function blurOnEnter(event: KeyboardEvent<HTMLElement>): void {
  // In Safari the word has ended already, and only this code tells.
  const isComposing = event.nativeEvent.isComposing || event.keyCode === 229;
  if (event.key !== 'Enter' || isComposing) return;
  event.preventDefault();
  event.currentTarget.blur();
}
