// An officer who enters farmers one after another, and corrects them again and again.
import { expect, vi } from 'vitest';
import { ChipDto } from '@/model/common/chip_dto';
import { CustomerMainPageState } from '@/pages/workBench/policyTasks/customer/customer_main_page_state';
import { Api } from '@/services/api/api';
import { areOthers } from '@/utils/two_people';
import type { Farmer } from '../../../../../../gateway/farmers';
import type { Fields } from '../../../../../../gateway/proposals';
import { difference } from '../../../../../support/difference';
import type { SampleGateway } from '../../../../../support/gateway';
import { pause } from '../../../../../support/questions';
import type { Pick } from '../../../../../support/random_officer';
import { newRoute } from '../../../../../support/screens';
import { typeKey } from '../../../../../support/taps';
import { type Expected, FarmerForm, people, personOf, units } from './farmer_form';

/** A form as it was left. */
interface Left {
  map: Fields;
  began: Expected;
}

const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/** What the office has entered, and the phone only keeps. */
const hidden = {
  '1': { familyNo: '0012', linkName: '村会计', linkAddress: '村部', linkPhoneNum: '13800001111' },
  '2': { familyNo: '0034', sex: '9', occupation: '0101', linkPhoneNum: '13800002222' },
};
const hiddenOfTarget = { earLab: '原耳标', forestArea: '3.5', areaPlotNo: '原地块' };

const certificateOf = ({ identifyType, identifyNumber }: Fields) =>
  `${identifyType} ${identifyNumber}`;

function recordOf(farmer: Farmer): Expected {
  // The gateway words its type by itself.
  const { customerTypeName: _, ...base } = farmer.customerBasicInfoDto;
  const { customerBankInfoDto: bank, customerTargetDtos: targets } = farmer;
  return structuredClone({ base, bank: bank ?? {}, targets });
}

export class FarmerOfficer extends FarmerForm {
  protected readonly url = Api.SAVE_CUSTOMER;
  private map: Fields = {};
  private close = () => {};
  private began = this.blank();
  /** Forms that were left without a save. */
  private left: Left[] = [];
  /** Whether the form may offer something that was entered before. */
  private hasLeft = false;
  /** Whether the user has agreed to replace another farmer. */
  private replacesOther = false;

  constructor(gateway: SampleGateway) {
    super(gateway);
    for (const { customerBasicInfoDto: base, customerTargetDtos } of gateway.state.farmers) {
      Object.assign(base, hidden[base.customerType as '1' | '2']);
      for (const target of customerTargetDtos) Object.assign(target, hiddenOfTarget);
    }
  }

  protected override agreesTo(question: string, title?: string) {
    if (title) return this.tellsWho();
    this.replacesOther ||= question.includes('该证件已登记农户');
    if (question.includes('是否恢复') && !this.hasLeft) {
      this.faults.push('what was entered for another farmer is offered');
    }
    return super.agreesTo(question);
  }

  /** The form asks whether it is another farmer by now. */
  private tellsWho(): boolean {
    // An answer is an entry.
    typeKey();
    if (!areOthers(this.holder, this.named)) {
      this.faults.push('who corrects name or number is asked who it is');
    }
    this.holder = this.named;
    return this.isAnother;
  }

  async finish(pick: Pick): Promise<boolean> {
    await this.save(pick);
    return this.faults.length === 0;
  }

  end(): void {
    this.close();
  }

