// What a user has entered into a form and not saved yet.
//
// The browser may be ended at any moment, and an answer may get lost. What was typed survives both, and
// never passes for somebody else's change:
//
// - From the first entry on the form lies on the phone, whole and with all that it has worked out. So it
//   must not remember anything about its entries elsewhere.
// - Every save runs through `save`, which notes there what goes out before it does. Until an answer comes
//   the gateway may have it, also after a restart.
// - Before a save the gateway's form is read once more: nobody replaces unasked what somebody else has saved
//   meanwhile.
// - Whoever opens the form again gets it as the gateway has it now, with what was entered since. Unless the
//   gateway has that too, the user is asked, and warned where somebody else has changed the same.
import { CacheManager } from '@/controller/cache/cache_manager';
import { CommonTools } from '@/controller/event/common_tools';
import { underOverlay } from '@/controller/event/loading_event';
import { Alert } from '@/utils/alert';
import type { FieldsOf } from '@/utils/assign';
import { sourcesKey } from '@/utils/filled_in';
import { LogUtil } from '@/utils/log_util';
import { areSimilar, hasArrived, isOwn, mergeChanges } from '@/utils/merge_changes';
import { storageMessage } from '@/utils/storage_full';
import { answerTo, userAgrees } from './answer_to';
import { entriesIn, type Fields, keyOf, move, type Parts } from './kept_entries';
import { ShowDialogPage } from './show_dialog_page';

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
const conflict = '内容已有更新，恢复上次未保存的内容会将其覆盖。是否恢复？';
const replacement =
  '内容已有更新，保存会将其覆盖。是否继续保存？\n' +
  '如需保留更新的内容，请选择“取消”，返回后重新打开。';

/** With this the keys begin of what was sent, and given up before anybody knew whether it had arrived. */
const abandonedPrefix = 'ABANDONED_';

/** At most this much of the typing is lost. */
const intervalMs = 1000;

export class UnsavedEntries<Entries extends object> {
  private readonly box = CacheManager.openOffline();
  private key = '';
  /** The form as the gateway had it, in JSON like all that follows. */
  private began = '';
  /** The form at the user's first entry, when it had completed itself; null until there is something to keep. */
  private first: string | null = null;
  /** Each save since then that wasn't answered: the gateway may have it. */
  private unansweredSaves: string[] = [];
  /** What this screen has sent, unless it was refused. */
  private sent: string[] = [];
  private kept: string | null = null;
  private abandonedSave: string | null = null;
  private timer?: ReturnType<typeof setInterval>;
  private isClosed = false;

  /** Whether the user has entered anything into the form that is kept now. */
  hasEntries = false;

  /** Whether the form opens as the phone has it: the gateway may have got what was sent since then. */
  isOffline = false;

  private read = (): string => '{}';

  /** Whether the gateway still has what the phone knows of, or may lose it. */
  private mayReplace = async (): Promise<boolean> => true;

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
  async open(
    form: FieldsOf<Entries>,
    readAgain?: () => Promise<FieldsOf<Entries> | null>,
  ): Promise<void> {
    await this.restore(form);
    this.follow(form);
    if (!readAgain) return;
    this.mayReplace = async () => {
      const now = await underOverlay(readAgain);
      return now !== null && this.askToReplace(this.copyOf(now));
    };
  }

  private async askToReplace(stored: string): Promise<boolean> {
    const asWritten = (text: string) => this.written(JSON.parse(text));
    const [began, next, now] = [this.began, this.read(), stored].map(asWritten);
    const isStillOwn = isOwn(began, this.sent.map(asWritten), next, now);
    if (!isStillOwn && !(await userAgrees(replacement))) return false;
    this.began = stored;
    // What was there before this comes back only by somebody else's hand.
    const hasCome = (save: string) => hasArrived(asWritten(save), asWritten(save), now);
    const known = isStillOwn ? this.sent.findLast(hasCome) : stored;
    if (!known) return true;
    this.first = known;
    this.sent.fill(known);
    this.unansweredSaves.fill(known);
    return true;
  }

