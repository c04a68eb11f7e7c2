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
    // It has lines once it is on the screen, and others when the phone is turned.
    const sizes = new ResizeObserver(() => requestAnimationFrame(() => grow(input)));
    if (needsHeight(input)) sizes.observe(input);
    return () => {
      input.removeEventListener('blur', leave);
      sizes.disconnect();
    };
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

/** A field of one line shows all of a long text, but in Safari before 26.2 not by its style sheet. */
const needsHeight = (field: HTMLInputElement | HTMLTextAreaElement): boolean =>
  'rows' in field && field.rows === 1 && !CSS.supports('field-sizing', 'content');

function grow(field: HTMLInputElement | HTMLTextAreaElement): void {
  // In a closed card it has no lines yet.
  if (!needsHeight(field) || field.offsetHeight === 0) return;
  const place = field.parentElement!;
  // Otherwise the page would be shorter for a moment, and scroll.
  place.style.minHeight = `${place.offsetHeight}px`;
  field.style.height = '0';
  const borders = field.offsetHeight - field.clientHeight;
  field.style.height = `${field.scrollHeight + borders}px`;
  place.style.minHeight = '';
}

/** Lets Enter end the editing, unless it ends a word that an input method composes. */
export function blurOnEnter(event: KeyboardEvent<HTMLElement>): void {
  // In Safari the word has ended already, and only this code tells.
  const isComposing = event.nativeEvent.isComposing || event.keyCode === 229;
  if (event.key !== 'Enter' || isComposing) return;
  event.preventDefault();
  event.currentTarget.blur();
}
