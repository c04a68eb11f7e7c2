// Two users who work on the same record, each with a phone of their own.
import { vi } from 'vitest';
import type { State } from '../../../gateway';
import type { Fields } from '../../../gateway/proposals';
import { loseAnswers, loseRequests, type SampleGateway } from '../../support/gateway';
import { answerQuestions } from '../../support/questions';
import type { Officer, Pick } from '../../support/random_officer';
import { signInUser } from '../../support/screens';
import type { Editor, Opened } from './editors';

/** What the two change in a form: a field, and the lines of a list. */
export interface Changeable {
  of: (form: Fields) => { record: Fields; lines: Fields[] };
  field: string;
  /** Another one of the same record. */
  beside?: string;
  /** By this field a line is known here, and this one of it is changed. */
  name: string;
  value: string;
  /** Where there may be no line to copy. */
  newLine?: () => object;
  numberOf?: (state: State) => string;
}

/** The values of a form, by the names of the field and of the lines. */
type View = Map<string, unknown>;

const areEqual = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '');

const differing = (a: View, b: View): string[] =>
  [...new Set([...a.keys(), ...b.keys()])].filter((key) => !areEqual(a.get(key), b.get(key)));

class User {
  opened: Opened | null = null;
  /** What the gateway had when this user saw it last, and what it may have got from here since. */
  seen: View[] = [];
  /** All that was sent in vain since the last answer. */
  private unanswered: View[] = [];
  /** What isn't known to be saved. */
  typed: View = new Map();
  /** Tells the form that a key was typed. */
  noticeKey = () => {};

  constructor(
    readonly code: string,
    readonly name: string,
  ) {}

  /** What somebody else has changed; nobody can tell a change back to what was there from a lost save. */
  newsIn = (now: View): string[] =>
    [...now.keys(), ...this.seen.flatMap((view) => [...view.keys()])].filter((key) =>
      this.seen.every((view) => !areEqual(view.get(key), now.get(key))),
    );

  /** The gateway may have filled in itself what was sent as a blank. */
  withoutSentBlanks = (keys: string[]): string[] =>
    keys.filter((key) => !this.unanswered.some((view) => view.has(key) && !view.get(key)));

  /** Sees what is there, which `sent` may replace without an answer. */
  see(now: View, sent?: View): void {
    this.seen = sent ? [now, sent] : [now];
    this.unanswered = sent ? [...this.unanswered, sent] : [];
  }

  /** Each save looks first what is there: that was saved, whatever becomes of it later. */
  recogniseSaved(there: View): void {
    for (const [key, value] of this.typed) {
      if (areEqual(value, there.get(key))) this.typed.delete(key);
    }
  }

  leave(): void {
    this.opened?.leave();
    this.opened = null;
  }
}

export class TwoOfficers implements Officer {
  readonly faults: string[] = [];
  private readonly users = [new User('lihua', '李华'), new User('zhoumin', '周敏')];
  /** What the gateway has. */
  private now: View = new Map();
  private asked: { question: string; isAgreed: boolean }[] = [];
  private count = 0;
  private readonly number?: string;

  constructor(
    private readonly gateway: SampleGateway,
    private readonly editor: Editor,
    private readonly changeable: Changeable,
  ) {
    this.number = changeable.numberOf?.(gateway.state);
  }

  async begin(): Promise<void> {
    this.now = await this.look();
    for (const user of this.users) user.see(this.now);
  }

  readonly do = {
    type: (pick: Pick) =>
      this.change(pick, (user, { record }) => {
        this.enter(user, record, this.changeable.field, this.changeable.field);
      }),
    'type beside': (pick: Pick) =>
      this.change(pick, (user, { record }) => {
        const { field, beside = field } = this.changeable;
        this.enter(user, record, beside, beside);
      }),
    'correct a line': (pick: Pick) =>
      this.change(pick, (user, { lines }) => {
        if (lines.length === 0) return;
        const line = pick(lines);
        this.enter(user, line, this.changeable.value, line[this.changeable.name]);
      }),
    'add a line': (pick: Pick) =>
      this.change(pick, (user, { lines }) => {
        const like = this.changeable.newLine?.() ?? pick(lines);
        const line: Fields = Object.assign(Object.create(Object.getPrototypeOf(like)), like);
        const name = `新${++this.count}`;
        line[this.changeable.name] = name;
        if (line.serialno) line.serialno = 1 + Math.max(...lines.map(({ serialno }) => serialno));
        lines.splice(pick([lines.length, 0]), 0, line);
        this.enter(user, line, this.changeable.value, name);
      }),
    'delete a line': (pick: Pick) =>
      this.change(pick, (user, { lines }) => {
        if (lines.length < 2) return;
        const [line] = lines.splice(lines.indexOf(pick(lines)), 1);
        user.typed.set(line![this.changeable.name], undefined);
      }),
    save: (pick: Pick) => this.save(pick, pick(this.users)),
    'lose an answer': (pick: Pick) => this.save(pick, pick(this.users), loseAnswers),
    'lose a request': (pick: Pick) => this.save(pick, pick(this.users), loseRequests),
  };

  async finish(pick: Pick): Promise<boolean> {
    for (const user of this.users) await this.save(pick, user);
    return this.arrivals > 0;
  }

  end(): void {
    for (const user of this.users) user.leave();
  }

  private get arrivals(): number {
    return this.gateway.requests.filter(({ url }) => url.startsWith(this.editor.url)).length;
  }

