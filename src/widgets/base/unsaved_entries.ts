// What a user has entered into a form and not saved yet.
//
// The browser may be ended at any moment, and the session too. So the entries also lie on the phone, and
// whoever opens the same form again is offered them.
import { CacheManager } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { LogUtil } from '@/utils/log_util';
import { mergeChanges } from '@/utils/merge_changes';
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

/** At most this much of the typing is lost. */
const intervalMs = 1000;

export class UnsavedEntries {
  private readonly box = CacheManager.openOffline();
  private key = '';
  /** What the form began with, each field as JSON. */
  private before: Texts = {};
  private kept: string | null = null;
  private timer?: ReturnType<typeof setInterval>;
  private isClosed = false;

  private read = (): Fields => ({});

  constructor(private readonly form: string) {}

  /**
   * Gives the fields that an earlier attempt had changed, if the user wants them back. `read` tells them
   * as they are now.
   */
  async offer(read: () => Fields): Promise<Fields> {
    const earlier = await this.begin(read);
    return earlier && (await this.isWanted()) ? earlier.now : {};
  }

  /**
   * Makes the changes of an earlier attempt on a form of records, if the user wants them back, and tells
   * whether it did. They are dropped when somebody else has changed the same meanwhile.
   */
  async restore<Form extends object>(form: Form, parts: Parts<Form>): Promise<boolean> {
    const earlier = await this.begin(() => copyOf(form, parts));
    if (!earlier) return false;
    const stored = JSON.parse(jsonOf(this.before, Object.keys(earlier.now)));
    const merged = mergeChanges(earlier.before, earlier.now, stored) as Fields | undefined;
    // They may have been saved after all.
    const isOutdated = !merged || merged === stored;
    if (isOutdated) await this.forget();
    if (isOutdated || !(await this.isWanted())) return false;
    const revived = parts.revive(merged) as Fields;
    for (const name of Object.keys(merged)) (form as Fields)[name] = revived[name];
    return true;
  }

  /** Keeps what changes from now on. */
  watch(): void {
    this.stop();
    if (this.isClosed) return;
    this.timer = setInterval(this.keep, intervalMs);
    // A browser in the background may be ended before the next look.
    document.addEventListener('visibilitychange', this.keep);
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

  private async begin(read: () => Fields): Promise<Entries | null> {
    const { usercode } = await AuthService.getUserInfo();
    this.key = `UNSAVED_${this.form}_${usercode}`;
    this.read = read;
    this.before = texts(read());
    this.kept = await this.box.get<string>(this.key);
    const earlier = JSON.parse(this.kept ?? 'null');
    // Another release may have kept them otherwise.
    return earlier?.now && earlier.before ? earlier : null;
  }

  private async isWanted(): Promise<boolean> {
    let isWanted = true;
    await ShowDialogPage.showCommonDialog('是否恢复上次未保存的内容？', () => {}, {
      cancel: () => {
        isWanted = false;
      },
    });
    if (!isWanted) await this.forget();
    return isWanted;
  }

  private stop(): void {
    clearInterval(this.timer);
    this.timer = undefined;
    document.removeEventListener('visibilitychange', this.keep);
    for (const type of entryEvents) removeEventListener(type, this.noticeEntry, true);
  }

  private noticeEntry = (event: Event): void => {
    if (isEntry(event)) this.watch();
  };

  private keep = (): void => {
    const { before } = this;
    const now = texts(this.read());
    const changed = Object.keys(now).filter((name) => now[name] !== before[name]);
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
  const text = button?.textContent;
  return type === 'input' || text === '确定' || (text !== '取消' && !!button?.matches(choices));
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
