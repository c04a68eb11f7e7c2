// The form of what a survey has found in the hands of an officer, who remembers what was entered last.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import type { SurveyFormState } from '@/pages/workBench/claimTasks/widgets/survey_form_state';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { CommonWidget } from '@/widgets/base/common_widget';
import { showCupertinoDatePicker } from '@/widgets/pickers/date_pick';
import { areaFields, findClaim } from '../../../../../gateway/claims';
import { day } from '../../../../../gateway/dates';
import type { Fields } from '../../../../../gateway/proposals';
import { answerAt, loseAnswers, type useSampleGateway } from '../../../../support/gateway';
import { type Officer, type Pick, pickAmount } from '../../../../support/random_officer';
import { chooseBy } from './choices';

/** Of two towns. */
const villages = ['320832101201', '320832101202', '320832103201'];

const days = [-50, -15, -3].map(day);

export abstract class SurveyFormInHand implements Officer {
  readonly faults: string[] = [];
  /** What must go out, under the keys of the form. */
  protected found: Fields = {};
  protected places: Fields[] = [];
  /** Whether what an earlier attempt has left was offered and taken. */
  protected hasRestored = false;
  private wantsRestored = true;
  private checked = 0;
  private chance: Pick = (choices) => choices[0]!;

  protected abstract readonly form: SurveyFormState;
  /** Where it is saved. */
  protected abstract readonly url: string;

  constructor(
    protected readonly registno: string,
    protected readonly gateway: ReturnType<typeof useSampleGateway>,
  ) {}

  /** Opens it as the gateway has it now, in place of what was open. */
  protected abstract open(): Promise<void>;
  abstract end(): void;
  /** Saves what is complete. */
  protected abstract save(): Promise<unknown>;
  protected abstract submit(): Promise<boolean>;
  protected abstract faultIn(request: Fields): string | undefined;

  protected readonly pick: Pick = (choices) => this.chance(choices);

  protected get claim() {
    return findClaim(this.gateway.state, this.registno)!;
  }

  async begin(pick: Pick): Promise<void> {
    this.chance = pick;
    chooseBy(this.pick, (question) => {
      if (question.includes('已有更新')) this.faults.push('own entries pass for somebody else’s');
      if (!question.includes('恢复')) return true;
      this.hasRestored = this.wantsRestored;
      return this.wantsRestored;
    });
    for (const leave of ['pop', 'popRefreshPage', 'popToPage'] as const) {
      vi.spyOn(RouterUtil, leave).mockReturnValue();
    }
    vi.mocked(showCupertinoDatePicker).mockImplementation(async (choose) => {
      const chosen = this.pick(days);
      choose(chosen, `${chosen} ${this.pick(['08:30', '16:20'])}:00.000`);
    });
    await this.open();
  }

  async finish(pick: Pick): Promise<boolean> {
    this.chance = pick;
    this.complete();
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
    'chooses the day': this.act(() => this.chooseDay()),
    'chooses another time': this.act(() => {
      this.form.moment.selectCallback();
      const { damageStartDate, damageStartHour } = this.form.facts();
      this.change({ damageStartDate, damageStartHour }, true);
    }),
    'chooses another place': this.act((pick) => {
      const area = areaFields(pick(villages), 'administration', 'administrationname');
      offerArea(area);
      this.form.place.selectCallback();
      this.change(area, !this.form.options.keepsEvent);
    }),
    'chooses another cause': this.act(async () => {
      const [, damageCode] = await this.choose(() => this.form.cause.selectCallback());
      this.change({ damageCode, damageName: this.form.facts().damageName }, true);
    }),
    'chooses another subject': this.act(() => this.chooseSubject()),
    'chooses an event': this.act(async () => {
      const [, code] = await this.choose(() => this.form.event.selectCallback());
      const { catastropheName } = this.form.facts();
      if (code) this.change({ catastropheCode: code, catastropheName });
    }),
    'types quantities': this.act(() => this.measure()),
    'types the estimate': this.act((pick) => this.type({ estimateLoss: pickAmount(pick, 9999) })),
    'types the number of households': this.act((pick) =>
      this.type({ damageInsured: pick([1, 2, 3, 12]) }),
    ),
    'adds a place': this.act(() => {
      this.complete();
      this.form.addLocation();
      this.places.push({});
      this.look(this.places.length - 1);
    }),
    'deletes a place': this.act((pick) => {
      if (this.places.length < 2) return;
      const place = pick([...this.places.keys()]);
      this.form.removeLocation(this.form.options.locations()[place]!);
      this.places.splice(place, 1);
    }),
    'corrects a place': this.act((pick) => this.look(pick([...this.places.keys()]))),
    'saves a draft and opens it again': this.act(async () => {
      await this.saveDraft();
      await this.open();
    }),
    'is interrupted': this.act(() => this.open()),
    'is refused': this.act(async () => {
      const relent = answerAt(this.url, { rtnCode: '9999', rtnMsg: '系统繁忙' });
      await this.saveDraft();
      relent();
    }),
    'hears nothing of a draft': this.act(async () => {
      const relent = loseAnswers(this.url);
      await this.saveDraft().catch(() => {});
      relent();
      await this.check();
    }),
  };

