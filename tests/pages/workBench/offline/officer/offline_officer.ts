// An officer who collects proposals without a signal, farmer after farmer, corrects them from two screens, and
// uploads them on a weak signal.
import { expect, vi } from 'vitest';
import { CacheType } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { OfflineDetailPageState } from '@/pages/workBench/offline/offline_detail_page_state';
import { proposalUpload } from '@/pages/workBench/offline/proposal_upload';
import { TemporaryAddState } from '@/pages/workBench/policyTasks/temporary/temporary_add_state';
import { Api } from '@/services/api/api';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { keepPhoto } from '@/services/workbench/offline/phone_photos';
import { safeStr } from '@/utils/json_analytic';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import type { Fields } from '../../../../../gateway/proposals';
import { difference } from '../../../../support/difference';
import { loseAnswers, refuseAt, type SampleGateway } from '../../../../support/gateway';
import type { Officer, Pick } from '../../../../support/random_officer';
import { newRoute } from '../../../../support/screens';
import {
  actions,
  people,
  personOf,
  TemporaryForm,
} from '../../policyTasks/temporary/officer/temporary_form';

interface Kept {
  record: Fields;
  person: string;
  photos: string[];
  plots: string[];
  /** Corrections that were typed and not kept yet. */
  pending?: Fields;
}

const area = { administration1: '320000000000', administration4: '320832101000' };

/** What a new record doesn't take over from the one before, if it is for somebody else. */
const personal = ['identifynumber', 'mobile'];

export class OfflineOfficer implements Officer {
  readonly faults: string[] = [];
  private page!: TemporaryAddState;
  private close = () => {};
  private hand!: TemporaryForm;
  /** The record that the form has been kept as, and what was kept last. */
  private number: string | null = null;
  private noted: Fields = {};
  private readonly kept = new Map<string, Kept>();
  private restores = true;
  private count = 0;
  /** Whether anything was entered since the last record was kept. */
  private hasEntered = false;
  private before: Fields | null = null;
  private pick: Pick = ([first]) => first!;

  constructor(private readonly gateway: SampleGateway) {
    TemporaryForm.count = 0;
  }

  async begin(): Promise<void> {
    await OfflineService.creatTable();
    for (const table of ['proposal', 'file', 'bisPlot']) {
      await DatabaseManager.delete(`delete from ${table}`);
    }
    await OfflineService.cacheInsurancesData(CacheType.offline_refresh);
    await OfflineService.cacheRiskInfo();
    vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation(async (_, yes, options) => {
      if (this.restores) return yes();
      this.startOver();
      options?.cancel?.();
    });
    vi.spyOn(ShowDialogPage, 'alert').mockImplementation(async (question, yes, options) => {
      const [, before, now] = /“(.*)”.*“(.*)”/s.exec(question) ?? [];
      if (before === now) this.faults.push('who corrects nothing is asked who it is');
      if (this.hand.person === this.hand.holder) options!.cancelCallback!();
      else yes();
    });
    vi.spyOn(RouterUtil, 'pop').mockReturnValue();
    vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation((_, map) => this.collect(map));
    await this.open();
  }

  async finish(): Promise<boolean> {
    for (const record of await OfflineProposals.list()) {
      if (record.submitFlag === 0) await proposalUpload.submit(record);
    }
    const uploaded = [...this.gateway.state.offlineProposals.values()];
    for (const [number, { record, photos, plots }] of this.kept) {
      const found = uploaded.filter((proposal) => proposal.record.reservationNo === number);
      const [proposal] = found;
      if (found.length !== 1)
        return this.say(`${record.appliname} was uploaded ${found.length} times`);
      const hand = new TemporaryForm(null as never);
      hand.expected = record;
      const wrong = hand.faultIn(proposal!.record);
      if (wrong) return this.say(`${record.appliname}: ${wrong}`);
      const { files } = this.gateway.state;
      const names = proposal!.photos.map(({ fileId }) => files.get(fileId!)!.name);
      if (names.join() !== photos.join()) return this.say(`photos are ${names}, not ${photos}`);
      const codes = proposal!.plots.map(({ code }) => code);
      if (codes.join() !== plots.join()) return this.say(`plots are ${codes}, not ${plots}`);
      if (proposal!.plots.some(({ policyPerson }) => policyPerson !== record.appliname)) {
        return this.say('a plot names another farmer');
      }
    }
    if (uploaded.length !== this.kept.size) return this.say(`${uploaded.length} proposals`);
    return this.kept.size > 0;
  }

