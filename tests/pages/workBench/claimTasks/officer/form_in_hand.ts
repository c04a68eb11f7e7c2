// What officers do with any form that has a draft. They remember what must go out.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { findClaim } from '../../../../../gateway/claims';
import type { Fields } from '../../../../../gateway/proposals';
import { loseAnswers, refuseAt, type SampleGateway } from '../../../../support/gateway';
import { type Officer, type Pick, pickAmount } from '../../../../support/random_officer';

export abstract class FormInHand implements Officer {
  readonly faults: string[] = [];
  /** Whether what an earlier attempt has left was offered and taken. */
  protected hasRestored = false;
  /** What the officer was asked. */
  protected questions: string[] = [];
  private wantsRestored = true;
  private checked = 0;
  /** What a colleague has noted last, unless the officer was asked since. */
  protected note: number | null = null;
  private chance: Pick = (choices) => choices[0]!;

  /** Where it is saved. */
  protected abstract readonly url: string;

  constructor(
    protected readonly registno: string,
    protected readonly gateway: SampleGateway,
  ) {}

  /** Opens it as the gateway has it now, in place of what was open. */
  protected abstract open(): Promise<void>;
  abstract end(): void;
  /** Fills in what is still missing. */
  protected abstract complete(): unknown;
  protected abstract save(): Promise<unknown>;
  /** Tells whether it was submitted. */
  protected abstract submit(): Promise<boolean>;
  protected abstract faultIn(request: Fields): string | undefined;

  /** Whether the gateway's record can be told from one that somebody else has changed. */
  protected get isComparable(): boolean {
    return true;
  }

  protected readonly pick: Pick = (choices) => this.chance(choices);

  protected get claim() {
    return findClaim(this.gateway.state, this.registno)!;
  }

  /** Ends with what the user has confirmed last. */
  protected confirmed: Promise<unknown> = Promise.resolve();

  async begin(pick: Pick): Promise<void> {
    this.chance = pick;
    vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation(
      async (question, yes, { cancel } = {}) => {
        if (!this.agreesTo(question)) return cancel?.();
        // Who asks this has finished when the user taps.
        if (question.includes('确认提交')) {
          this.confirmed = new Promise((resolve) => setTimeout(resolve)).then(yes);
        } else yes();
      },
    );
    for (const leave of ['pop', 'popRefreshPage', 'popToPage'] as const) {
      vi.spyOn(RouterUtil, leave).mockReturnValue();
    }
    await this.open();
  }

  private agreesTo(question: string): boolean {
    this.questions.push(question);
    const isOthers = question.includes('已有更新');
    if (isOthers && this.note === null && this.isComparable) {
      this.faults.push('own entries pass for somebody else’s');
    }
    if (isOthers) this.note = null;
    if (!question.includes('恢复')) return true;
    this.hasRestored = this.wantsRestored;
    return this.wantsRestored;
  }

  async finish(pick: Pick): Promise<boolean> {
    this.chance = pick;
    await this.complete();
    const isSubmitted = await this.submit();
    await this.check();
    return isSubmitted;
  }

  protected act(act: (pick: Pick) => unknown) {
    return async (pick: Pick) => {
      this.chance = pick;
      this.wantsRestored = pick([true, true, false]);
      await act(pick);
    };
  }

  readonly do: Record<string, (pick: Pick) => unknown> = {
    'saves a draft and opens it again': this.act(async () => {
      await this.saveDraft();
      await this.open();
    }),
    'is interrupted': this.act(() => this.open()),
    'is refused': this.act(async () => {
      const relent = refuseAt(this.url);
      await this.saveDraft();
      relent();
    }),
    'hears nothing of a draft': this.act(() => this.hearNothing(() => this.saveDraft())),
  };

  /**
   * `write` notes a number where the form has no field for it, if there is anything yet, and `read` finds it
   * in a request.
   */
  protected withColleague(
    write: (note: number) => boolean,
    read: (request: Fields) => unknown,
  ): FormInHand['do'] {
    this.noteIn = read;
    return {
      'misses what a colleague notes': this.act((pick) => {
        const note = pickAmount(pick, 9999);
        if (write(note)) this.note = note;
      }),
    };
  }

  private noteIn: (request: Fields) => unknown = () => null;

  protected async hearNothing(send: () => Promise<unknown>): Promise<void> {
    const relent = loseAnswers(this.url);
    await send().catch(() => {});
    relent();
    await this.check();
  }

  private async saveDraft(): Promise<void> {
    await this.complete();
    await this.save();
    await this.check();
  }

  /** Compares what has gone out since the last look. */
  protected async check(): Promise<void> {
    const sent = await this.gateway.sent(this.url);
    for (const request of sent.slice(this.checked)) {
      const isLost = this.note !== null && this.noteIn(request) !== this.note;
      const fault = isLost ? 'a colleague’s note is lost unasked' : this.faultIn(request);
      if (fault) this.faults.push(fault);
    }
    this.checked = sent.length;
  }
}