  /** The form as the gateway had it when it was read last: in a save, right before that. */
  get stored(): Entries {
    return this.parts.revive(JSON.parse(this.began));
  }

  /**
   * Brings back what an earlier attempt has left, if the user wants it; tells whether it did. What the
   * user is asked may depend on what was left.
   */
  async restore(
    form: FieldsOf<Entries>,
    question: (left: Entries) => string = restoration,
  ): Promise<boolean> {
    this.key = await keyOf(this.form, this.number);
    this.began = this.copyOf(form);
    const stored: Fields = JSON.parse(this.began);
    if (this.formerly) await move(await keyOf(this.formerly), this.key);
    this.kept = await this.box.get<string>(this.key);
    this.abandonedSave = await this.box.get<string>(abandonedPrefix + this.key);
    // Nobody is asked about a form that was left.
    if (!this.kept || this.isClosed) return false;

    const { now: mine, began, bases } = entriesIn(this.kept, this.began);
    const sent = bases.slice(1);
    const restored = this.number ? (mergeChanges(mine, stored, bases, began) as Fields) : mine;
    const revived = this.parts.revive(restored);
    // The same as the gateway gets to know it.
    const [before, next, there, ...saves] = [began, restored, stored, ...sent].map((copy) =>
      this.written(copy),
    );
    const isSaved =
      areSimilar(restored, stored) ||
      (areSimilar(mine, sent.at(-1)) && hasArrived(saves.at(-1), next, there));
    const isKnown = !this.number || [began, ...bases].some((copy) => areSimilar(copy, stored));
    const isOthers = !isKnown && !isOwn(before, saves, next, there);
    if (isSaved || !(await this.ask(isOthers ? conflict : question(revived)))) {
      await this.giveUp(sent.at(-1));
      return false;
    }
    for (const name of Object.keys(restored)) (form as Fields)[name] = (revived as Fields)[name];
    // Where the form is as the gateway has it now, that tells what has become of them.
    const isCurrent = this.number && !this.isOffline;
    this.unansweredSaves = isCurrent ? [] : sent.map((save) => JSON.stringify(save));
    this.sent.push(...this.unansweredSaves);
    this.first = this.number ? this.began : JSON.stringify(bases[0]);
    return true;
  }

  /** The user begins anew. A new record that was sent may be there all the same. */
  private async giveUp(sent?: Fields): Promise<void> {
    const abandoned = sent && !this.number ? JSON.stringify(sent) : this.abandonedSave;
    await this.forget();
    this.abandonedSave = abandoned;
    if (!abandoned) return;
    const kept = this.box.save(abandonedPrefix + this.key, abandoned);
    await kept.catch((error) => LogUtil.get().warning(error));
  }

  /** Who gives no answer doesn't want to lose them. */
  private async ask(question: string): Promise<boolean> {
    const answer = await answerTo((yes, no) =>
      ShowDialogPage.showCommonDialog(question, yes, { cancel: no }),
    );
    return answer !== false;
  }

  /**
   * Keeps a form of records from the user's first entry on: until then it only completes itself. It may go on
   * with what another form has kept.
   */
  follow(form: FieldsOf<Entries>): void {
    if (!this.kept) {
      this.rest();
      this.first = null;
    }
    this.hasEntries = false;
    this.read = () => this.copyOf(form);
    // Who leaves again without an entry isn't asked a second time about what others have saved.
    if (this.first !== null && !this.isClosed) this.keep();
    for (const type of entryEvents) {
      if (!this.isClosed) addEventListener(type, this.noticeEntry, true);
    }
  }

  /** The form was opened with what the gateway got last, and not as it has it now. */
  noteSaved(): void {
    this.sent.push(this.began);
  }

