// What a farmer can insure in one area: plots of land, plots of forest, or one herd.
import { administrationLevels } from '../../../common/administration_model';
import { JsonRecord, listOf, text } from '../../../json_record';
import { TemplateCode } from '../template_code';

/** A plot of land, or a greenhouse. */
export class CustomerPlantTargetDto extends JsonRecord({
  areaPlotNo: text,
  unit: text,
  unitName: text,
  areaPlotacreage: text,
  areaPlotName: text,
  groupName: text,
}) {}

export class CustomerForestTargetDto extends JsonRecord({
  unit: text,
  /** How much of it is insured. */
  areaPlotacreage: text,
  unitName: text,
  areaPlotNo: text,
  /** The number of the forest-right certificate. */
  forestPowerNumber: text,
  areaPlotName: text,
  forestArea: text,
  /** The number of the compartment. */
  forestCertificate: text,
  groupName: text,
}) {}

/** Ear tags, or batches, from one number to another. */
export class CustomerTargetEarNoDto extends JsonRecord({
  startEarLab: text,
  endEarLab: text,
}) {}

/** What can be chosen by itself: a plot of land or of forest, or a whole herd. */
export type Choosable = CustomerPlantTargetDto | CustomerForestTargetDto | CustomerTargetDto;

export class CustomerTargetDto extends JsonRecord({
  customerForestTargetDtoList: listOf(() => CustomerForestTargetDto),
  administration3: text,
  unitName: text,
  /** The names of the whole area in one text; null until the target is read from JSON. */
  administration: text,
  earLab: text,
  forestCertificate: text,
  administration4: text,
  areaPlotName: text,
  administrationcname1: text,
  forestArea: text,
  administrationcname2: text,
  /** In months. */
  animalAge: text,
  administrationcname3: text,
  customerTargetPlantNoDtoList: listOf(() => CustomerPlantTargetDto),
  administrationcname4: text,
  areaPlotacreage: text,
  administration5: text,
  administration1: text,
  administrationcname5: text,
  breedAddress: text,
  customerTargetEarNoDtoList: listOf(() => CustomerTargetEarNoDto),
  forestPowerNumber: text,
  /** "T01" for land, "T02" for a herd, "T03" for forest. */
  templateCode: text.or('templatecode'),
  administration2: text,
  areaPlotNo: text,
  /** How the animals are kept. */
  breedType: text,
  /** How many animals. */
  quantityNumber: text,
  unit: text,
  breedTypeName: text,
  groupName: text,
}) {
  /** The ear tags of a herd as they are read, one range a line. */
  get earTags(): string {
    return (this.customerTargetEarNoDtoList ?? [])
      .map(({ startEarLab, endEarLab }) => `${startEarLab ?? ''}-${endEarLab ?? ''}`)
      .join('\n');
  }

  /** Those of land, greenhouses or forest. */
  get plots() {
    const { templateCode, customerForestTargetDtoList: forest } = this;
    return (
      (templateCode === TemplateCode.forest ? forest : this.customerTargetPlantNoDtoList) ?? []
    );
  }

  get parts(): Choosable[] {
    return this.templateCode === TemplateCode.herds ? [this] : this.plots;
  }

  /** Where it lies, from the province down. */
  get area(): string {
    return administrationLevels
      .map((level) => this[`administrationcname${level}` as const])
      .join('');
  }

  static override fromJson<R>(this: new () => R, json: unknown): R {
    const target = super.fromJson(json) as CustomerTargetDto;
    target.administration = target.area;
    return target as R;
  }
}
