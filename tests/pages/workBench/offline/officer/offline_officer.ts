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
import type { Fields } from '../../../../../gateway/proposals';
import { difference } from '../../../../support/difference';
import { loseAnswers, refuseAt, type SampleGateway } from '../../../../support/gateway';
import { answerQuestions } from '../../../../support/questions';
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
  private form!: TemporaryForm;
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
    answerQuestions((question, title) => (title ? this.isAnother(question) : this.wantsEntries()));
    vi.spyOn(RouterUtil, 'pop').mockReturnValue();
    vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation((_, map) => this.collect(map));
    await this.open();
  }

  /** The form asks whether it is another farmer by now. */
  private isAnother(question: string): boolean {
    const [, before, now] = /“(.*)”.*“(.*)”/s.exec(question) ?? [];
    if (before === now) this.faults.push('who corrects nothing is asked who it is');
    return this.form.person !== this.form.holder;
  }

  /** Whether what was entered and never kept is wanted back. */
  private wantsEntries = (): boolean => {
    if (this.restores) this.hasEntered = true;
    else this.startOver();
    return this.restores;
  };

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
      const form = new TemporaryForm();
      form.expected = record;
      const wrong = form.faultIn(proposal!.record);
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
      actions.map((name) => [name, this.entering((pick) => this.form.do[name]!(pick))]),
    ),
    'enters somebody else': this.entering((pick) => this.form.enter(pick(people))),
    'photographs a card': this.entering((pick) => this.form.photograph(pick(people), this.page)),
    'goes on': (pick) => this.goOn(pick),
    'goes on after that': (pick) => this.goOn(pick),
    'corrects what is kept': (pick) => this.correct(pick),
    uploads: (pick) => this.upload(pick),
    'is interrupted': (pick) => this.interrupt(pick),
  };

  private entering(act: (pick: Pick) => unknown) {
    return async (pick: Pick) => {
      this.before ??= structuredClone(this.form.expected);
      await act(pick);
      this.hasEntered = difference(this.before, this.form.expected) !== null;
    };
  }

  // The form for new records

  private async open(): Promise<void> {
    this.close();
    this.number = null;
    // What comes back was entered, whoever it was taken over from.
    this.noted = {};
    this.page = new TemporaryAddState(newRoute({ ...area, isOffline: true }), undefined);
    this.form ??= new TemporaryForm(() => this.follow());
    if (!this.form.expected.administration1) this.startOver();
    this.close = await this.form.show(this.page);
  }

  private startOver(): void {
    this.hasEntered = false;
    this.before = null;
    Object.assign(this.form, { expected: { ...area }, person: '', holder: '' });
  }

  /** Under another name, a new record has nothing personal of the farmer before. */
  private follow(): void {
    if (!this.number && this.form.expected.appliname !== this.noted.appliname) this.leave();
  }

  private leave(): void {
    for (const name of personal) {
      if (this.form.expected[name] === this.noted[name]) this.form.expected[name] = '';
      this.noted[name] = '';
    }
  }

  private async interrupt(pick: Pick): Promise<void> {
    this.restores = pick([true, true, false]);
    const kept = this.kept.get(this.number ?? '');
    if (kept) {
      if (this.hasEntered) kept.pending = this.form.expected;
      this.startOver();
    }
    await this.open();
    // What a record has from the one before is no entry, unless somebody has entered it again.
    if (!this.hasEntered) this.startOver();
  }

  /** Keeps the record on the phone; another farmer gets a record of their own. */
  private async goOn(pick: Pick): Promise<void> {
    const { form } = this;
    this.pick = pick;
    await form.complete(pick);
    const count = this.kept.size;
    const isOther = this.number !== null && form.person !== form.holder;
    const more = isOther || this.number === null ? 1 : 0;
    if (isOther) {
      // The user is told what is missing of them.
      await this.page.confirm();
      this.number = null;
      form.expected.mobile = '';
    }
    await this.page.confirm();
    if (this.kept.size !== count + more) {
      this.faults.push(`${this.kept.size - count} more records, not ${more}`);
    }
  }

  /** Photos and plots are made for whoever the form names. */
  private async collect({ reservationNo }: Fields): Promise<void> {
    const { form, pick } = this;
    const before = this.kept.get(reservationNo);
    const kept: Kept = before ?? { record: {}, person: form.person, photos: [], plots: [] };
    if (kept.person !== form.person) this.faults.push(`${kept.person} is overwritten`);
    kept.record = structuredClone(form.expected);
    kept.pending = undefined;
    this.kept.set(reservationNo, kept);
    this.noted = structuredClone(form.expected);
    form.holder = form.person;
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
    const name = `photo-${number.slice(-8)}-${this.count++}.jpg`;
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
    const ofNew = this.form;
    const form = new TemporaryForm();
    this.form = form;
    const restores = pick([true, false]);
    this.restores = true;
    form.expected = structuredClone(kept.record);
    form.person = form.holder = kept.person;
    const map = { reservationNo, enableEdit: true };
    const { wantsEntries } = this;
    this.wantsEntries = () => {
      if (restores) form.expected = structuredClone(kept.pending ?? kept.record);
      return restores;
    };
    const page = new OfflineDetailPageState(newRoute(map), undefined);
    const close = page.attach();
    await vi.waitFor(() => expect(page.form).toBeTruthy());
    this.wantsEntries = wantsEntries;
    kept.pending = undefined;
    form.state = page.form!;
    // Who had entered another farmer there goes back to the one whose photos these are.
    const { appliname, identifynumber } = kept.record;
    if (personOf(form.expected.appliname) !== kept.person)
      form.enter({ appliname, identifynumber });
    form.takesCoverage = false;
    if (pick([true, false])) form.chooseArea(pick);
    for (let turn = 0; turn < 3; turn++) await form.do[pick(Object.keys(form.do))]!(pick);
    await form.complete(pick);
    if (pick([true, false])) await this.enterAnother(form, page);
    else {
      await page.save();
      kept.record = form.expected;
    }
    close();
    this.form = ofNew;
  }

  /** Another farmer gets a record of their own: plots and photos stay where they are. */
  private async enterAnother(form: TemporaryForm, page: OfflineDetailPageState): Promise<void> {
    form.enter(people.find((other) => personOf(other.appliname) !== form.person)!);
    await page.save();
    const { expected, person } = form;
    const record = { ...expected, mobile: '' };
    const added = (await OfflineProposals.list()).find(
      ({ reservationNo }) => !this.kept.has(reservationNo!),
    );
    if (!added) this.faults.push(`${person} has got no record`);
    else this.kept.set(added.reservationNo!, { record, person, photos: [], plots: [] });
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
