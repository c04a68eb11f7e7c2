// The form of a temporary record in the hands of an officer, who remembers what it should say by now.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import type { ChipDto } from '@/model/common/chip_dto';
import type { TemporaryAddState } from '@/pages/workBench/policyTasks/temporary/temporary_add_state';
import type { TemporaryFormState } from '@/pages/workBench/policyTasks/temporary/temporary_form_state';
import { ChooseDialog } from '@/widgets/pickers/choose_dialog';
import { CustomDialogView } from '@/widgets/pickers/custom_dialog_view';
import type { Fields } from '../../../../../../gateway/proposals';
import { riskOf } from '../../../../../../gateway/risks';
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

/** What hangs on the risk, as the form has worked it out. */
const facts = [
  'businesstype1',
  'payMode',
  'awardfill',
  'policytype',
  'subjectMatterLists',
] as const;

export class FormInHand {
  /** The risk, and what hangs on it, goes by the form; everything else is what was entered. */
  expected: Fields = {};
  /** Whom the officer means, and to whom the record belonged when it was kept or opened. */
  person = '';
  holder = '';
  private static count = 0;

  constructor(
    public form: TemporaryFormState,
    /** Runs after each field that was typed into. */
    private readonly onTyped = () => {},
  ) {}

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
      this.form.rows.households.onChanged(String(count));
      this.expected.sumquantity = count;
    },
    'chooses a class': (pick) => this.chooseClass(pick),
    'chooses a risk': (pick) => this.chooseRisk(pick),
    'chooses subjects': (pick) => this.chooseSubjects(pick),
    'chooses how they insure': (pick) => this.choose('insuredMethod', 'policytype', pick),
    'chooses a certificate type': (pick) => this.choose('identityType', 'identifytype', pick),
  };

  typePhone(): void {
    this.type('phone', 'mobile', `1390000${1000 + FormInHand.count++}`);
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
    const { appliname, identifynumber } = this.expected;
    const isOther = name !== appliname && idCardNumber !== identifynumber;
    const isKept = page.record.reservationNo !== null;
    typeKey();
    await page.scan();
    if (isOther && !isKept && appliname && identifynumber) this.expected.mobile = '';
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
    const { onChanged, onEditingComplete } = this.form.rows[row];
    onChanged(text);
    onEditingComplete();
    this.expected[field] = text;
    this.onTyped();
  }

  private chosen(row: { selectCallback: () => unknown }, pick: Pick): Promise<ChipDto> {
    typeKey();
    return pickFrom(row, pick);
  }

  private async choose(
    row: 'insuredMethod' | 'identityType',
    field: 'policytype' | 'identifytype',
    pick: Pick,
  ): Promise<void> {
    if (row === 'insuredMethod' && !this.form.record.riskcode) return;
    this.expected[field] = (await this.chosen(this.form.rows[row], pick)).chipCode;
  }

  private async chooseClass(pick: Pick): Promise<void> {
    const { chipCode } = await this.chosen(this.form.rows.riskClass, pick);
    if (chipCode !== this.expected.classcode) Object.assign(this.expected, { riskcode: '' });
    this.expected.classcode = chipCode;
    this.takeFacts();
  }

  async chooseRisk(pick: Pick): Promise<void> {
    if (!this.form.record.classcode) await this.chooseClass(pick);
    typeKey();
    await new Promise<void>((resolve) => {
      vi.spyOn(CustomDialogView, 'showRiskDialog').mockImplementationOnce(async (choose, risks) => {
        const { riskcode, riskcname, templatecode } = pick(risks);
        await choose({ riskcode: riskcode!, riskcname: riskcname!, templatecode: templatecode! });
        this.expected.riskcode = riskcode;
        resolve();
      });
      this.form.rows.risk.selectCallback();
    });
    this.takeFacts();
  }

  async chooseSubjects(pick: Pick): Promise<void> {
    if (!this.form.record.riskcode) return;
    typeKey();
    await new Promise<void>((resolve) => {
      vi.spyOn(ChooseDialog, 'multy').mockImplementationOnce(async (choose, _, items) => {
        choose([pick(items)]);
        resolve();
      });
      this.form.rows.subjects.selectCallback();
    });
    this.takeFacts();
  }

  private takeFacts(): void {
    for (const field of facts) this.expected[field] = this.form.record[field];
  }

  /** Enters what is still missing. */
  async complete(pick: Pick): Promise<void> {
    const { record } = this.form;
    if (!record.appliname) this.enter(pick(people));
    if (!record.riskcode) await this.chooseRisk(pick);
    if (!record.subjectMatterLists?.length) await this.chooseSubjects(pick);
  }

  /** What is wrong with a record that was sent. */
  faultIn(sent: Fields): string | null {
    const { appliname, identifynumber, mobile, sumquantity, classcode, riskcode, ...more } =
      this.expected;
    const { administration1, administration4, identifytype, ...facts } = more;
    const entered = { appliname, identifynumber, mobile, classcode, riskcode, identifytype };
    const all = { ...entered, sumquantity: sumquantity ?? 0, administration1, administration4 };
    const there = Object.fromEntries(Object.keys(all).map((name) => [name, sent[name]]));
    const wrong = difference(there, all);
    if (wrong) return wrong;
    const risk = riskOf(sent.riskcode);
    if (!risk || risk.base.classcode !== sent.classcode) return 'the risk is of another class';
    if (sent.businesstype1 !== risk.businessType) return 'the business type is of another risk';
    const kinds = risk.coverages.map(({ kindcode }) => kindcode);
    const subjects: Fields[] = sent.subjectMatterLists ?? [];
    if (!subjects.length || !subjects.every(({ kindcode }) => kinds.includes(kindcode))) {
      return 'the subjects are of another risk';
    }
    return sent.policytype === (facts.policytype ?? sent.policytype)
      ? null
      : 'another way to insure';
  }
}

/** The names of all that an officer can do with such a form. */
export const actions = Object.keys(new FormInHand(null as never).do);