  readonly do: Record<string, (pick: Pick) => unknown> = {
    'corrects the name': async (pick) => {
      const name = this.expected.base.customerName;
      if (name)
        await this.type('base', { customerName: `${personOf(name)}${pick(['安', '平', ''])}` });
    },
    'corrects the number': async (pick) => {
      const number = this.expected.base.identifyNumber || '320832196001010010';
      await this.type('base', { identifyNumber: number.slice(0, 17) + pick(['1', '2', 'X']) });
    },
    'types a phone': () => this.type('base', { phoneNumber: `1390000${1000 + this.count++}` }),
    'types an address': () => this.type('base', { mailAddress: `村东头${this.count++}号` }),
    'chooses an address': async (pick) => {
      const base = await this.baseStep();
      const area = this.chooseArea(pick);
      base.area.selectCallback();
      this.enter(
        'base',
        area.toFields((level) => `administration${level}Name`),
      );
    },
    'chooses whether they are poor': async (pick) => {
      const base = await this.baseStep();
      const chosen = pick([ChipDto.of('00', '否'), ChipDto.of('01', '是')]);
      base.fields
        .pick('', (change) =>
          change(base.fields.holding(['poorHouseHoldFlag', 'poorHouseHoldFlagName'], chosen)),
        )
        .selectCallback();
      this.enter('base', {
        poorHouseHoldFlag: chosen.chipCode,
        poorHouseHoldFlagName: chosen.chipName,
      });
    },
    'enters somebody else': async (pick) => {
      const { customerName, identifyNumber } = pick(this.isUnit ? units : people);
      const person = { customerName, identifyNumber };
      await this.enterPerson(customerName, () => this.type('base', person));
    },
    'photographs a card': (pick) => this.photograph(pick(people)),
    'takes over earlier data': () => this.takeOver(),
    'types an account': () =>
      this.type('bank', { accountNum: `62284803952601${1000 + this.count++}` }),
    'chooses a place of the bank': (pick) => this.chooseBank(pick),
    'adds a target': (pick) => this.addTarget(pick),
    'adds a plot': (pick) => this.addPlot(pick),
    'corrects a target': (pick) => this.correctTarget(pick),
    'deletes a plot': (pick) => this.deletePlot(pick),
    'deletes a target': (pick) => this.deleteTarget(pick),
    'goes to a step': (pick) => this.goTo(pick([0, 1, 2])),
    'is corrected by a colleague': () => {
      const farmer = this.registered;
      if (!farmer) return;
      const mailAddress = `西街${this.count++}号`;
      farmer.customerBasicInfoDto = { ...farmer.customerBasicInfoDto, mailAddress };
      this.noteColleague();
    },
    'is interrupted': async (pick) => {
      this.wantsEntries = pick([true, true, false]);
      this.hasLeft = true;
      await this.show();
    },
    'turns to another farmer': async (pick) => {
      const { map, customerType, began, expected, holder, known } = this;
      const form = { map, customerType, began, expected, holder, known };
      this.left = [...this.left.filter((other) => !isSame(other.map, map)), form];
      await this.open(pick);
    },
    saves: (pick) => this.save(pick),
  };

  // Opening and saving

  /** A farmer of the register, or a new one; maybe one whose form was left. */
  protected async open(pick: Pick): Promise<void> {
    this.customerType = pick(['1', '1', '2']);
    const farmers = this.gateway.state.farmers.filter(
      ({ customerBasicInfoDto: base }) => base.customerType === this.customerType,
    );
    const known = pick([pick(farmers), undefined]);
    this.map = known ? { customerCode: known.customerCode } : { customerType: this.customerType };
    this.map = pick([this.map, ...this.left.map(({ map }) => map)]);
    const left = this.left.find(({ map }) => isSame(map, this.map));
    this.left = this.left.filter((form) => form !== left);
    Object.assign(this, left);
    this.hasLeft = left !== undefined;
    // Somebody else may have got the certificate since.
    this.isOutdated = this.hasLeft && !isSame(left!.began, this.stored);
    this.wantsEntries = this.hasLeft && !this.isOutdated && pick([true, false]);
    this.isClosed = this.replaces = false;
    await this.show();
  }

  /** What the register has of the farmer now. */
  private get stored(): Expected {
    return this.registered ? recordOf(this.registered) : this.blank();
  }

  private get registered(): Farmer | undefined {
    const { customerCode } = this.map;
    return this.gateway.state.farmers.find((other) => other.customerCode === customerCode);
  }

