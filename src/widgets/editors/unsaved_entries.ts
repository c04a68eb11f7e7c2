// What a user has entered into a form and not saved yet.
//
// The browser may be ended at any moment, and an answer may get lost. So from the first entry on the form lies
// on the phone, whole and with all that it has worked out, and must not remember its entries elsewhere.
//
// Beside it lies what the gateway may have through this user: the form as it was read last, and what was sent
// since without an answer. A gateway rounds figures, reorders lists and fills in blanks of what it gets. All
// else that is found there is somebody else's. The user is asked
//
// - on opening the form again, whether it shall be as it was left, unless the gateway has all of that. What
//   others have changed comes beside the entries. Only if they have changed the same part, a record's plain
//   fields or a list, the question says so: then the form stays whole, the user's own or the gateway's.
// - before a save, whether it shall replace what others have stored since, wherever that is.
//
// A record without a number is on this phone alone, and comes back as it was left.
import { CommonTools } from '@/controller/event/common_tools';
import type { Unread } from '@/services/api/report_failure';
import type { FieldsOf } from '@/utils/assign';
import { sourcesKey } from '@/utils/filled_in';
import { areSimilar, mayBecome, mergeChanges, type Version } from '@/utils/merge_changes';
import { chosenSide, userAgrees } from '../base/answer_to';
import { type Fields, KeptText, keptIn, keyOf, move, type Parts, textOf } from './kept_entries';
import { readStored } from './read_stored';

/** What became of a save. When that is unknown, the gateway may have it. */
type Outcome = 'saved' | 'refused' | 'unknown';

/** How services tell it: whether it was saved, the number that it got, or the reply. */
type Answer = boolean | string | { rtnCode: string | null } | null;

function outcomeOf(answer: Answer): Outcome {
  if (answer === null) return 'unknown';
  const isSaved = typeof answer === 'object' ? answer.rtnCode === '0000' : answer;
  return isSaved ? 'saved' : 'refused';
}

/** The user may have gone on with somebody else since, so entries with a `subject` tell whose they are. */
const restoration = (left: { subject?: string }) =>
  ['是否恢复上次未保存的内容？', left.subject].filter(Boolean).join('\n');
const conflict =
  '内容已有更新，恢复上次未保存的内容会将其覆盖。是否恢复？\n选择“放弃”将保留更新的内容。';
const replacement =
  '内容已有更新，保存会将其覆盖。是否继续保存？\n' +
  '如需保留更新的内容，请选择“取消”，返回后重新打开。';

/** With this the keys begin of what was sent, and given up before anybody knew whether it had arrived. */
const abandonedPrefix = 'ABANDONED_';

/** At most this much of the typing is lost. */
const intervalMs = 1000;

type ReadAgain<Entries> = (unread: Unread) => Promise<FieldsOf<Entries> | null>;

export class UnsavedEntries<Entries extends object> {
  /** What the gateway had when it told that last. */
  private began: Version<string> = { form: '{}', isSent: false };
  /** The form before the user's first entry, when it had completed itself; null while there is none. */
  private first: string | null = null;
  /** What was sent since, and not answered: the gateway may have it. */
  private sent: string | null = null;
  /** The form and these notes, on the phone. */
  private kept?: KeptText;
  /** A new record that was sent and given up: it may have arrived. */
  private abandoned?: KeptText;
  private timer?: ReturnType<typeof setInterval>;
  private isClosed = false;

  /** Whether the user has entered anything into the form that is kept now. */
  hasEntries = false;

  private read = (): string => '{}';

  private readAgain?: ReadAgain<Entries>;

  /**
   * `number` is one under which the gateway has the record, before and after a save. Without one the phone
   * alone knows the record and what was sent of it: it comes back as it was left, and `unanswered` tells
   * the next save what to look for. `formerly` is what an earlier release called form and number.
   */
  constructor(
    private readonly parts: Parts<Entries>,
    private readonly form: string,
    private readonly number?: string | null,
    private readonly formerly?: string,
  ) {}

  /**
   * Offers what an earlier attempt has left, and keeps what is entered from now on. `readAgain` gives the
   * form as the gateway has it by then; null, after a message, when that can't be had.
   */
  async open(form: FieldsOf<Entries>, readAgain?: ReadAgain<Entries>): Promise<void> {
    await this.restore(form);
    this.follow(form);
    this.readAgain = readAgain;
  }