  /**
   * Sends the form when the phone has noted it, and gives the answer; undefined when nothing was sent,
   * after a message or since the user wants to keep what somebody else has saved.
   */
  async save<A extends Answer>(send: () => Promise<A>): Promise<A | undefined> {
    if (!(await this.mayReplace())) return undefined;
    // Without an entry before it, all that the form has come to is news to the gateway.
    this.first ??= this.began;
    const copy = this.read();
    this.unansweredSaves.push(copy);
    this.sent.push(copy);
    await this.keep();
    const answer = await send();
    const outcome = outcomeOf(answer);
    if (outcome === 'saved') await this.forget();
    if (outcome === 'refused') {
      this.unansweredSaves.pop();
      this.sent.pop();
      await this.keep();
    }
    return answer;
  }

  /**
   * What the last save has sent without an answer, so that the gateway may have it; also one of an earlier
   * new record, before the user began anew. For that `present` stands in, if it is given: whoever begins
   * anew may enter somebody else, and only what is like the present entries is the same.
   */
  unanswered(present?: FieldsOf<Entries>): FieldsOf<Entries> | null {
    const last = this.unansweredSaves.at(-1);
    if (!last && this.abandonedSave && present) return present;
    const save = last ?? this.abandonedSave;
    return save ? this.parts.revive(JSON.parse(save)) : null;
  }

  /** Whether the form has something by now that the gateway neither had nor was sent. */
  get hasNews(): boolean {
    const known = this.sent.at(-1) ?? this.began;
    const [before, now] = [known, this.read()].map((text) => this.written(JSON.parse(text)));
    return !areSimilar(before, now);
  }

  /** Ends the watch with a last look. After a save that wasn't confirmed the lists are read again. */
  close(): void {
    if (this.timer) this.keep();
    this.rest();
    this.isClosed = true;
    for (const type of entryEvents) removeEventListener(type, this.noticeEntry, true);
    if (this.unansweredSaves.length > 0) CommonTools.refreshStream.add(true);
  }

  /** The entries are saved, or not wanted. What is entered after that is kept again. */
  async forget(): Promise<void> {
    this.rest();
    this.kept = null;
    this.abandonedSave = null;
    this.first = null;
    this.unansweredSaves = [];
    const keys = [this.key, abandonedPrefix + this.key];
    // What stays on a phone whose storage fails is compared with the gateway's when it comes back.
    await Promise.all(keys.map((key) => this.box.delete(key))).catch((error) =>
      LogUtil.get().warning(error),
    );
  }

  private rest(): void {
    clearInterval(this.timer);
    this.timer = undefined;
    document.removeEventListener('visibilitychange', this.keep);
  }

  private noticeEntry = (event: Event): void => {
    if (!isEntry(event)) return;
    this.hasEntries = true;
    if (this.timer) return;
    this.first ??= this.read();
    this.timer = setInterval(this.keep, intervalMs);
    // A browser in the background may be ended before the next look.
    document.addEventListener('visibilitychange', this.keep);
  };

  private keep = async (): Promise<void> => {
    const { began, first, key, unansweredSaves } = this;
    const now = this.read();
    // That it was sent without an answer is known to the phone only.
    const isNews = unansweredSaves.length > 0 || first !== now;
    const bases = [first, ...unansweredSaves];
    const text = isNews ? `{"now":${now},"began":${began},"bases":[${bases}]}` : null;
    if (text === this.kept || !key) return;
    const hasFailed = this.kept === '';
    this.kept = text;
    try {
      await (text ? this.box.save(key, text) : this.box.delete(key));
    } catch (error) {
      LogUtil.get().warning(error);
      if (!hasFailed) Alert(storageMessage(error, '填写的内容未能保留在手机上，请尽快保存'));
      // On a full phone the next look tries again.
      this.kept = '';
    }
  };

  /** These parts of a form, and what they were filled in from. */
  private copyOf(form: object): string {
    const names = [...Object.keys(new this.parts()), ...(sourcesKey in form ? [sourcesKey] : [])];
    const fields = names.map((name) => [name, (form as Fields)[name]]);
    // A record by itself would be written as the gateway gets it.
    return JSON.stringify(structuredClone(Object.fromEntries(fields)));
  }

  /** What of a copy the gateway gets to know. */
  private written(copy: Fields): unknown {
    return JSON.parse(JSON.stringify(this.parts.revive(copy)));
  }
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
