// The form of a temporary record in the hands of an officer, who remembers what it should say by now.
import { expect, vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import type { TemporaryAddState } from '@/pages/workBench/policyTasks/temporary/temporary_add_state';
import type { TemporaryFormState } from '@/pages/workBench/policyTasks/temporary/temporary_form_state';
import type { InsureArea } from '@/widgets/area/insure_area_state';
import { CommonWidget } from '@/widgets/base/common_widget';
import { ChooseDialog } from '@/widgets/pickers/choose_dialog';
import { CustomDialogView } from '@/widgets/pickers/custom_dialog_view';
import { pathTo } from '../../../../../../gateway/areas';
import { nameOf } from '../../../../../../gateway/dictionaries';
import type { Fields } from '../../../../../../gateway/proposals';
import { riskFacts, riskOf } from '../../../../../../gateway/risks';
import { difference } from '../../../../../support/difference';
import { type Pick, pickFrom } from '../../../../../support/random_officer';
import { typeKey } from '../../../../../support/taps';

export const people = [
  { appliname: '周德贵', identifynumber: '320832196203204510' },
  { appliname: '徐兰英', identifynumber: '320832197109183623' },
  { appliname: '潘广林', identifynumber: '320832197001011236' },
  { appliname: '沈桂芳', identifynumber: '320832196805123427' },
];

/** Whoever it is, whatever has been corrected of the name. */
export const personOf = (name?: string | null) => (name ?? '').slice(0, 3);

export const areaFields = [1, 2, 3, 4, 5].map((level) => `administration${level}`);
const entered = [
  ...areaFields,
  'appliname',
  'classcode',
  'identifynumber',
  'identifytype',
  'mobile',
  'policytype',
  'riskcode',
];
const villages = ['101201', '101203', '104202'];

export class TemporaryForm {
  /** What was entered, without what hangs on the risk alone. */
  expected: Fields = {};
  /** Whom the officer means, and to whom the record belonged when it was kept or opened. */
  person = '';
  holder = '';
  /** Whether a risk brings its first coverage along. */
  takesCoverage = true;
  /** Starts over with each officer, or no fault would ever come back in the same words. */
  static count = 0;

  state!: TemporaryFormState;

  /** `onTyped` runs after each field that was typed into. */
  constructor(private readonly onTyped = () => {}) {}

  /** Shows the page with the form, and gives what closes it. */
  async show(page: TemporaryAddState): Promise<() => void> {
    const drawn = vi.fn();
    page.addListener(drawn);
    const close = page.attach();
    await vi.waitFor(() => expect(drawn).toHaveBeenCalled());
    this.state = page.form;
    return close;
  }

  readonly do: Record<string, (pick: Pick) => unknown> = {
    'corrects the name': (pick) => {
      const name = personOf(this.expected.appliname) || people[0]!.appliname;
      this.person ||= personOf(name);
      this.type('applicant', 'appliname', name + pick(['安', '平', '']));
    },
    'corrects the number': (pick) => {
      const number = this.expected.identifynumber || people[0]!.identifynumber;
      this.type('identityNumber', 'identifynumber', number.slice(0, 17) + pick(['1', '2', 'X']));
    },
    'types a phone': () => this.typePhone(),
    'counts the households': (pick) => {
      const count = pick([3, 12, 40]);
      typeKey();
      this.state.rows.households.onChanged(String(count));
      this.expected.sumquantity = count;
    },
    'chooses a class': (pick) => this.chooseClass(pick),
    'chooses a risk': (pick) => this.chooseRisk(pick),
    'chooses subjects': (pick) => this.chooseSubjects(pick),
    'chooses how they insure': (pick) => this.choose('insuredMethod', 'policytype', pick),
    'chooses a certificate type': (pick) => this.choose('identityType', 'identifytype', pick),
  };

  typePhone(): void {
    this.type('phone', 'mobile', `1390000${1000 + TemporaryForm.count++}`);
  }

  /** Enters somebody else over whoever is there. */
  enter({ appliname, identifynumber }: (typeof people)[number]): void {
    this.person = personOf(appliname);
    this.type('applicant', 'appliname', appliname);
    this.type('identityNumber', 'identifynumber', identifynumber);
  }

  /** Photographs their identity card. What is asked of a record that is kept comes before its save. */
  async photograph(
    { appliname: name, identifynumber: idCardNumber }: (typeof people)[number],
    page: TemporaryAddState,
  ): Promise<void> {
    vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValueOnce({ name, idCardNumber });
    typeKey();
    await page.scan();
    Object.assign(this.expected, { appliname: name, identifynumber: idCardNumber });
    this.person = personOf(name);
    this.onTyped();
  }

  private type(
    row: 'applicant' | 'identityNumber' | 'phone',
    field: 'appliname' | 'identifynumber' | 'mobile',
    text: string,
  ): void {
    typeKey();
    const { onChanged, onEditingComplete } = this.state.rows[row];
    onChanged(text);
    onEditingComplete();
    this.expected[field] = text;
    this.onTyped();
  }

  private chosen(row: { selectCallback: () => unknown }, pick: Pick) {
    typeKey();
    return pickFrom(row, pick);
  }

  private async choose(
    row: 'insuredMethod' | 'identityType',
    field: 'policytype' | 'identifytype',
    pick: Pick,
  ): Promise<void> {
    if (row === 'insuredMethod' && !this.state.record.riskcode) return;
    this.expected[field] = (await this.chosen(this.state.rows[row], pick)).chipCode;
  }

  private async chooseClass(pick: Pick): Promise<void> {
    const { chipCode } = await this.chosen(this.state.rows.riskClass, pick);
    if (chipCode !== this.expected.classcode) {
      Object.assign(this.expected, { riskcode: '', subjectMatterLists: [] });
    }
    this.expected.classcode = chipCode;
  }

  /** Not where the record stays in the area that was chosen before. */
  chooseArea(pick: Pick): void {
    typeKey();
    const codes = pathTo(`320832${pick(villages)}`)
      .slice(0, pick([4, 5]))
      .map(({ codeCode }) => codeCode);
    const [provinceCodeNew, cityCodeNew, countryCodeNew, townCodeNew, villageCodeNew = ''] = codes;
    const area = { provinceCodeNew, cityCodeNew, countryCodeNew, townCodeNew, villageCodeNew };
    vi.spyOn(CommonWidget, 'showInsureAreaDialogNew').mockImplementationOnce(async (choose) =>
      choose(area as InsureArea),
    );
    this.state.rows.area.selectCallback();
    for (const [level, name] of areaFields.entries()) this.expected[name] = codes[level] ?? '';
  }

  async chooseRisk(pick: Pick): Promise<void> {
    if (!this.state.record.classcode) await this.chooseClass(pick);
    typeKey();
    await new Promise<void>((resolve) => {
      vi.spyOn(CustomDialogView, 'showRiskDialog').mockImplementationOnce(async (choose, risks) => {
        const { riskcode, riskcname, templatecode } = pick(risks);
        await choose({ riskcode: riskcode!, riskcname: riskcname!, templatecode: templatecode! });
        const isOther = riskcode !== this.expected.riskcode;
        this.expected.riskcode = riskcode;
        if (isOther) this.expected.subjectMatterLists = [];
        if (this.takesCoverage) {
          const [{ kindcode } = {}] = riskOf(riskcode!)!.coverages;
          this.expected.subjectMatterLists = [{ kindcode }];
        }
        resolve();
      });
      this.state.rows.risk.selectCallback();
    });
  }

  async chooseSubjects(pick: Pick): Promise<void> {
    if (!this.state.record.riskcode) return;
    typeKey();
    await new Promise<void>((resolve) => {
      vi.spyOn(ChooseDialog, 'multy').mockImplementationOnce(async (choose, _, items) => {
        const chosen = pick(items);
        choose([chosen]);
        this.expected.subjectMatterLists = [{ kindcode: chosen.serialnum }];
        resolve();
      });
      this.state.rows.subjects.selectCallback();
    });
  }

  /** Enters what is still missing. */
  async complete(pick: Pick): Promise<void> {
    if (!this.expected.appliname) this.enter(pick(people));
    if (!this.expected.riskcode) await this.chooseRisk(pick);
    if (!this.expected.subjectMatterLists?.length) await this.chooseSubjects(pick);
  }

  /** What is wrong with a record that was sent. */
  faultIn(sent: Fields): string | null {
    const { expected } = this;
    const risk = riskOf(expected.riskcode)!;
    const { businesstypeagr, awardfill, coverageconfirmtype } = riskFacts(risk);
    const kindsOf = ({ subjectMatterLists }: Fields) =>
      subjectMatterLists.map(({ kindcode }: Fields) => kindcode);
    const right = {
      ...Object.fromEntries(entered.map((name) => [name, expected[name]])),
      sumquantity: expected.sumquantity ?? 0,
      identifytypename: nameOf('IdentifyType', expected.identifytype),
      businesstype1: businesstypeagr,
      awardfill,
      payMode: coverageconfirmtype,
      kinds: kindsOf(expected),
    };
    const there = { ...sent, kinds: kindsOf(sent) } as Fields;
    return difference(
      Object.fromEntries(Object.keys(right).map((name) => [name, there[name]])),
      right,
    );
  }
}

/** The names of all that an officer can do with such a form. */
export const actions = Object.keys(new TemporaryForm().do);
