import { type KeyboardEvent, useLayoutEffect, useRef } from 'react';

/**
 * The text of a field that its owner may follow or not. With `onChanged` the owner keeps the text,
 * and what it gives at a redraw is shown. Without, the typed text stays until another one is given.
 *
 * The field itself holds what is typed: a key press redraws nothing, and an input method isn't
 * disturbed while it composes.
 */
export function useFieldText<Field extends HTMLInputElement | HTMLTextAreaElement>(
  text: string | null | undefined,
  onChanged?: (text: string) => void,
) {
  const field = useRef<Field>(null);
  const given = useRef<string | null>(undefined);
  useLayoutEffect(() => {
    const isNew = text !== given.current;
    given.current = text;
    if (text === undefined || !(isNew || onChanged)) return;
    if (field.current!.value !== (text ?? '')) field.current!.value = text ?? '';
  });
  return {
    ref: field,
    onChange: () => onChanged?.(field.current!.value),
  };
}

/** Lets Enter end the editing, unless it ends a word that an input method composes. */
export function blurOnEnter(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
  event.preventDefault();
  event.currentTarget.blur();
}
