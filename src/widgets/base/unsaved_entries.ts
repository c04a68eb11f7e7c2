// What a user has entered into a form and not saved yet.
//
// The browser may be ended at any moment, and the session too. So the entries also lie on the phone, and
// whoever opens the same form again is offered them.
import { CacheManager } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { mergeChanges } from '@/utils/merge_changes';
import { answerTo } from './answer_to';
import { ShowDialogPage } from './show_dialog_page';

type Fields = Record<string, unknown>;
type Texts = Record<string, string>;

/** The changed fields of a form, and what it began with there. */
interface Entries {
  now: Fields;
  before: Fields;
}

type SomeOf<Form> = { [Name in keyof Form]?: Form[Name] | null };

/** A type of record with those fields of a form that are kept. */
interface Parts<Form> {
  new (): SomeOf<Form>;
  revive(copy: Fields): SomeOf<Form>;
}

interface Options {
  /** Counts also where others have changed the same meanwhile: nobody goes to the fields twice. */
  isFieldWork?: boolean;
}

/** At most this much of the typing is lost. */
const intervalMs = 1000;

export class UnsavedEntries {
  private readonly box = CacheManager.openOffline();
  private key = '';
  /** What the form began with, each field as JSON. */
  private before: Texts = {};
  private kept: string | null = null;
  /** The form at the user's first entry: what looks like one may only open another screen. */
  private atFirst = '';
  private timer?: ReturnType<typeof setInterval>;
  private isClosed = false;

  private read = (): Fields => ({});

  constructor(
    private readonly form: string,
    private readonly options: Options = {},
  ) {}

  /** Offers what an earlier attempt has left, and keeps what is entered from now on. */
  async open<Form extends object>(form: Form, parts: Parts<Form>): Promise<void> {
    await this.restore(form, parts);
    this.follow(form, parts);
  }

  /**
   * Makes the changes of an earlier attempt on a form of records, if the user wants them back, and tells
   * whether it did. Where somebody else has changed the same meanwhile, only field work is offered.
   */
  async restore<Form extends object>(form: Form, parts: Parts<Form>): Promise<boolean> {
    const { usercode } = await AuthService.getUserInfo();
    this.key = `UNSAVED_${this.form}_${usercode}`;
    this.before = texts(copyOf(form, parts));
    this.kept = await this.box.get<string>(this.key);
    const earlier: Entries | null = JSON.parse(this.kept ?? 'null');
    // Another release may have kept them otherwise; and nobody is asked about a form that was left.
    if (!earlier?.before || this.isClosed) return false;
    const stored = JSON.parse(jsonOf(this.before, Object.keys(earlier.now)));
    const merged = (mergeChanges(earlier.before, earlier.now, stored) ??
      (this.options.isFieldWork ? earlier.now : undefined)) as Fields | undefined;
    if (!merged) Alert('内容已有更新，上次未保存的修改不再恢复');
    // They may have been saved after all.
    const isOutdated = !merged || merged === stored;
    if (isOutdated) await this.forget();
    if (isOutdated || !(await this.isWanted())) return false;
    const revived = parts.revive(merged) as Fields;
    for (const name of Object.keys(merged)) (form as Fields)[name] = revived[name];
    return true;
  }

  /** Keeps a form of records from the user's first entry on: until then it only completes itself. */
  follow<Form extends object>(form: Form, parts: Parts<Form>): void {
    this.read = () => copyOf(form, parts);
    this.stop();
    if (this.isClosed) return;
    for (const type of entryEvents) addEventListener(type, this.noticeEntry, true);
  }

  /** Ends the watch with a last look. */
  close(): void {
    if (this.timer) this.keep();
    this.stop();
    this.isClosed = true;
  }

  /** The entries are saved, or not wanted. */
  async forget(): Promise<void> {
    this.stop();
    this.kept = null;
    await this.box.delete(this.key);
  }

  private async isWanted(): Promise<boolean> {
    const question = '是否恢复上次未保存的内容？';
    const answer = await answerTo((yes, no) =>
      ShowDialogPage.showCommonDialog(question, yes, { cancel: no }),
    );
    if (answer === false) await this.forget();
    return answer !== false;
  }

  private stop(): void {
    clearInterval(this.timer);
    this.timer = undefined;
    document.removeEventListener('visibilitychange', this.keep);
    for (const type of entryEvents) removeEventListener(type, this.noticeEntry, true);
  }

  private noticeEntry = (event: Event): void => {
    if (!isEntry(event)) return;
    this.stop();
    // Restored entries stay, whatever happens next.
    this.atFirst = this.kept ? '' : JSON.stringify(texts(this.read()));
    this.timer = setInterval(this.keep, intervalMs);
    // A browser in the background may be ended before the next look.
    document.addEventListener('visibilitychange', this.keep);
  };

  private keep = (): void => {
    const { before } = this;
    const now = texts(this.read());
    const names = JSON.stringify(now) === this.atFirst ? [] : Object.keys(now);
    const changed = names.filter((name) => now[name] !== before[name]);
    const text = changed.length
      ? `{"now":${jsonOf(now, changed)},"before":${jsonOf(before, changed)}}`
      : null;
    if (text === this.kept) return;
    this.kept = text;
    const isStored = text ? this.box.save(this.key, text) : this.box.delete(this.key);
    isStored.catch((error) => {
      LogUtil.get().warning(error);
      // On a full phone the next look tries again.
      this.kept = '';
    });
  };
}

const entryEvents = ['input', 'click'];

const choices = 'dialog button, [aria-pressed], [aria-label=增加], [aria-label=减少]';

/** Whether the user types, counts up or down, or takes what a dialog or another screen offers. */
function isEntry({ type, target }: Event): boolean {
  const button = (target as Element).closest('button');
  const text = button?.textContent ?? '';
  if (type === 'input' || ['确定', '保存'].includes(text)) return true;
  return text !== '取消' && !!button?.matches(choices);
}

/** A copy of these parts of a form, as plain data. */
function copyOf<Form extends object>(form: Form, Parts: Parts<Form>): Fields {
  const names = Object.keys(new Parts());
  return structuredClone(Object.fromEntries(names.map((name) => [name, (form as Fields)[name]])));
}

const texts = (fields: Fields): Texts =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, JSON.stringify(value)]));

const jsonOf = (fields: Texts, names: string[]) =>
  `{${names.map((name) => `${JSON.stringify(name)}:${fields[name] ?? null}`)}}`;
