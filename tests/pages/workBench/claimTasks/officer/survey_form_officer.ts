// The form of what a survey has found in the hands of an officer, who remembers what was entered last.
import { vi } from 'vitest';
import type { SurveyFormState } from '@/pages/workBench/claimTasks/widgets/survey_form_state';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { CommonWidget } from '@/widgets/base/common_widget';
import { showCupertinoDatePicker } from '@/widgets/pickers/date_pick';
import { areaFields } from '../../../../../gateway/claims';
import { day } from '../../../../../gateway/dates';
import type { Fields } from '../../../../../gateway/proposals';
import { type Pick, pickAmount, pickFrom } from '../../../../support/random_officer';
import { ClaimFormOfficer } from './claim_form_officer';

/** Of two towns. */
const villages = ['320832101201', '320832101202', '320832103201'];

const days = [-50, -15, -3].map(day);

export abstract class SurveyFormOfficer extends ClaimFormOfficer {
  /** What must go out, under the keys of the form. */
  protected found: Fields = {};
  protected places: Fields[] = [];

  protected abstract readonly form: SurveyFormState;

  constructor(...given: ConstructorParameters<typeof ClaimFormOfficer>) {
    super(...given);
    Object.assign(this.do, this.withForm);
  }

  override begin(pick: Pick): Promise<void> {
    vi.mocked(showCupertinoDatePicker).mockImplementation(async (choose) => {
      const chosen = this.pick(days);
      choose(chosen, `${chosen} ${this.pick(['08:30', '16:20'])}:00.000`);
    });
    return super.begin(pick);
  }

  private readonly withForm: ClaimFormOfficer['do'] = {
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
    'chooses another cause': this.act(async (pick) => {
      const { chipCode: damageCode } = await pickFrom(this.form.cause, pick);
      this.change({ damageCode, damageName: this.form.facts().damageName }, true);
    }),
    'chooses another subject': this.act(() => this.chooseSubject()),
    'chooses an event': this.act(async (pick) => {
      const { chipCode: code } = await pickFrom(this.form.event, pick);
      const { catastropheName } = this.form.facts();
      if (code) this.change({ catastropheCode: code, catastropheName });
    }),
    'tells how the animals were disposed of': this.act(async (pick) => {
      if (!this.form.options.isOfAnimals) return;
      const { chipCode } = await pickFrom(this.form.disposal, pick);
      this.change({ innocenttreatmentflag: chipCode });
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
  };

  /** Another time, place or cause has other events. */
  private change(facts: Fields, isOfEvent = false): void {
    const isOther = Object.keys(facts).some((key) => facts[key] !== this.found[key]);
    Object.assign(this.found, facts);
    const noEvent = { catastropheCode: '', catastropheName: '' };
    if (isOther && isOfEvent) Object.assign(this.found, noEvent);
  }

  private chooseDay(): void {
    this.form.checkDate.selectCallback();
    this.change({ checkDate: this.form.facts().checkDate });
  }

  private async chooseSubject(): Promise<void> {
    const { chipCode: damagedSubject } = await pickFrom(this.form.subject, this.pick);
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

  protected complete(): void {
    for (const [place, { latitude }] of this.places.entries()) if (!latitude) this.look(place);
    if (!this.found.checkDate) this.chooseDay();
    if (!this.found.damageInsured) this.type({ damageInsured: 1 });
    // A 0 has to be typed again.
    if (!this.found.lossesNumber || !this.form.textOf('killQuantity')) this.measure();
  }
}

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