  end(): void {
    this.close();
  }

  private say(fault: string): boolean {
    this.faults.push(fault);
    return true;
  }

  readonly do: Record<string, (pick: Pick) => unknown> = {
    ...Object.fromEntries(
      actions.map((name) => [name, this.entering((pick) => this.hand.do[name]!(pick))]),
    ),
    'enters somebody else': this.entering((pick) => this.hand.enter(pick(people))),
    'photographs a card': this.entering((pick) => this.hand.photograph(pick(people), this.page)),
    'goes on': (pick) => this.goOn(pick),
    'goes on after that': (pick) => this.goOn(pick),
    'corrects what is kept': (pick) => this.correct(pick),
    uploads: (pick) => this.upload(pick),
    'is interrupted': (pick) => this.interrupt(pick),
  };

  private entering(act: (pick: Pick) => unknown) {
    return async (pick: Pick) => {
      this.before ??= structuredClone(this.hand.expected);
      await act(pick);
      this.hasEntered = difference(this.before, this.hand.expected) !== null;
    };
  }

  // The form for new records

  private async open(): Promise<void> {
    this.close();
    this.number = null;
    this.page = new TemporaryAddState(newRoute({ ...area, isOffline: true }), undefined);
    this.hand ??= new TemporaryForm(this.page.form, () => this.follow());
    if (!this.hand.expected.administration1) this.startOver();
    this.close = await this.hand.show(this.page);
  }

  private startOver(): void {
    this.noted = {};
    this.hasEntered = false;
    this.before = null;
    Object.assign(this.hand, { expected: { ...area }, person: '', holder: '' });
  }

  /** A new record has nothing personal of the farmer before. */
  private follow(): void {
    const { expected } = this.hand;
    const isSame = ['appliname', 'identifynumber'].every(
      (name) => (expected[name] ?? '') === (this.noted[name] ?? ''),
    );
    if (!this.number && !isSame) this.leave();
  }

  private leave(): void {
    for (const name of personal) {
      if (this.hand.expected[name] === this.noted[name]) this.hand.expected[name] = '';
      this.noted[name] = '';
    }
  }

  private async interrupt(pick: Pick): Promise<void> {
    this.restores = pick([true, true, false]);
    const kept = this.kept.get(this.number ?? '');
    if (kept) {
      if (this.hasEntered) kept.pending = this.hand.expected;
      this.startOver();
    }
    // What a record has from the one before is no entry.
    if (!this.hasEntered) this.startOver();
    await this.open();
  }

  /** Keeps the record on the phone; another farmer gets a record of their own. */
  private async goOn(pick: Pick): Promise<void> {
    const { hand } = this;
    this.pick = pick;
    await hand.complete(pick);
    const count = this.kept.size;
    const isOther = this.number !== null && hand.person !== hand.holder;
    const more = isOther || this.number === null ? 1 : 0;
    if (isOther) {
      this.number = null;
      const had = personal.filter(
        (name) => this.noted[name] && hand.expected[name] === this.noted[name],
      );
      this.leave();
      await this.page.confirm();
      // The user is told what is missing of them.
      if (had.length > 0) await this.page.confirm();
    } else await this.page.confirm();
    if (this.kept.size !== count + more) {
      this.faults.push(`${this.kept.size - count} more records, not ${more}`);
    }
  }

  /** Photos and plots are made for whoever the form names. */
  private async collect({ reservationNo }: Fields): Promise<void> {
    const { hand, pick } = this;
    const before = this.kept.get(reservationNo);
    const kept: Kept = before ?? { record: {}, person: hand.person, photos: [], plots: [] };
    if (kept.person !== hand.person) this.faults.push(`${kept.person} is overwritten`);
    kept.record = structuredClone(hand.expected);
    kept.pending = undefined;
    this.kept.set(reservationNo, kept);
    this.noted = structuredClone(hand.expected);
    hand.holder = hand.person;
    this.number = reservationNo;
    this.hasEntered = false;
    this.before = null;
    if (pick([true, false])) await this.takePhoto(reservationNo, kept);
    if (pick([true, false])) await this.drawPlot(reservationNo, kept);
    if (pick([true, false])) return;
    this.page.route.arguments.result = 'hello world';
    this.number = null;
  }

