import { AnswerState } from '@/provider/answer_state';
import type { Unread } from '@/services/api/report_failure';
import { readStored } from './read_stored';
import type { UnsavedEntries } from './unsaved_entries';

type SomeOf<Form> = { [Name in keyof Form]?: Form[Name] | null };

/**
 * The state of a screen that changes something stored. It opens with what is stored now, offers what was
 * entered and not saved, and replaces nothing unasked that somebody else has saved meanwhile.
 *
 * `answer` is all that the screen works with, and `Form` what the user can change of it.
 */
export abstract class EditorState<
  Editor extends object,
  Form extends object = Editor,
  Props = void,
> extends AnswerState<Editor, Props> {
  protected abstract readonly entries: UnsavedEntries<SomeOf<Form>>;

  /**
   * Reads all of it; null, after a message, unless it has come. When it opens, `unread` takes the words of
   * refusals: the user decides whether there is nothing. Later, what is refused is compared as empty.
   */
  protected abstract read(unread?: Unread): Promise<Editor | null>;

  /** Null for somebody who can only look at it. */
  protected abstract formOf(editor: Editor): Form | null;

  protected async ask(): Promise<Editor | null> {
    const editor = await readStored((unread) => this.read(unread));
    if (editor) await this.keepEntries(editor);
    return editor;
  }

  protected async keepEntries(editor: Editor): Promise<void> {
    const form = this.formOf(editor);
    if (form) await this.entries.open(form, () => this.readForm());
  }

  private async readForm(): Promise<Form | null> {
    const editor = await this.read();
    return editor && this.formOf(editor);
  }

  override dispose(): void {
    this.entries.close();
  }
}
