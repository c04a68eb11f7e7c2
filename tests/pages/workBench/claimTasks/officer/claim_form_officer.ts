// What officers do with any form of a claim that has a draft.
import type { Fields } from '../../../../../gateway/proposals';
import { loseAnswers, refuseAt } from '../../../../support/gateway';
import { type Pick, pickAmount } from '../../../../support/random_officer';
import { ClaimOfficer } from './claim_officer';

export abstract class ClaimFormOfficer extends ClaimOfficer {
  private chance: Pick = (choices) => choices[0]!;

  /** Opens it as the gateway has it now, in place of what was open. */
  protected abstract override open(): Promise<void>;
  /** Fills in what is still missing. */
  protected abstract complete(): unknown;
  protected abstract save(): Promise<unknown>;
  /** Tells whether it was submitted. */
  protected abstract submit(): Promise<boolean>;

  protected readonly pick: Pick = (choices) => this.chance(choices);

  override begin(pick: Pick): Promise<void> {
    this.chance = pick;
    return super.begin(pick);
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
      this.wantsEntries = pick([true, true, false]);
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
  ): ClaimFormOfficer['do'] {
    this.noteIn = read;
    return {
      'misses what a colleague notes': this.act((pick) => {
        const note = pickAmount(pick, 9999);
        if (note === this.note || !write(note)) return;
        this.note = note;
        this.noteColleague();
      }),
    };
  }

  protected note: number | null = null;
  private noteIn: (request: Fields) => unknown = () => null;

  protected override keepsNews(request: Fields): boolean {
    return this.noteIn(request) === this.note;
  }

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
}