  /** Another time, place or cause has other events. */
  private change(facts: Fields, isOfEvent = false): void {
    const isOther = Object.keys(facts).some((key) => facts[key] !== this.found[key]);
    Object.assign(this.found, facts);
    const noEvent = { catastropheCode: '', catastropheName: '' };
    if (isOther && isOfEvent) Object.assign(this.found, noEvent);
  }

  private async choose(open: () => unknown) {
    chooseBy.forget();
    await open();
    return chooseBy.last(() => {});
  }

  private chooseDay(): void {
    this.form.checkDate.selectCallback();
    this.change({ checkDate: this.form.facts().checkDate });
  }

  private async chooseSubject(): Promise<void> {
    const [, damagedSubject] = await this.choose(() => this.form.subject.selectCallback());
    this.change({ damagedSubject, damagedSubjectName: this.form.facts().damagedSubjectName });
  }

  private type(facts: Record<string, number>): void {
    for (const [fact, value] of Object.entries(facts)) {
      this.form.number(fact as 'estimateLoss').onChanged(String(value));
    }
    this.change(facts);
  }

  private measure(): void {
    const amounts = [1, 2, 3, 4].map(() => pickAmount(this.pick, 99)).sort((a, b) => a - b);
    const [least = 0, less = 0, more = 0, most = 0] = amounts;
    const [killQuantity = 0, lossesNumber = 0, deathQuantity = 0] = amounts.map(Math.ceil);
    this.type(
      this.form.options.isOfAnimals
        ? { killQuantity, lossesNumber, deathQuantity }
        : { noProductionArea: least, affectedArea: less, lossesNumber: more, disasterArea: most },
    );
  }

  private look(place: number): void {
    const checkaddress = `${this.pick([1, 2, 3, 4])}组`;
    const seen = { latitude: `33.${place}`, longitude: '119.2', checkaddress };
    Object.assign(this.form.options.locations()[place]!, seen);
    Object.assign(this.places[place]!, seen);
  }

  /** Fills in what is still missing. */
  protected complete(): void {
    for (const [place, { latitude }] of this.places.entries()) if (!latitude) this.look(place);
    if (!this.found.checkDate) this.chooseDay();
    if (!this.found.damageInsured) this.type({ damageInsured: 1 });
    // A 0 has to be typed again.
    if (!this.found.lossesNumber || !this.form.textOf('killQuantity')) this.measure();
  }

  private async saveDraft(): Promise<void> {
    this.complete();
    await this.save();
    await this.check();
  }

  /** Compares what has gone out since the last look. */
  private async check(): Promise<void> {
    const sent = await this.gateway.sent(this.url);
    for (const request of sent.slice(this.checked)) {
      const fault = this.faultIn(request);
      if (fault) this.faults.push(fault);
    }
    this.checked = sent.length;
  }
}

/** What was sent in place of what must go out; blank is null, an empty text or 0. */
export function otherIn(sent: Fields, expected: Fields): string | undefined {
  const other = Object.keys(expected).find((key) => (expected[key] || '') !== (sent[key] || ''));
  return other && `${other} is ${sent[other]} in place of ${expected[other]}`;
}

export const textOf = (places: Fields[]): string =>
  places
    .map(({ latitude, longitude, checkaddress }) => `${latitude} ${longitude} ${checkaddress}`)
    .join();

/** Lets the dialogs for areas choose this one. */
function offerArea(area: Fields): void {
  vi.spyOn(AdministrationDialog, 'show').mockImplementation(async (choose) =>
    choose(area as Parameters<typeof choose>[0]),
  );
  vi.spyOn(CommonWidget, 'showInsureAreaDialogNew').mockImplementation(async (choose) =>
    choose({
      provinceCodeNew: area.administration1,
      provinceNameNew: area.administrationname1,
      cityCodeNew: area.administration2,
      cityNameNew: area.administrationname2,
      countryCodeNew: area.administration3,
      countryNameNew: area.administrationname3,
      townCodeNew: area.administration4,
      townNameNew: area.administrationname4,
      villageCodeNew: area.administration5,
      villageNameNew: area.administrationname5,
      insureAreaNew: '',
    }),
  );
}
