import { AnswerState } from '@/provider/answer_state';
import type { Unread } from '@/services/api/report_failure';
import { readStored } from './read_stored';
import type { UnsavedEntries } from './unsaved_entries';

type IsSame<A, B> =
  (<T>() => T extends A ? 1 : 2) extends <T>() => T extends B ? 1 : 2 ? true : false;

type IsReadonly<Form, Name extends keyof Form> = IsSame<
  Pick<Form, Name>,
  Readonly<Pick<Form, Name>>
>;

/** What isn't readonly can be changed, and has to be kept: the compiler reports what the entries lack. */
type Changeable<Form> = {
  [Name in keyof Form as IsReadonly<Form, Name> extends true ? never : Name]: Form[Name] | null;
};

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
  protected abstract readonly entries: UnsavedEntries<Changeable<Form>>;

  /**
   * Reads all of it; null, after a message, unless it has come. `unread` takes the words of refusals: the user
   * decides whether there is nothing.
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
    if (form) await this.entries.open(form, (unread) => this.readForm(unread));
  }

  /** Takes over what nobody can change here: others may have, and a save sends it as it is by then. */
  protected takeOver(_stored: Editor): void {}

  private async readForm(unread: Unread): Promise<Form | null> {
    const stored = await this.read(unread);
    if (stored) this.takeOver(stored);
    return stored && this.formOf(stored);
  }

  override dispose(): void {
    this.entries.close();
  }
}