  private async takePhoto(number: string, { photos }: Kept): Promise<void> {
    const name = `${hand(number)}${this.count++}.jpg`;
    const facts = { fileTypeCode: '41', latitude: '33', longitude: '119', directionangle: '1' };
    await keepPhoto(number, name, new Blob(['x']), facts);
    photos.push(name);
  }

  private async drawPlot(number: string, { plots }: Kept): Promise<void> {
    const code = `P${this.count++}`;
    const sql = 'insert into bisPlot (code, beforePolicyNum, bounds, area) values (?, ?, ?, ?)';
    await DatabaseManager.insert(sql, [code, number, '{}', '1']);
    plots.push(code);
  }

  // The list

  private async correct(pick: Pick): Promise<void> {
    const waiting = (await OfflineProposals.list()).filter(({ submitFlag }) => submitFlag === 0);
    if (waiting.length === 0) return;
    // Who goes to the list has left the form.
    await this.interrupt(pick);
    const { reservationNo } = pick(waiting);
    const kept = this.kept.get(reservationNo!)!;
    const form = this.hand;
    const hand = new TemporaryForm(form.form);
    this.hand = hand;
    const restores = pick([true, false]);
    this.restores = true;
    hand.expected = structuredClone(kept.record);
    hand.person = hand.holder = kept.person;
    const map = { reservationNo, enableEdit: true };
    const question = vi.spyOn(ShowDialogPage, 'showCommonDialog');
    const ask = question.getMockImplementation()!;
    question.mockImplementation(async (_, yes, options) => {
      if (restores) hand.expected = structuredClone(kept.pending ?? kept.record);
      if (restores) yes();
      else options!.cancel!();
    });
    const page = new OfflineDetailPageState(newRoute(map), undefined);
    const close = page.attach();
    await vi.waitFor(() => expect(page.form).toBeTruthy());
    question.mockImplementation(ask);
    kept.pending = undefined;
    hand.form = page.form!;
    // Who had entered another farmer there goes back to the one whose photos these are.
    const { appliname, identifynumber } = kept.record;
    if (personOf(hand.expected.appliname) !== kept.person)
      hand.enter({ appliname, identifynumber });
    hand.takesCoverage = false;
    if (pick([true, false])) hand.chooseArea(pick);
    for (let turn = 0; turn < 3; turn++) await hand.do[pick(Object.keys(hand.do))]!(pick);
    await hand.complete(pick);
    if (pick([true, false])) await this.tryAnother(hand, page);
    await page.save();
    kept.record = hand.expected;
    close();
    this.hand = form;
  }

  /** Plots and photos can't go to another farmer. */
  private async tryAnother(hand: TemporaryForm, page: OfflineDetailPageState): Promise<void> {
    const { appliname, identifynumber } = hand.expected;
    const number = safeStr(page.route.map.reservationNo);
    const before = await OfflineProposals.read(number);
    hand.enter(people.find((other) => personOf(other.appliname) !== hand.person)!);
    await page.save();
    const fault = difference(await OfflineProposals.read(number), before);
    if (fault) this.faults.push(`another farmer takes over: ${fault}`);
    hand.enter({ appliname, identifynumber });
  }

  private async upload(pick: Pick): Promise<void> {
    const waiting = (await OfflineProposals.list()).filter(({ submitFlag }) => submitFlag === 0);
    if (waiting.length === 0) return;
    await this.interrupt(pick);
    const restore = pick([
      () => () => {},
      () => loseAnswers(Api.SAVE_OFFLINE),
      () => refuseAt(Api.SAVE_OFFLINE),
      () => refuseAt(Api.FILE_UPLOAD),
    ])();
    await proposalUpload.submit(pick(waiting));
    restore();
  }
}

const hand = (number: string) => `photo-${number.slice(-8)}-`;