  protected override startOver(): void {
    this.expected = structuredClone(this.began);
    this.holder = this.began.base.customerName ? this.named : [];
    this.known = [certificateOf(this.began.base)];
  }

  private async show(): Promise<void> {
    this.end();
    const { mailAddress } = this.began.base;
    this.began = this.stored;
    this.questions = [];
    this.page = new CustomerMainPageState(newRoute(this.map), undefined);
    this.close = this.page.attach();
    await vi.waitFor(() => expect(this.page.farmer).toBeTruthy());
    await pause();
    this.isOutdated = false;
    const { base } = this.expected;
    // Where both have changed it, the form stays whole.
    const isWhole = this.replaces || this.questions.some((question) => question.includes('覆盖'));
    if (this.wantsEntries && !isWhole && base.mailAddress === mailAddress) {
      base.mailAddress = this.began.base.mailAddress;
    }
    this.drawBase();
    if (!this.wantsEntries) this.startOver();
  }

  protected override async enterPerson(name: string, enter: () => Promise<unknown>): Promise<void> {
    await super.enterPerson(name, enter);
    // What a colleague has corrected may have been taken over, but not for this farmer.
    if (this.known.length === 0) this.isOutdated = !isSame(this.began, this.stored);
  }

  private async takeOver(): Promise<void> {
    const base = await this.baseStep();
    const { identifyType, identifyNumber } = this.expected.base;
    const known = this.gateway.state.farmers.find(
      ({ customerBasicInfoDto: other }) =>
        identifyType &&
        other.identifyNumber === identifyNumber &&
        other.identifyType === identifyType,
    );
    await base.queryHistory();
    if (!known) return;
    // With what colleagues have corrected.
    if (known === this.registered) this.isOutdated = false;
    const { began } = this;
    const formerly = this.known;
    const before = this.holder;
    this.began = recordOf(known);
    const { base: taken } = this.began;
    if (this.isUnit) taken.phoneNumber = taken.linkPhoneNum;
    this.startOver();
    this.began = began;
    if (!areOthers(before, this.holder)) this.known.push(...formerly);
  }

  private async save(pick: Pick): Promise<void> {
    await this.complete();
    await this.goTo(2);
    const register = structuredClone(this.gateway.state.farmers);
    this.replacesOther = false;
    const outcome = await this.attempt(pick, () => this.page.next());
    if (outcome !== 'answered') {
      if (outcome === 'unanswered') this.known.push(certificateOf(this.expected.base));
      if (pick([true, false])) {
        await this.check();
        await this.do['corrects the number']!(pick);
        await this.goTo(2);
      }
      await this.page.next();
    }
    if (!this.isClosed) return void this.faults.push(`not saved at step ${this.page.step}`);
    await this.check();
    const fault = this.faultInRegister(register);
    if (fault) this.faults.push(fault);
    if (this.faults.length === 0) await this.open(pick);
  }

  /** Nobody else has lost anything, unless the user was asked. */
  private faultInRegister(before: Farmer[]): string | null {
    const saved = certificateOf(this.expected.base);
    for (const farmer of before) {
      const { customerCode, customerBasicInfoDto: base } = farmer;
      const now = this.gateway.state.farmers.find((other) => other.customerCode === customerCode);
      const certificate = certificateOf(base);
      if (certificate === saved) {
        if (!now) return `${base.customerName} is gone`;
        if (!this.known.includes(saved) && !this.replacesOther)
          return `${base.customerName} is replaced`;
      } else if (!this.known.includes(certificate) && difference(now, farmer)) {
        return `${base.customerName} has changed`;
      }
    }
    const isLeft = this.gateway.state.farmers.some(({ customerBasicInfoDto: base }) => {
      const certificate = certificateOf(base);
      return certificate !== saved && this.known.includes(certificate);
    });
    return isLeft ? 'a corrected farmer is there twice' : null;
  }
}
