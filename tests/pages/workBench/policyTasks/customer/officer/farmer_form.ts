// The form of a farmer in the hands of an officer, who knows at each moment what it should say.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { AdministrationModel } from '@/model/common/administration_model';
import type { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { LandType } from '@/model/workbench/policyTasks/customer/customer_type';
import { CustomerBankinfoPageState } from '@/pages/workBench/policyTasks/customer/customer_bankinfo_page_state';
import { CustomerBaseinfoPageState } from '@/pages/workBench/policyTasks/customer/customer_baseinfo_page_state';
import type { CustomerMainPageState } from '@/pages/workBench/policyTasks/customer/customer_main_page_state';
import { CustomerLandItemWidgetState } from '@/pages/workBench/policyTasks/customer/widgets/customer_land_item_widget_state';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import type { Fields } from '../../../../../../gateway/proposals';
import { difference } from '../../../../../support/difference';
import { FormOfficer } from '../../../../../support/form_officer';
import { type Pick, pickFrom } from '../../../../../support/random_officer';
import { typeKey } from '../../../../../support/taps';

export interface Expected {
  base: Fields;
  bank: Fields;
  targets: Fields[];
}

/** Some whom the register has, and some whom it doesn't know. */
export const people = [
  { customerName: '周德贵', identifyNumber: '320832196203204510', sex: '1' },
  { customerName: '徐兰英', identifyNumber: '320832197109183623', sex: '2' },
  { customerName: '王宝林', identifyNumber: '320832195811022716', sex: '1' },
  { customerName: '潘广林', identifyNumber: '320832197001011236', sex: '1' },
  { customerName: '沈桂芳', identifyNumber: '320832196805123427', sex: '2' },
];
export const units = [
  { customerName: '泽安县丰禾农机专业合作社', identifyNumber: '93320832MA1W7K2R41' },
  { customerName: '泽安县东滩畜牧有限公司', identifyNumber: '91320832MA27C4HT6P' },
];

/** Whoever it is, whatever has been corrected of the name. */
export const personOf = (name: string) => name.replace(/[安平]$/, '');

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

const identity = [
  'customerName',
  'customerType',
  'identifyType',
  'identifyTypecName',
  'identifyNumber',
];

export abstract class FarmerForm extends FormOfficer {
  protected page!: CustomerMainPageState;
  /** "1" for a person, "2" for a unit. */
  protected customerType = '1';
  /** Whether the officer has named another farmer than before. */
  protected isAnother = false;
  /** Name and number of whom the form was taken for last. */
  protected holder: [name?: string, number?: string] = [];
  /** What the gateway should get. */
  protected expected = this.blank();
  /** The certificates under which the register has what the form shows. */
  protected known: string[] = [];
  protected count = 0;

  protected blank(): Expected {
    return { base: { customerType: this.customerType }, bank: {}, targets: [] };
  }

  protected async goTo(step: number): Promise<void> {
    await this.page.goTo(step);
    if (step > 0) this.compare(this.farmer.toJson());
  }

  protected get named(): [name: string, number: string] {
    const { customerName, identifyNumber } = this.expected.base;
    return [customerName, identifyNumber];
  }

  protected get isUnit(): boolean {
    return this.customerType === '2';
  }

  protected get farmer() {
    return this.page.farmer!;
  }

  protected async baseStep(): Promise<CustomerBaseinfoPageState> {
    if (this.page.step !== 0) await this.goTo(0);
    typeKey();
    return this.drawBase();
  }

  protected drawBase(): CustomerBaseinfoPageState {
    const { type } = this.page;
    const props = { type, farmer: this.farmer, onChanged: this.page.settle };
    const base = new CustomerBaseinfoPageState(this.page.route, props);
    base.initState();
    return base;
  }

  protected async bankStep(): Promise<CustomerBankinfoPageState> {
    await this.goTo(1);
    typeKey();
    return new CustomerBankinfoPageState(this.page.route, this.farmer);
  }

  protected async landStep(type: LandType): Promise<CustomerLandItemWidgetState> {
    await this.goTo(2);
    typeKey();
    return new CustomerLandItemWidgetState(this.page.route, { type, farmer: this.farmer });
  }

  // What is entered

  protected enter(part: 'base' | 'bank', fields: Fields): void {
    Object.assign(this.expected[part], fields);
  }

  protected async type(part: 'base' | 'bank', fields: Fields): Promise<void> {
    const step = await (part === 'base' ? this.baseStep() : this.bankStep());
    for (const [name, value] of Object.entries(fields)) {
      const row = name === 'phoneNumber' ? (step as CustomerBaseinfoPageState).phone : null;
      const { onChanged, onEditingComplete } = row ?? step.fields.text(name as never);
      onChanged(value);
      this.enter(part, { [name]: value });
      onEditingComplete();
      await this.page.settle();
      if (this.holder.length === 0 && this.named.every(Boolean)) this.holder = this.named;
    }
    const { phoneNumber } = fields;
    if (phoneNumber && this.isUnit) this.enter(part, { linkPhoneNum: phoneNumber });
  }

  /** Enters somebody, who has nothing of another farmer before them. */
  protected async enterPerson(name: string, enter: () => Promise<unknown>): Promise<void> {
    const [before] = this.holder;
    this.isAnother = before !== undefined && personOf(before) !== personOf(name);
    await enter();
    if (this.isAnother) {
      const base = identity.map((name) => [name, this.expected.base[name]]);
      this.expected = { ...this.blank(), base: Object.fromEntries(base) };
      this.known = [];
      this.holder = this.named;
    }
    this.isAnother = false;
  }

  protected chooseArea(pick: Pick): AdministrationModel {
    const area = Object.assign(new AdministrationModel(), pick(areas));
    vi.spyOn(AdministrationDialog, 'show').mockImplementationOnce(async (choose) => choose(area));
    return area;
  }

  protected async photograph(person: (typeof people)[number]): Promise<void> {
    const base = await this.baseStep();
    if (!base.hasIdentityCard) return;
    const { customerName: name, identifyNumber: idCardNumber, sex } = person;
    const card = { name, idCardNumber, sex: sex === '1' ? '男' : '女', endDate: '2039.01.02' };
    vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValueOnce(card);
    await this.enterPerson(name, () => {
      this.enter('base', { customerName: name, identifyNumber: idCardNumber });
      return base.readIdentityCard();
    });
    Object.assign(this.expected.base, person, { identifyValidperiod: '2039-01-02' });
  }

  protected async chooseBank(pick: Pick): Promise<void> {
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

  protected async addTarget(pick: Pick): Promise<void> {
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

  protected fillPlot(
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
    const fields = step.fieldsOf(target.plots.at(-1)!);
    for (const [name, value] of Object.entries(plot)) fields.text(name as never).onChanged(value);
    expected[listOf(expected)] = [...(expected[listOf(expected)] ?? []), plot];
  }

  /** One that the farmer has, of a kind. */
  protected async pickTarget(pick: Pick, ...codes: string[]) {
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

  protected async addPlot(pick: Pick): Promise<void> {
    const found = await this.pickTarget(pick, 'T01', 'T03');
    if (!found) return;
    found.step.addLine(found.target);
    this.fillPlot(found.step, found.target, found.expected);
  }

  protected async correctTarget(pick: Pick): Promise<void> {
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
    const lines = target.plots;
    const line = pick(lines);
    const value = pick(['2.5', '7.77', '12', '50']);
    step.fieldsOf(line).typedNumber('areaPlotacreage').onChanged(value);
    expected[listOf(expected)][(lines as object[]).indexOf(line)].areaPlotacreage = value;
  }

  protected async deletePlot(pick: Pick): Promise<void> {
    const found = await this.pickTarget(pick, 'T01', 'T03');
    if (!found) return;
    const lines = found.target.plots as object[];
    const line = pick(lines);
    const place = lines.indexOf(line);
    found.step.deleteLine(found.target, line);
    const list: Fields[] = found.expected[listOf(found.expected)];
    list.splice(place, 1);
    if (list.length === 0) this.expected.targets.splice(found.place, 1);
  }

  protected async deleteTarget(pick: Pick): Promise<void> {
    const found = await this.pickTarget(pick, 'T01', 'T02', 'T03');
    if (!found) return;
    found.step.deleteTarget(found.target);
    this.expected.targets.splice(found.place, 1);
  }

  protected compare(record: Fields): void {
    const fault = this.faultIn(record);
    if (fault) this.faults.push(fault);
  }

  protected faultIn(farmer: Fields): string | null {
    const { customerBasicInfoDto: base, customerBankInfoDto: bank, customerTargetDtos } = farmer;
    return difference({ base, bank, targets: customerTargetDtos }, this.expected);
  }

  /** Enters what is still missing. */
  protected async complete(): Promise<void> {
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
