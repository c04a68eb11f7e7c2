// What a farmer can insure in one area: plots of land, plots of forest, or one herd.
import { safeStr } from '@/utils/json_analytic';
import { JsonRecord, listOf, text } from '../../../json_record';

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

  /** Two targets lie in the same area when its names are the same, so they are joined one way. */
  static override fromJson<R>(this: new () => R, json: unknown): R {
    const source = Object(json);
    const names = [1, 2, 3, 4, 5].map((level) => safeStr(source[`administrationcname${level}`]));
    return super.fromJson({ ...source, administration: names.join('') }) as R;
  }
}
