/** What the keys do to the focused field, which hears of it as of any other typing. */
export class KeyboardController {
  constructor(readonly field: HTMLInputElement) {}

  get text(): string {
    return this.field.value;
  }

  /** Puts the text in place of the selection, as much of it as the field may hold. */
  readonly addText = (text: string): void => {
    const [start, end] = this.selection;
    const { maxLength } = this.field;
    const room = maxLength < 0 ? text.length : maxLength - this.text.length + end - start;
    this.replace(start, end, text.slice(0, Math.max(0, room)));
  };

  /** Deletes the selection or, without one, the character before the cursor. */
  readonly deleteOne = (): void => {
    const [start, end] = this.selection;
    // An emoji counts as two, but goes as one.
    const previous = [...this.text.slice(0, start)].at(-1) ?? '';
    this.replace(start === end ? start - previous.length : start, end, '');
  };

  readonly clear = (): void => this.replace(0, this.text.length, '');

  private get selection(): [start: number, end: number] {
    return [this.field.selectionStart ?? 0, this.field.selectionEnd ?? 0];
  }

  private replace(start: number, end: number, text: string) {
    if (start === end && !text) return;
    const { field } = this;
    field.setRangeText(text, start, end, 'end');
    const inputType = text ? 'insertText' : 'deleteContentBackward';
    field.dispatchEvent(new InputEvent('input', { bubbles: true, inputType, data: text || null }));
    // The browser follows the cursor only for keys of its own.
    if (field.selectionEnd === field.value.length) field.scrollLeft = field.scrollWidth;
  }
}