  /**
   * Brings back what an earlier attempt has left, if the user wants it; tells whether it did. What the
   * user is asked may depend on what was left.
   */
  async restore(
    form: FieldsOf<Entries>,
    question: (left: Entries) => string = restoration,
  ): Promise<boolean> {
    const key = await keyOf(this.form, this.number);
    if (this.formerly) await move(await keyOf(this.formerly), key);
    this.kept = new KeptText(key);
    this.abandoned = new KeptText(abandonedPrefix + key);
    await Promise.all([this.kept.read(), this.abandoned.read()]);
    const stored = this.copyOf(form);
    this.began = { form: stored, isSent: false };
    // Nobody is asked about a form that was left.
    if (!this.kept.text || this.isClosed) return false;

    const { now, ...notes } = keptIn(this.kept.text, stored);
    Object.assign(this, notes);
    const merged = JSON.stringify(this.merge(now, stored, JSON.parse).form);
    // A list stays whole, also where the form has only worked something out in it, and others have changed it.
    const isConflict =
      this.number &&
      (this.merge(now, stored, this.written).isConflict ||
        this.merge(merged, stored, this.written).hasOthers);
    const left = JSON.parse(!this.number || isConflict ? now : merged);
    this.learn(stored);
    const isSaved = this.number && this.areAlike(JSON.stringify(left), stored);
    const revived = this.parts.revive(left);
    if (isSaved || !(await this.ask(isConflict ? conflict : question(revived)))) {
      await this.giveUp();
      return false;
    }
    for (const name of Object.keys(left)) (form as Fields)[name] = (revived as Fields)[name];
    return true;
  }

  /** The user begins anew. A new record that was sent may be there all the same. */
  private async giveUp(): Promise<void> {
    const abandoned = (!this.number && this.sent) || this.abandoned!.text;
    await this.forget();
    await this.abandoned!.write(abandoned);
  }

  /** Who gives no answer doesn't want to lose them. */
  private async ask(question: string): Promise<boolean> {
    return (await chosenSide(question, { leftTitle: '放弃', rightTitle: '恢复' })) !== false;
  }

  /**
   * Keeps a form of records from the user's first entry on: until then it only completes itself. It may go on
   * with what another form has kept.
   */
  follow(form: FieldsOf<Entries>): void {
    if (!this.kept?.text) this.first = null;
    this.hasEntries = false;
    this.read = () => this.copyOf(form);
    if (this.isClosed) return;
    // Who leaves again without an entry isn't asked a second time about what others have saved.
    this.keep();
    clearInterval(this.timer);
    this.timer = setInterval(this.keep, intervalMs);
    // A browser in the background may be ended before the next look.
    document.addEventListener('visibilitychange', this.keep);
    for (const type of entryEvents) addEventListener(type, this.noticeEntry, true);
  }

  /** The user has entered all that the form was opened with. */
  noteEntered(): void {
    this.first = '{}';
    this.hasEntries = true;
  }

  /** The form was opened with what the gateway got last, and not as it has it now. */
  noteSaved(): void {
    this.began.isSent = true;
  }

  /** The form as the gateway had it when it was read last: in a save, right before that. */
  get stored(): Entries {
    return this.parts.revive(JSON.parse(this.began.form));
  }

  /**
   * Sends the form when the phone has noted it, and gives the answer; undefined when nothing was sent,
   * after a message or since the user wants to keep what somebody else has saved.
   */
  async save<A extends Answer>(send: () => Promise<A>): Promise<A | undefined> {
    if (!(await this.mayReplace())) return undefined;
    // Without an entry before it, all that the form has come to is news to the gateway.
    this.first ??= this.began.form;
    const { sent: before } = this;
    const form = this.read();
    this.sent = form;
    await this.keep();
    const answer = await send();
    const outcome = outcomeOf(answer);
    if (outcome === 'saved') {
      this.began = { form, isSent: true };
      await this.forget();
    }
    if (outcome === 'refused') {
      this.sent = before;
      await this.keep();
    }
    return answer;
  }

  /** Whether the gateway has nothing by now that the user doesn't know of, or may lose it. */
  private async mayReplace(): Promise<boolean> {
    const { readAgain } = this;
    if (!readAgain) return true;
    let hasOthers = false;
    const stored = await readStored(async (unread) => {
      const now = await readAgain(unread);
      if (!now) return null;
      const copy = this.copyOf(now);
      ({ hasOthers } = this.merge(this.read(), copy, this.written));
      // Where there was nothing before, a refusal says so again, unless a save may have arrived.
      if (!hasOthers && this.sent === null) unread.clear();
      return copy;
    });
    if (stored === null) return false;
    if (hasOthers && !(await userAgrees(replacement))) return false;
    this.learn(stored);
    return true;
  }

