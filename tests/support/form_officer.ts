// What officers do at every form: they answer questions, leave what isn't saved and come back to it, and work on
// records that colleagues change. They remember what the form should say, and compare it with what goes out.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import type { Fields } from '../../gateway/proposals';
import { loseAnswers, refuseAt, type SampleGateway } from './gateway';
import { answerQuestions } from './questions';
import type { Officer, Pick } from './random_officer';

/** What may become of what an endpoint is asked, until the returned function is called. */
const outcomes = {
  answered: (_url: string) => () => {},
  refused: refuseAt,
  unanswered: loseAnswers,
};

/** Answers what a form asks, and remembers what that says of it. */
export abstract class AskedOfficer {
  readonly faults: string[] = [];
  /** What the officer was asked, until somebody empties the list. */
  protected questions: string[] = [];
  /** Whether they want back what was entered and never saved, and whether the form has it. */
  protected wantsEntries = true;
  protected hasRestored = false;
  /** Whether a colleague has saved something that the officer neither sees nor has agreed to replace. */
  protected isOutdated = false;
  /** Whether they have agreed to replace what a colleague has saved. */
  protected replaces = false;

  /** Only alerts have a title. */
  protected agreesTo(question: string, _title?: string): boolean {
    this.questions.push(question);
    if (question.includes('已有更新')) {
      if (!this.isOutdated && this.isComparable)
        this.faults.push('own entries pass for somebody else’s');
      this.isOutdated = false;
      this.replaces ||= question.includes('是否继续保存');
    }
    if (!question.includes('恢复')) return true;
    this.hasRestored = this.wantsEntries;
    if (!this.wantsEntries) this.startOver();
    return this.wantsEntries;
  }

  /** A colleague has just saved the same record. */
  protected noteColleague(): void {
    this.isOutdated = true;
    this.replaces = false;
  }

  /** Whether the gateway's record can be told from one that somebody else has changed. */
  protected get isComparable(): boolean {
    return true;
  }

  /** Forgets what was entered since the form was opened. */
  protected startOver(): void {}
}

export abstract class FormOfficer extends AskedOfficer implements Officer {
  /** Whether a save has closed the form since it was opened. */
  protected isClosed = false;
  /** Waits for what the latest answer to a question has set off. */
  protected afterAnswer!: () => Promise<unknown>;
  private checked = 0;

  constructor(protected readonly gateway: SampleGateway) {
    super();
  }

  abstract readonly do: Officer['do'];

  /** Where the form is saved. */
  protected abstract readonly url: string;

  /** Opens the form that the officer begins with. */
  protected abstract open(pick: Pick): Promise<unknown>;
  abstract finish(pick: Pick): Promise<boolean>;
  /** Ends the page. */
  abstract end(): void;

  /** What is wrong with what was sent. */
  protected abstract faultIn(request: Fields): string | null | undefined;

  async begin(pick: Pick): Promise<void> {
    this.afterAnswer = answerQuestions(
      (question, title) => this.agreesTo(question, title),
      (question) => this.thinkAbout(question),
    );
    for (const close of ['pop', 'popRefresh', 'popRefreshPage', 'popToPage'] as const) {
      vi.spyOn(RouterUtil, close).mockImplementation(() => {
        this.isClosed = true;
      });
    }
    await this.open(pick);
  }

  /** Some questions are answered only when what asks them has ended. */
  protected thinkAbout(_question: string): Promise<unknown> | undefined {
    return undefined;
  }

  /** Lets the gateway do what it is asked, refuse it, or do it without an answer; gives which it was. */
  protected async attempt(pick: Pick, save: () => Promise<unknown>) {
    const outcome = pick(['answered', 'answered', 'refused', 'unanswered'] as const);
    const restore = outcomes[outcome](this.url);
    await save().catch(() => {});
    restore();
    return outcome;
  }

  /** Looks at all that has gone out since the last look. */
  protected async check(): Promise<void> {
    const sent = await this.gateway.sent(this.url);
    for (const request of sent.slice(this.checked)) {
      const isLost = this.isOutdated && !this.keepsNews(request);
      const fault = isLost ? 'what a colleague has saved is lost unasked' : this.faultIn(request);
      if (fault) this.faults.push(fault);
    }
    this.checked = sent.length;
  }

  /** Whether a request has what the colleague has changed. */
  protected keepsNews(_request: Fields): boolean {
    return false;
  }
}