  private enter(user: User, record: Fields, field: string, key: string): void {
    // None that was there before.
    const value = 1000 + ++this.count;
    record[field] = typeof record[field] === 'string' ? String(value) : value;
    user.typed.set(key, value);
  }

  private viewOf({ form }: Opened): View {
    const { of, field, beside = field, name, value } = this.changeable;
    const { record, lines } = of(form);
    const values = lines.map((line) => [line[name], line[value]] as const);
    return new Map([[field, record[field]], [beside, record[beside]], ...values]);
  }

  private open = () => this.editor.open(this.gateway.state, this.number);

  /** What the gateway has, as somebody sees it who changes nothing. */
  private async look(): Promise<View> {
    await signInUser('guest', '访客');
    const opened = await this.open();
    opened.leave();
    return this.viewOf(opened);
  }

  private answerBy(pick: Pick): void {
    this.asked = [];
    answerQuestions((question, title) => {
      // One with a title tells of a save.
      const isAgreed = !title && pick([true, true, false]);
      if (!title) this.asked.push({ question, isAgreed });
      return isAgreed;
    });
  }

  private get warnings() {
    return this.asked.filter(({ question }) => question.startsWith('内容已有更新'));
  }

  /** Whether the user has agreed to replace what somebody else has changed. */
  private mayReplace(user: User): boolean {
    const { warnings } = this;
    const isKnown = user.seen.some((view) => differing(view, this.now).length === 0);
    if (warnings.length > 0 && isKnown) this.faults.push('was warned in vain');
    const isAgreed = warnings.some((warning) => warning.isAgreed);
    if (isAgreed) user.see(this.now);
    return isAgreed;
  }

  private async turnTo(user: User, pick: Pick): Promise<Opened> {
    await signInUser(user.code, user.name);
    if (user.opened) return user.opened;
    this.answerBy(pick);
    const { addEventListener } = window;
    const listen = vi.spyOn(window, 'addEventListener').mockImplementation((...given) => {
      const [type, listener] = given as [string, (event: object) => void];
      if (type === 'input') user.noticeKey = () => listener({ type, target: document.body });
      else if (type !== 'click') addEventListener.apply(window, given);
    });
    user.opened = await this.open().finally(() => listen.mockRestore());
    this.checkOpened(user, this.viewOf(user.opened));
    return user.opened;
  }

  private checkOpened(user: User, shown: View): void {
    const news = user.newsIn(this.now);
    const protectedNews = user.withoutSentBlanks(news);
    const mayReplace = this.mayReplace(user);
    if (this.asked.some(({ isAgreed }) => !isAgreed)) user.typed.clear();
    for (const key of new Set([...differing(shown, this.now), ...user.typed.keys()])) {
      const isTyped = user.typed.has(key);
      const right = isTyped ? user.typed.get(key) : this.now.get(key);
      // From now on all of it is what the user wants.
      if (mayReplace) user.typed.set(key, shown.get(key));
      if (mayReplace) continue;
      if (!areEqual(shown.get(key), right)) {
        this.faults.push(isTyped ? 'an entry has gone' : "somebody else's change isn't shown");
      } else if (protectedNews.includes(key) && !areEqual(right, this.now.get(key))) {
        this.faults.push("somebody else's change was replaced in the form");
      }
    }
    const { field, beside = field } = this.changeable;
    const isStored = (key: string) => areEqual(shown.get(key), this.now.get(key));
    const isTheirs = (key: string) => protectedNews.includes(key) && isStored(key);
    const fields = [field, beside];
    if (!mayReplace && fields.some(isTheirs) && !fields.every(isStored))
      this.faults.push('a record was put together of two');
    user.see(this.now);
  }

  private async change(
    pick: Pick,
    change: (user: User, parts: ReturnType<Changeable['of']>) => void,
  ): Promise<void> {
    const user = pick(this.users);
    const { form } = await this.turnTo(user, pick);
    user.noticeKey();
    change(user, this.changeable.of(form));
    // The page may be ended at any moment.
    if (pick([true, false])) user.leave();
  }

  private async save(pick: Pick, user: User, lose?: (url: string) => () => void): Promise<void> {
    const opened = await this.turnTo(user, pick);
    const news = user.newsIn(this.now);
    const protectedNews = user.withoutSentBlanks(news);
    const { arrivals: before, now: was } = this;
    this.answerBy(pick);
    const stop = lose?.(this.editor.url);
    // Without an answer it fails.
    await Promise.allSettled([opened.save()]);
    stop?.();
    const mayReplace = this.mayReplace(user);
    const sent = this.viewOf(opened);
    const wasSent = this.warnings.every(({ isAgreed }) => isAgreed);
    if (wasSent) user.recogniseSaved(was);
    // Other fields follow what was typed.
    for (const key of differing(sent, was)) {
      if (mayReplace || !news.includes(key)) user.typed.set(key, sent.get(key));
    }
    if (lose && wasSent) user.see(was, sent);
    if (this.arrivals === before) return;
    this.now = await this.look();
    if (differing(sent, this.now).length > 0) this.faults.push("what was saved isn't there");
    const isReplaced = protectedNews.some((key) => !areEqual(this.now.get(key), was.get(key)));
    if (isReplaced && !mayReplace) this.faults.push("somebody else's change was replaced unasked");
    if (lose) return;
    user.see(this.now);
    user.typed.clear();
    user.leave();
  }
}