  /**
   * Notes what the gateway has now. Once that has changed, nothing that was sent before is on its way any more,
   * and wherever the form differs, the user wants it so.
   */
  private learn(stored: string): void {
    const before = { ...this.began, form: this.written(this.began.form) };
    if (this.number && !mayBecome(before, this.written(stored))) {
      this.first = stored;
      this.sent = null;
    }
    this.began = { form: stored, isSent: false };
  }

  /**
   * What the last save has sent without an answer, so that the gateway may have it; also one of an earlier
   * new record, before the user began anew. For that `present` stands in, if it is given: whoever begins
   * anew may enter somebody else, and only what is like the present entries is the same.
   */
  unanswered(present?: FieldsOf<Entries>): FieldsOf<Entries> | null {
    const abandoned = this.abandoned?.text;
    if (!this.sent && abandoned && present) return present;
    const save = this.sent ?? abandoned;
    return save ? this.parts.revive(JSON.parse(save)) : null;
  }

  /** Whether the form has something by now that the gateway neither had nor was sent. */
  get hasNews(): boolean {
    return !this.areAlike(this.sent ?? this.began.form, this.read());
  }

  /** Ends the watch with a last look. After a save that wasn't confirmed the lists are read again. */
  close(): void {
    this.keep();
    clearInterval(this.timer);
    document.removeEventListener('visibilitychange', this.keep);
    this.isClosed = true;
    for (const type of entryEvents) removeEventListener(type, this.noticeEntry, true);
    if (this.sent) CommonTools.refreshStream.add(true);
  }

  /** The entries are saved, or not wanted. What is entered after that is kept again. */
  async forget(): Promise<void> {
    this.first = null;
    this.sent = null;
    this.hasEntries = false;
    await Promise.all([this.kept?.write(null), this.abandoned?.write(null)]);
  }

  private noticeEntry = (event: Event): void => {
    if (this.hasEntries) return;
    const before = this.read();
    const begin = () => {
      this.first ??= before;
      this.hasEntries = true;
    };
    if (isEntry(event)) begin();
    else if (isOnForm(event)) setTimeout(() => this.read() !== before && begin());
  };

  private keep = async (): Promise<void> => {
    const { first, began, sent } = this;
    if (first === null) return;
    const now = this.read();
    // That it was sent without an answer is known to the phone only.
    const isNews = sent !== null || first !== now;
    await this.kept?.write(isNews ? textOf({ now, first, began, sent }) : null);
  };

  /** These parts of a form, and what they were filled in from. */
  private copyOf(form: object): string {
    const names = [...Object.keys(new this.parts()), ...(sourcesKey in form ? [sourcesKey] : [])];
    const fields = names.map((name) => [name, (form as Fields)[name]]);
    // A record by itself would be written as the gateway gets it.
    return JSON.stringify(structuredClone(Object.fromEntries(fields)));
  }

  /** What of a copy the gateway gets to know. */
  private written = (copy: string): Fields =>
    JSON.parse(JSON.stringify(this.parts.revive(JSON.parse(copy))));

  private areAlike = (a: string, b: string): boolean =>
    areSimilar(this.written(a), this.written(b));

  private merge(now: string, stored: string, parse: (copy: string) => Fields) {
    const { began, first, sent } = this;
    const versions = [began, { form: first ?? began.form, isSent: false }];
    if (sent) versions.push({ form: sent, isSent: true });
    const parsed = versions.map(({ form, isSent }) => ({ form: parse(form), isSent }));
    return mergeChanges(parse(now), parse(stored), parsed);
  }
}

const entryEvents = ['input', 'click'];

/** Whether the user types, or takes what a dialog or another screen offers, which may come a moment later. */
function isEntry({ type, target }: Event): boolean {
  const button = (target as Element).closest('button');
  const name = button?.ariaLabel ?? button?.textContent ?? '';
  if (type === 'input' || ['确定', '保存'].includes(name)) return true;
  return !['取消', '放弃'].includes(name) && !!button?.closest('dialog');
}

/** What a tap there changes at once, the user has changed. On the way to its next step a form completes itself. */
const isOnForm = ({ target }: Event) => !(target as Element).closest('footer, ol, [role=tablist]');
