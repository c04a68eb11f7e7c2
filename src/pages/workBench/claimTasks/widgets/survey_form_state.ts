// The form of what a survey has found. The survey itself and the quick claim have one each, over
// records of their own.
import { AuthService } from '@/controller/session/auth_service';
import { type administrationFields, areaName } from '@/model/common/administration_model';
import { ChipDto } from '@/model/common/chip_dto';
import { CatastropheCodeReq } from '@/model/workbench/claimTasks/catastrophe';
import { PrplcheckGisDto } from '@/model/workbench/claimTasks/prplcheck_gis_dto';
import { dropSecondTap } from '@/platform/second_tap';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { SurveyAssisService } from '@/services/workbench/claimTasks/survey_assis_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { DateUtil } from '@/utils/date_util';
import { parseNumber } from '@/utils/json_analytic';
import { pickInsureArea } from '@/widgets/area/pick_insure_area';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { DateType, showCupertinoDatePicker } from '@/widgets/pickers/date_pick';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { numberField, RecordFields } from '@/widgets/pickers/record_fields';
import { openWatermarkCamera, WatermarkCameraSelectType } from '../../commonTools/watermark_camera';

type Text = string | null;

/** A number as the record holds it. */
type Amount = number | string | null;

type Area = Record<(typeof administrationFields)[number], Text>;

/** What the form edits. The record of a quick claim has these very fields. */
export interface SurveyFacts extends Area {
  checkDate: Text;
  damageInsured: Amount;
  damageStartDate: Text;
  damageStartHour: Text;
  lossesNumber: Amount;
  affectedArea: Amount;
  noProductionArea: Amount;
  disasterArea: Amount;
  deathQuantity: Amount;
  killQuantity: Amount;
  estimateLoss: Amount;
  lossesUnitName: Text;
  affectedUnitName: Text;
  noProductionUnitName: Text;
  disasterUnitName: Text;
  deathUnitName: Text;
  killUnitName: Text;
  currency: Text;
  damageCode: Text;
  damageName: Text;
  damagedSubject: Text;
  damagedSubjectName: Text;
  catastropheCode: Text;
  catastropheName: Text;
  innocenttreatmentflag: Text;
}

type NumberFact = {
  [Key in keyof SurveyFacts]: SurveyFacts[Key] extends Text ? never : Key;
}[keyof SurveyFacts];

interface Options {
  canEdit: boolean;
  /** Animals are counted, everything else is measured. */
  isOfAnimals: boolean;
  policyno: Text;
  registno: Text;
  /** What is stored for a number as it was typed. */
  read: (text: string, fact: NumberFact) => Amount;
  /** Where the survey was made: the record's own list, which the form changes. */
  locations: () => PrplcheckGisDto[];
  /** What the events of catastrophes are looked up by, if that isn't the chosen cause. */
  eventCause?: () => Text;
  /** Asks for the place of the damage, if not in the way of insured land. */
  pickArea?: (take: (area: Area) => void) => void;
  /** Whether another place leaves the chosen event as it is. */
  keepsEvent?: boolean;
  /** Where typed counts are kept, by their facts; otherwise they end with the form. */
  typedCounts?: Record<string, string>;
  /** Hears when the damage happened, as "2026-08-14 16:20:00.000". */
  onMoment?: (moment: string) => void;
}

const noEvent = { catastropheCode: '', catastropheName: '' };

const earliest = new Date(1970, 0, 1);

export class SurveyFormState {
  readonly fields: RecordFields<SurveyFacts>;
  /** These are kept as they are typed, so that a 0 counts as filled in. */
  private readonly typed: Partial<Record<NumberFact, string>>;

  constructor(
    readonly facts: () => SurveyFacts,
    readonly redraw: () => void,
    readonly options: Options,
  ) {
    this.fields = new RecordFields(facts, redraw);
    this.typed = options.typedCounts ?? {};
  }

  /** Where nothing is filled in, a field asks for it rather than show a 0. */
  textOf(fact: NumberFact): string {
    const { canEdit } = this.options;
    const text = String(this.facts()[fact] ?? (canEdit ? '' : 0));
    return this.typed[fact] ?? (canEdit && Number(text) === 0 ? '' : text);
  }

  number = (fact: NumberFact) => ({
    ...numberField((text) => {
      const isCount = fact === 'deathQuantity' || fact === 'killQuantity';
      const value = this.options.read(text, fact);
      // What isn't stored has to be typed again.
      if (isCount) this.typed[fact] = parseNumber(text) === null || value === null ? '' : text;
      Object.assign(this.facts(), { [fact]: value });
    }),
    value: this.textOf(fact),
    onEditingComplete: this.redraw,
  });

  /** The first thing that is wrong with the quantities, which must fit one another. */
  get quantityError(): string | null {
    const amount = (fact: NumberFact) => Number(this.facts()[fact] ?? 0);
    const paid = amount('lossesNumber');
    if (this.options.isOfAnimals) {
      const dead = amount('deathQuantity');
      if (paid > dead) return '赔付数量应小于或等于死亡数量';
      return dead < amount('killQuantity') ? '死亡数量应大于或等于扑杀数量' : null;
    }
    const affected = amount('affectedArea');
    if (amount('disasterArea') < affected) return '受灾面积应大于或等于成灾面积';
    if (paid < affected) return '赔付数量要大于成灾面积';
    return affected < amount('noProductionArea') ? '成灾面积应大于或等于绝产面积' : null;
  }

