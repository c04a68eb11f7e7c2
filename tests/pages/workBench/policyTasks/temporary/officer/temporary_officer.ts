// An officer who notes proposals with a signal, one after another, and corrects them.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { TemporaryAddState } from '@/pages/workBench/policyTasks/temporary/temporary_add_state';
import { TemporaryPageState } from '@/pages/workBench/policyTasks/temporary/temporary_page_state';
import { Api } from '@/services/api/api';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import type { Fields } from '../../../../../../gateway/proposals';
import { outcomes, type SampleGateway } from '../../../../../support/gateway';
import type { Officer, Pick } from '../../../../../support/random_officer';
import { newRoute } from '../../../../../support/screens';
import { actions, areaFields, people, personOf, TemporaryForm } from './temporary_form';

const town = { administration1: '320000000000', administration4: '320832101000' };

export class TemporaryOfficer implements Officer {
  readonly faults: string[] = [];
  private readonly list = new TemporaryPageState(newRoute(), undefined);
  private page!: TemporaryAddState;
  private hand!: TemporaryForm;
  private close = () => {};
  /** Null for a new one. */
  private number: string | null = null;
  private began: Fields = {};
  /** A new one begins where the last one was. */
  private area: Fields = town;
  private restores = true;
  private isSaved = false;
  private wasSent = false;
  private hasGivenUp = false;
  /** Whether a colleague has saved something that the form doesn't know. */
  private isOutdated = false;
  /** Whether the user has agreed to replace it. */
  private replaces = false;
  private count = 0;

  constructor(private readonly gateway: SampleGateway) {
    TemporaryForm.count = 0;
  }

  async begin(pick: Pick): Promise<void> {
    vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation(
      async (question, yes, options) => {
        const isReplacement = question.includes('保存会将其覆盖');
        if (isReplacement) {
          this.isOutdated = false;
          this.replaces = true;
        }
        if (isReplacement || this.restores) return yes();
        this.startOver();
        options?.cancel?.();
      },
    );
    vi.spyOn(ShowDialogPage, 'alert').mockImplementation(async (_, yes, options) => {
      const { hand } = this;
      if (options?.title === '暂存结果') this.isSaved = true;
      else if (options?.title !== '投保人已更改' || hand.person !== hand.holder) yes();
      else options.cancelCallback!();
    });
    vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation(async (_, map) => this.show(map));
    await this.open(pick);
  }

  async finish(pick: Pick): Promise<boolean> {
    await this.save(pick);
    return this.faults.length === 0;
  }

  end(): void {
    this.close();
  }

  readonly do: Record<string, (pick: Pick) => unknown> = {
    ...Object.fromEntries(actions.map((name) => [name, (pick: Pick) => this.hand.do[name]!(pick)])),
    'chooses an area': (pick) => this.hand.chooseArea(pick),
    'enters somebody else': (pick) => this.hand.enter(pick(people)),
    'photographs a card': (pick) => this.hand.photograph(pick(people), this.page),
    'is corrected by a colleague': () => {
      const { temporaryRecords } = this.gateway.state;
      const record = temporaryRecords.get(this.number ?? '');
      if (!record) return;
      const mobile = `1370000${1000 + this.count++}`;
      temporaryRecords.set(record.reservationNo, { ...record, mobile });
      this.isOutdated = true;
      this.replaces = false;
    },
    'is interrupted': async (pick) => {
      this.restores = pick([true, true, false]);
      await this.reopen();
    },
    saves: (pick) => this.save(pick),
  };

  private async open(pick: Pick): Promise<void> {
    const numbers = [...this.gateway.state.temporaryRecords.keys()];
    this.number = pick([null, pick(numbers)]);
    this.isSaved = this.wasSent = false;
    this.restores = false;
    this.hand = new TemporaryForm(null as never);
    await this.reopen();
    this.startOver();
  }

  private startOver(): void {
    // What was sent before may be another record than what follows.
    this.hasGivenUp = this.wasSent;
    this.hand.expected = structuredClone(this.began);
    this.hand.person = this.hand.holder = personOf(this.began.appliname);
  }

  private async reopen(): Promise<void> {
    this.close();
    const { temporaryRecords } = this.gateway.state;
    if (!this.number) return this.show({ edit: true, ...town });
    const { mobile } = this.began;
    this.began = temporaryRecords.get(this.number)!;
    const { expected } = this.hand;
    if (!this.replaces && expected.mobile === mobile) expected.mobile = this.began.mobile;
    this.isOutdated = false;
    const { list } = this.list;
    const find = () => list.rows.find(({ reservationNo }) => reservationNo === this.number);
    // A colleague may have changed it since the list was read.
    if (!find()) await list.refresh();
    await this.list.edit(find()!);
    // Who has agreed to replace it may find either again.
    if (this.replaces) expected.mobile = this.page.record.mobile;
  }

  private async show(map: Fields): Promise<void> {
    this.page = new TemporaryAddState(newRoute(map), undefined);
    this.close = await this.hand.show(this.page);
    if (!this.number) this.began = this.area;
  }

  private async save(pick: Pick): Promise<void> {
    const { hand } = this;
    await hand.complete(pick);
    const count = this.gateway.state.temporaryRecords.size;
    const outcome = pick(['answered', 'answered', 'refused', 'unanswered'] as const);
    const restore = outcomes[outcome](Api.TEMPORARY_SAVE);
    const send = () => this.page.confirm().catch(() => {});
    await send();
    await this.separate(send);
    restore();
    const isNew = !this.number && !this.wasSent;
    this.wasSent ||= outcome === 'unanswered';
    // Who is interrupted in between finds it again.
    if (!this.isSaved && pick([true, false])) {
      this.restores = pick([true, false]);
      const { expected, person, holder } = hand;
      await this.reopen();
      Object.assign(hand, { expected, person, holder });
      if (!this.restores) return this.startOver();
    }
    if (!this.isSaved) await send();
    await this.separate(send);
    if (!this.isSaved) return void this.faults.push('not saved');
    const [sent] = (await this.gateway.sent(Api.TEMPORARY_SAVE)).slice(-1);
    const fault = hand.faultIn(sent!);
    const more = this.gateway.state.temporaryRecords.size - count;
    if (fault) this.faults.push(fault);
    else if (this.isOutdated) this.faults.push('what a colleague has saved is gone');
    else if (more !== (isNew ? 1 : 0) && !this.hasGivenUp) this.faults.push(`${more} more records`);
    else {
      this.area = Object.fromEntries(areaFields.map((name) => [name, sent![name]]));
      await this.open(pick);
    }
  }

  /** Another farmer than the one whom the record was made for doesn't have their phone. */
  private async separate(send: () => Promise<void>): Promise<void> {
    const { hand } = this;
    if (hand.person === hand.holder || !this.number) return;
    hand.holder = hand.person;
    if (this.began.mobile !== hand.expected.mobile) return;
    hand.expected.mobile = '';
    if (!this.isSaved) await send();
  }
}
