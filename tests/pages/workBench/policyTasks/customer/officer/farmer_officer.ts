// An officer who enters farmers one after another, corrects them again and again, and knows at each moment
// what the gateway should get.
import { expect, vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { AdministrationModel } from '@/model/common/administration_model';
import { ChipDto } from '@/model/common/chip_dto';
import type { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { LandType } from '@/model/workbench/policyTasks/customer/customer_type';
import { CustomerBankinfoPageState } from '@/pages/workBench/policyTasks/customer/customer_bankinfo_page_state';
import { CustomerBaseinfoPageState } from '@/pages/workBench/policyTasks/customer/customer_baseinfo_page_state';
import { linesOf } from '@/pages/workBench/policyTasks/customer/customer_checks';
import { CustomerMainPageState } from '@/pages/workBench/policyTasks/customer/customer_main_page_state';
import { CustomerLandItemWidgetState } from '@/pages/workBench/policyTasks/customer/widgets/customer_land_item_widget_state';
import { Api } from '@/services/api/api';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import type { Farmer } from '../../../../../../gateway/farmers';
import type { Fields } from '../../../../../../gateway/proposals';
import { difference } from '../../../../../support/difference';
import { FormOfficer } from '../../../../../support/form_officer';
import { outcomes, type SampleGateway } from '../../../../../support/gateway';
import { type Pick, pickFrom } from '../../../../../support/random_officer';
import { newRoute } from '../../../../../support/screens';
import { typeKey } from '../../../../../support/taps';

interface Expected {
  base: Fields;
  bank: Fields;
  targets: Fields[];
}

/** A form as it was left. */
interface Left {
  map: Fields;
  began: Expected;
}

const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/** Some whom the register has, and some whom it doesn't know. */
const people = [
  { customerName: '周德贵', identifyNumber: '320832196203204510', sex: '1' },
  { customerName: '徐兰英', identifyNumber: '320832197109183623', sex: '2' },
  { customerName: '王宝林', identifyNumber: '320832195811022716', sex: '1' },
  { customerName: '潘广林', identifyNumber: '320832197001011236', sex: '1' },
  { customerName: '沈桂芳', identifyNumber: '320832196805123427', sex: '2' },
];
const units = [
  { customerName: '泽安县丰禾农机专业合作社', identifyNumber: '93320832MA1W7K2R41' },
  { customerName: '泽安县东滩畜牧有限公司', identifyNumber: '91320832MA27C4HT6P' },
];

/** Whoever it is, whatever has been corrected of the name. */
const personOf = (name: string) => name.replace(/[安平]$/, '');

const town = {
  administration1: '320000000000',
  administration2: '320800000000',
  administration3: '320832000000',
  administration4: '320832101000',
  administration5: '',
};
const areas = [
  town,
  { ...town, administration5: '320832101203' },
  { ...town, administration4: '320832104000', administration5: '320832104202' },
];

const identity = ['customerName', 'customerType', 'identifyType', 'identifyNumber'];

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

export class FarmerOfficer extends FormOfficer {
  protected readonly url = Api.SAVE_CUSTOMER;
  private page!: CustomerMainPageState;
  private map: Fields = {};
  private close = () => {};
  /** "1" for a person, "2" for a unit. */
  private customerType = '1';
  /** Whom the officer means, and whose data the form had when it was last looked through. */
  private person = '';
  private holder = '';
  /** What the gateway should get. */
  private expected = this.blank();
  /** What has been entered of the person since, if that is another one. */
  private others = this.blank();
  private began = this.blank();
  /** The certificate under which the register has what the form shows. */
  private known = '';
  private count = 0;
  /** What of name and number, since the form was looked through. */
  private corrected = new Set<string>();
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

  private blank(): Expected {
    return { base: { customerType: this.customerType }, bank: {}, targets: [] };
  }

  protected override agreesTo(question: string, title?: string) {
    if (title) return this.isAnother();
    this.replacesOther ||= question.includes('该证件已登记农户');
    if (question.includes('是否恢复') && !this.hasLeft) {
      this.faults.push('what was entered for another farmer is offered');
    }
    return super.agreesTo(question);
  }

  /** The form asks whether it is another farmer by now. */
  private isAnother(): boolean {
    // An answer is an entry.
    typeKey();
    if (this.person !== this.holder) return true;
    const isNews = this.corrected.has('person') || this.hasCorrectedBoth;
    if (!isNews) this.faults.push('who corrects nothing is asked who it is');
    return false;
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
      this.corrected.add('name');
      const name = this.expected.base.customerName;
      if (name)
        await this.type('base', { customerName: `${personOf(name)}${pick(['安', '平', ''])}` });
    },
    'corrects the number': async (pick) => {
      this.corrected.add('number');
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
      // Who has corrected both is asked before they go on with somebody else.
      if (this.hasCorrectedBoth) await this.goTo(1);
      await this.baseStep();
      this.mean(customerName);
      await this.type('base', { customerName, identifyNumber });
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
      const { map, customerType, began, expected, others, person, holder, known } = this;
      const corrected = new Set(this.corrected);
      const form = { map, customerType, began, expected, others, person, holder, known, corrected };
      this.left = [...this.left.filter((other) => !isSame(other.map, map)), form];
      await this.open(pick);
    },
    saves: (pick) => this.save(pick),
  };

  // Opening, and from step to step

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
    Object.assign(this, left ?? { corrected: new Set() });
    this.hasLeft = left !== undefined;
    // Somebody else may have got the certificate since.
    this.isOutdated = this.hasLeft && !isSame(left!.began, this.stored);
    this.wantsEntries = this.hasLeft && !this.isOutdated && pick([true, false]);
    this.isClosed = false;
    await this.show();
    if (!this.wantsEntries) this.startOver();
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
    this.person = this.holder = personOf(this.began.base.customerName ?? '');
    this.known = certificateOf(this.began.base);
  }

  private async show(): Promise<void> {
    this.end();
    const { mailAddress } = this.began.base;
    this.began = this.stored;
    const { base } = this.expected;
    if (this.wantsEntries && !this.replaces && base.mailAddress === mailAddress) {
      base.mailAddress = this.began.base.mailAddress;
    }
    this.page = new CustomerMainPageState(newRoute(this.map), undefined);
    this.close = this.page.attach();
    await vi.waitFor(() => expect(this.page.farmer).toBeTruthy());
    await settle();
    this.isOutdated = false;
    this.drawBase();
    this.lookThrough();
  }

  private async goTo(step: number): Promise<void> {
    this.page.goTo(step);
    await settle();
    if (step === 0) return;
    this.lookThrough();
    this.compare(this.farmer.toJson());
  }

  /** By now the form must have nothing of another farmer. */
  private lookThrough(): void {
    if (this.person !== this.holder) {
      for (const name of identity) this.others.base[name] = this.expected.base[name];
      this.expected = this.others;
      this.known = '';
    }
    this.holder = this.person;
    this.others = this.blank();
    this.corrected.clear();
  }

  private get isUnit(): boolean {
    return this.customerType === '2';
  }

  private get farmer() {
    return this.page.farmer!;
  }

  private async baseStep(): Promise<CustomerBaseinfoPageState> {
    if (this.page.step !== 0) await this.goTo(0);
    typeKey();
    return this.drawBase();
  }

  private drawBase(): CustomerBaseinfoPageState {
    const { type } = this.page;
    const base = new CustomerBaseinfoPageState(this.page.route, { type, farmer: this.farmer });
    base.initState();
    return base;
  }

  private async bankStep(): Promise<CustomerBankinfoPageState> {
    await this.goTo(1);
    typeKey();
    return new CustomerBankinfoPageState(this.page.route, this.farmer);
  }

  private async landStep(type: LandType): Promise<CustomerLandItemWidgetState> {
    await this.goTo(2);
    typeKey();
    return new CustomerLandItemWidgetState(this.page.route, { type, farmer: this.farmer });
  }

  // What is entered

  private enter(part: 'base' | 'bank', fields: Fields): void {
    const isNews = Object.entries(fields).some(
      ([name, value]) => this.expected[part][name] !== value,
    );
    if (isNews) Object.assign(this.others[part], fields);
    Object.assign(this.expected[part], fields);
  }

  private async type(part: 'base' | 'bank', fields: Fields): Promise<void> {
    const step = await (part === 'base' ? this.baseStep() : this.bankStep());
    for (const [name, value] of Object.entries(fields)) {
      const row = name === 'phoneNumber' ? (step as CustomerBaseinfoPageState).phone : null;
      const { onChanged, onEditingComplete } = row ?? step.fields.text(name as never);
      onChanged(value);
      onEditingComplete();
    }
    this.enter(part, fields);
    const { phoneNumber } = fields;
    if (phoneNumber && this.isUnit) this.enter(part, { linkPhoneNum: phoneNumber });
  }

  private get hasCorrectedBoth(): boolean {
    return this.corrected.has('name') && this.corrected.has('number');
  }

  private mean(name: string): void {
    this.corrected.add('person');
    if (this.person === this.holder) this.others = this.blank();
    this.person = personOf(name);
    // Who entered nothing before has no others.
    this.holder ||= this.person;
  }

  private chooseArea(pick: Pick): AdministrationModel {
    const area = Object.assign(new AdministrationModel(), pick(areas));
    vi.spyOn(AdministrationDialog, 'show').mockImplementationOnce(async (choose) => choose(area));
    return area;
  }

  private async photograph(person: (typeof people)[number]): Promise<void> {
    const base = await this.baseStep();
    if (!base.hasIdentityCard) return;
    // A card leaves no doubt that what was entered before is somebody else's.
    if (personOf(person.customerName) !== this.person) this.others = this.blank();
    this.mean(person.customerName);
    const { customerName: name, identifyNumber: idCardNumber, sex } = person;
    const card = { name, idCardNumber, sex: sex === '1' ? '男' : '女', endDate: '2039.01.02' };
    vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValueOnce(card);
    await base.readIdentityCard();
    this.lookThrough();
    Object.assign(this.expected.base, person, { identifyValidperiod: '2039-01-02' });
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
    this.began = recordOf(known);
    const { base: taken } = this.began;
    if (this.isUnit) taken.phoneNumber = taken.linkPhoneNum;
    this.startOver();
    this.began = began;
    this.corrected.clear();
  }

  private async chooseBank(pick: Pick): Promise<void> {
    const { region } = await this.bankStep();
    const before = this.expected.bank.openBankProvince;
    const province = await pickFrom(region.province, pick);
    if (province.chipCode !== before) {
      this.enter('bank', { openBankCity: '', openBankCityName: '' });
    }
    this.enter('bank', {
      openBankProvince: province.chipCode,
      openBankProvinceName: province.chipName,
    });
    if (pick([true, false])) return;
    const city = await pickFrom(region.city, pick);
    this.enter('bank', { openBankCity: city.chipCode, openBankCityName: city.chipName });
    if (city.chipCode!.slice(0, 2) !== province.chipCode!.slice(0, 2)) {
      this.faults.push('a bank’s city lies in another province');
    }
  }

  // What the farmer has

  private async addTarget(pick: Pick): Promise<void> {
    const type = pick([LandType.plant, LandType.culture, LandType.forest]);
    const step = await this.landStep(type);
    const { length } = this.farmer.customerTargetDtos!;
    step.addTarget();
    const target = this.farmer.customerTargetDtos![length]!;
    const area = this.chooseArea(pick);
    step.chooseArea(target);
    const expected: Fields = {
      ...area.toFields((level) => `administrationcname${level}`),
      templateCode: ['T01', 'T02', 'T03'][type],
    };
    this.expected.targets.push(expected);
    if (type !== LandType.culture) return this.fillPlot(step, target, expected);
    const herd = {
      breedAddress: `${++this.count}号圈`,
      quantityNumber: '5',
      unit: '2',
      unitName: '头',
      breedType: '01',
      breedTypeName: '圈养',
      animalAge: '3',
      groupName: '一组',
    };
    Object.assign(target, herd);
    const tags = { startEarLab: `${this.count}01`, endEarLab: `${this.count}06` };
    Object.assign(target.customerTargetEarNoDtoList![0]!, tags);
    Object.assign(expected, herd, { customerTargetEarNoDtoList: [tags] });
  }

  private fillPlot(
    step: CustomerLandItemWidgetState,
    target: CustomerTargetDto,
    expected: Fields,
  ): void {
    const plot = {
      areaPlotNo: `P-${++this.count}`,
      areaPlotName: '南田',
      areaPlotacreage: `${this.count}.5`,
      unit: '1',
      unitName: '亩',
      groupName: '一组',
      ...(expected.templateCode === 'T03' && {
        forestPowerNumber: '证',
        forestCertificate: '1-2',
        forestArea: '99',
      }),
    };
    const fields = step.fieldsOf(linesOf(target).at(-1)!);
    for (const [name, value] of Object.entries(plot)) fields.text(name as never).onChanged(value);
    expected[listOf(expected)] = [...(expected[listOf(expected)] ?? []), plot];
  }

  /** One that the farmer has, of a kind. */
  private async pickTarget(pick: Pick, ...codes: string[]) {
    await this.goTo(2);
    const places = this.expected.targets.flatMap(({ templateCode }, place) =>
      codes.includes(templateCode) ? [place] : [],
    );
    if (places.length === 0) return null;
    const place = pick(places);
    const expected = this.expected.targets[place]!;
    const step = await this.landStep(['T01', 'T02', 'T03'].indexOf(expected.templateCode));
    return { place, expected, step, target: this.farmer.customerTargetDtos![place]! };
  }

  private async addPlot(pick: Pick): Promise<void> {
    const found = await this.pickTarget(pick, 'T01', 'T03');
    if (!found) return;
    found.step.addLine(found.target);
    this.fillPlot(found.step, found.target, found.expected);
  }

  private async correctTarget(pick: Pick): Promise<void> {
    const found = await this.pickTarget(pick, 'T01', 'T02', 'T03');
    if (!found) return;
    const { step, target, expected } = found;
    if (expected.templateCode === 'T02') {
      const [tags, range] = [
        expected.customerTargetEarNoDtoList[0],
        target.customerTargetEarNoDtoList![0]!,
      ];
      range.endEarLab = tags.endEarLab = String(
        BigInt(tags.startEarLab) + BigInt(pick([7, 9, 11])),
      );
      if (pick([true, false, false])) {
        const more = { startEarLab: `${++this.count}01`, endEarLab: `${this.count}04` };
        step.addRange(target);
        Object.assign(target.customerTargetEarNoDtoList!.at(-1)!, more);
        expected.customerTargetEarNoDtoList.push(more);
      }
      step.calculateInsuredNumber(target);
      const counts = expected.customerTargetEarNoDtoList.map(({ startEarLab, endEarLab }: Fields) =>
        Number(BigInt(endEarLab) - BigInt(startEarLab)),
      );
      if (counts.every((count: number) => count > 0)) {
        expected.quantityNumber = String(counts.reduce((a: number, b: number) => a + b));
      }
      return;
    }
    const lines = linesOf(target);
    const line = pick(lines);
    const value = pick(['2.5', '7.77', '12', '50']);
    step.fieldsOf(line).typedNumber('areaPlotacreage').onChanged(value);
    expected[listOf(expected)][(lines as object[]).indexOf(line)].areaPlotacreage = value;
  }

  private async deletePlot(pick: Pick): Promise<void> {
    const found = await this.pickTarget(pick, 'T01', 'T03');
    if (!found) return;
    const lines = linesOf(found.target) as object[];
    const line = pick(lines);
    const place = lines.indexOf(line);
    found.step.deleteLine(found.target, line);
    const list: Fields[] = found.expected[listOf(found.expected)];
    list.splice(place, 1);
    if (list.length === 0) this.expected.targets.splice(found.place, 1);
  }

  private async deleteTarget(pick: Pick): Promise<void> {
    const found = await this.pickTarget(pick, 'T01', 'T02', 'T03');
    if (!found) return;
    found.step.deleteTarget(found.target);
    this.expected.targets.splice(found.place, 1);
  }

  // Saving

  private async save(pick: Pick): Promise<void> {
    await this.complete();
    await this.goTo(2);
    const register = structuredClone(this.gateway.state.farmers);
    this.replacesOther = false;
    const outcome = pick(['answered', 'answered', 'refused', 'unanswered'] as const);
    const restore = outcomes[outcome](this.url);
    await this.page.next().catch(() => {});
    restore();
    if (outcome !== 'answered') await this.page.next();
    if (!this.isClosed) return void this.faults.push(`not saved at step ${this.page.step}`);
    await this.check();
    const fault = this.faultInRegister(register);
    if (fault) this.faults.push(fault);
    if (this.faults.length === 0) await this.open(pick);
  }

  private compare(record: Fields): void {
    const fault = this.faultIn(record);
    if (fault) this.faults.push(fault);
  }

  protected faultIn(farmer: Fields): string | null {
    const { customerBasicInfoDto: base, customerBankInfoDto: bank, customerTargetDtos } = farmer;
    return difference({ base, bank, targets: customerTargetDtos }, this.expected);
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
        if (saved !== this.known && !this.replacesOther) return `${base.customerName} is replaced`;
      } else if (certificate === this.known) {
        if (now) return `${base.customerName} is there twice`;
      } else if (difference(now, farmer)) return `${base.customerName} has changed`;
    }
    return null;
  }

  /** Enters what is still missing. */
  private async complete(): Promise<void> {
    await this.goTo(1);
    const missing = (part: Fields, values: Fields) =>
      Object.fromEntries(Object.entries(values).filter(([name]) => !part[name]));
    const needed = this.isUnit
      ? { ...units[0]!, identifyType: '73', linkName: '蒋学明', linkAddress: '工业园区8号' }
      : { ...people[0]!, identifyType: '01', poorHouseHoldFlag: '00', regisCardFlag: '00' };
    await this.type(
      'base',
      missing(this.expected.base, {
        ...needed,
        phoneNumber: `1380000${1000 + this.count++}`,
        ...town,
      }),
    );
    await this.type(
      'bank',
      missing(this.expected.bank, {
        bankType: '103',
        openBank: '稻香支行',
        accountName: '户名',
        accountNum: `62284803952601${1000 + this.count++}`,
      }),
    );
  }
}

const listOf = ({ templateCode }: Fields) =>
  templateCode === 'T01' ? 'customerTargetPlantNoDtoList' : 'customerForestTargetDtoList';

const settle = () => new Promise((resolve) => setTimeout(resolve));