  /** Another time, place or cause has other events; who confirms the same one keeps theirs. */
  private withEvent(chosen: Partial<SurveyFacts>): Partial<SurveyFacts> {
    const facts = this.facts();
    const names = Object.keys(chosen) as (keyof SurveyFacts)[];
    const isOther = names.some((name) => (chosen[name] ?? '') !== (facts[name] ?? ''));
    return isOther ? { ...chosen, ...noEvent } : chosen;
  }

  get checkDate() {
    const options = { title: '查勘日期', minValue: earliest, maxValue: new Date() };
    return this.fields.date('checkDate', options);
  }

  get moment() {
    const { damageStartDate, damageStartHour } = this.facts();
    const value = `${damageStartDate ?? ''} ${damageStartHour ?? ''}`.trim();
    return this.fields.pick(value, (change) => {
      const start = DateUtil.getDateTime(value);
      start.setSeconds(0, 0);
      const options = { dateType: DateType.YMD_HM, minValue: earliest, title: '出险时间' };
      const choose = (_: string, moment: string) => {
        const [damageStartDate, time = ''] = moment.split(' ');
        this.options.onMoment?.(moment);
        change(this.withEvent({ damageStartDate, damageStartHour: time.slice(0, 8) }));
      };
      showCupertinoDatePicker(choose, start, options);
    });
  }

  get place() {
    const facts = this.facts();
    const { keepsEvent, pickArea = (take) => pickInsureArea(facts, take) } = this.options;
    return this.fields.pick(areaName(facts), (change) =>
      pickArea((area) => change(keepsEvent ? area : this.withEvent(area))),
    );
  }

  get cause() {
    const { damageCode, damageName } = this.facts();
    return this.fields.pick(damageName, async (change) => {
      const causes = await SurveyAssisService.findAdviceReason(this.options.policyno ?? '');
      if (!causes) return;
      const choose = ({ chipCode, chipName }: ChipDto) =>
        change(this.withEvent({ damageCode: chipCode, damageName: chipName }));
      OVKCupertinoPick.dropSingleSelect(choose, causes.choices, { initCode: damageCode });
    });
  }

  get subject() {
    return this.fields.oneOf(['damagedSubject', 'damagedSubjectName'], async () => {
      const subjects = await SurveyAssisService.findSurveyLoss(this.options.policyno ?? '');
      if (subjects?.length === 0) return void Alert('暂无标的');
      return subjects?.map(({ itemcode, itemcname }) => ChipDto.of(itemcode, itemcname));
    });
  }

  get event() {
    return this.fields.oneOf(['catastropheCode', 'catastropheName'], async () => {
      const facts = this.facts();
      const { comCode } = await AuthService.getUserInfo();
      const events = await SurveyAssisService.findCatastropheCode(
        CatastropheCodeReq.with({
          causeDateTime: `${facts.damageStartDate ?? ''} ${facts.damageStartHour ?? ''}`,
          provinceCode: facts.administration1,
          cityCode: facts.administration2,
          countyCode: facts.administration3,
          causeCode: this.options.eventCause?.() ?? facts.damageCode,
          comCode,
        }),
      );
      if (events?.choices.length === 0) {
        return void Alert('无可用灾害事件，请更换出险地点或时间或出险原因');
      }
      return events?.choices;
    });
  }

  /** Whether dead animals were disposed of without harm. */
  get disposal() {
    const { innocenttreatmentflag: flag } = this.facts();
    return this.fields.pick(flag && (flag === '1' ? '是' : '否'), (change) =>
      OVKPickerDataService.pickSingleData(
        ({ chipCode }) => change({ innocenttreatmentflag: chipCode }),
        DataDictionaryType.yesOrNot,
        { initCode: flag },
      ),
    );
  }

  /** The camera tells where it was; its photo isn't kept. */
  async photograph(location: PrplcheckGisDto): Promise<void> {
    const photo = await openWatermarkCamera(WatermarkCameraSelectType.takeForGIS);
    if (!photo) return;
    assign(location, { latitude: photo.lat ?? '', longitude: photo.lng ?? '' });
    this.redraw();
  }

  addLocation = (): void => {
    const locations = this.options.locations();
    if (!isComplete(locations.at(-1)!)) return void Alert('请输入查勘地点和经纬度');
    // "删除" takes the place of "增加".
    dropSecondTap();
    locations.push(newLocation(this.options.registno));
    this.redraw();
  };

  removeLocation(location: PrplcheckGisDto): void {
    const locations = this.options.locations();
    dropSecondTap();
    locations.splice(locations.indexOf(location), 1);
    this.redraw();
  }
}

export const newLocation = (registno: Text) =>
  PrplcheckGisDto.with({ registno, latitude: '', longitude: '', checkaddress: '' });

export const isComplete = ({ latitude, longitude, checkaddress }: PrplcheckGisDto): boolean =>
  Boolean(latitude && longitude && checkaddress);
