// An officer who notes proposals with a signal, one after another, and corrects them.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { TemporaryAddState } from '@/pages/workBench/policyTasks/temporary/temporary_add_state';
import { TemporaryPageState } from '@/pages/workBench/policyTasks/temporary/temporary_page_state';
import { Api } from '@/services/api/api';
import type { Fields } from '../../../../../../gateway/proposals';
import { partOf } from '../../../../../support/difference';
import { FormOfficer } from '../../../../../support/form_officer';
import type { Pick } from '../../../../../support/random_officer';
import { newRoute } from '../../../../../support/screens';
import { actions, areaFields, people, personOf, TemporaryForm } from './temporary_form';

const town = { administration1: '320000000000', administration4: '320832101000' };

export class TemporaryOfficer extends FormOfficer {
  protected readonly url = Api.TEMPORARY_SAVE;
  private readonly list = new TemporaryPageState(newRoute(), undefined);
  private page!: TemporaryAddState;
  private form!: TemporaryForm;
  private close = () => {};
  /** Null for a new one. */
  private number: string | null = null;
  private began: Fields = {};
  /** A new one begins where the last one was. */
  private area: Fields = town;
  private wasSent = false;
  private hasGivenUp = false;
  private count = 0;

  override begin(pick: Pick): Promise<void> {
    TemporaryForm.count = 0;
    vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation(async (_, map) => this.show(map));
    return super.begin(pick);
  }

  protected override agreesTo(question: string, title?: string) {
    // The other button goes on to the plots.
    if (title === '暂存结果') return false;
    if (title === '投保人已更改') return this.form.person !== this.form.holder;
    return super.agreesTo(question);
  }

  async finish(pick: Pick): Promise<boolean> {
    await this.save(pick);
    return this.faults.length === 0;
  }

  end(): void {
    this.close();
  }

  readonly do: Record<string, (pick: Pick) => unknown> = {
    ...Object.fromEntries(actions.map((name) => [name, (pick: Pick) => this.form.do[name]!(pick)])),
    'chooses an area': (pick) => this.form.chooseArea(pick),
    'enters somebody else': (pick) => this.form.enter(pick(people)),
    'photographs a card': (pick) => this.form.photograph(pick(people), this.page),
    'is corrected by a colleague': () => {
      const { temporaryRecords } = this.gateway.state;
      const record = temporaryRecords.get(this.number ?? '');
      if (!record) return;
      const mobile = `1370000${1000 + this.count++}`;
      temporaryRecords.set(record.reservationNo, { ...record, mobile });
      this.noteColleague();
    },
    'is interrupted': async (pick) => {
      this.wantsEntries = pick([true, true, false]);
      await this.reopen();
    },
    saves: (pick) => this.save(pick),
  };

  protected async open(pick: Pick): Promise<void> {
    const numbers = [...this.gateway.state.temporaryRecords.keys()];
    this.number = pick([null, pick(numbers)]);
    this.wasSent = this.replaces = this.wantsEntries = false;
    this.form = new TemporaryForm();
    await this.reopen();
    this.startOver();
  }

  protected override startOver(): void {
    // What was sent before may be another record than what follows.
    this.hasGivenUp = this.wasSent;
    this.form.expected = structuredClone(this.began);
    this.form.person = this.form.holder = personOf(this.began.appliname);
  }

  private async reopen(): Promise<void> {
    this.close();
    this.isClosed = false;
    const { temporaryRecords } = this.gateway.state;
    if (!this.number) return this.show({ edit: true, ...town });
    const { mobile } = this.began;
    this.began = temporaryRecords.get(this.number)!;
    const { expected } = this.form;
    const { mobile: own } = expected;
    if (!this.replaces && own === mobile) expected.mobile = this.began.mobile;
    const { list } = this.list;
    const find = () => list.rows.find(({ reservationNo }) => reservationNo === this.number);
    // A colleague may have changed it since the list was read.
    if (!find()) await list.refresh();
    this.questions = [];
    await this.list.edit(find()!);
    // Who takes back what collides with a colleague's correction takes back all of it.
    const collides = this.questions.some((question) => question.includes('已有更新'));
    if (collides && this.wantsEntries) expected.mobile = own;
    this.isOutdated = false;
    // Who has agreed to replace it may find either again.
    if (this.replaces) expected.mobile = this.page.record.mobile;
  }

  private async show(map: Fields): Promise<void> {
    this.page = new TemporaryAddState(newRoute(map), undefined);
    this.close = await this.form.show(this.page);
    if (!this.number) this.began = this.area;
  }

  private async save(pick: Pick): Promise<void> {
    const { form } = this;
    const { temporaryRecords } = this.gateway.state;
    await form.complete(pick);
    await this.startAnother();
    const { size: count } = temporaryRecords;
    const outcome = await this.attempt(pick, () => this.send());
    const isNew = !this.number && !this.wasSent;
    this.wasSent ||= outcome === 'unanswered';
    // Who is interrupted in between finds it again.
    if (!this.isClosed && pick([true, false])) {
      this.wantsEntries = pick([true, false]);
      const { expected, person, holder } = form;
      await this.reopen();
      Object.assign(form, { expected, person, holder });
      if (!this.wantsEntries) return this.startOver();
    }
    if (!this.isClosed) await this.send();
    if (!this.isClosed) this.faults.push('not saved');
    const more = temporaryRecords.size - count;
    if (more !== (isNew ? 1 : 0) && !this.hasGivenUp) this.faults.push(`${more} more records`);
    if (this.faults.length > 0) return;
    this.area = partOf(form.expected, areaFields);
    await this.open(pick);
  }

  /** Another farmer than the one whom a record was made for gets a new one, without their phone. */
  private async startAnother(): Promise<void> {
    const { form } = this;
    if (!this.number || form.person === form.holder) return;
    await this.page.confirm();
    this.number = null;
    this.isOutdated = false;
    form.holder = form.person;
    form.expected.mobile = '';
    this.began = this.area;
  }

  private async send(): Promise<void> {
    await this.page.confirm().catch(() => {});
    await this.check();
  }

  protected faultIn(request: Fields) {
    return this.form.faultIn(request);
  }
}
