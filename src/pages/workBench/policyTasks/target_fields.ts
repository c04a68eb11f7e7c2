// What is told of each kind of thing that a farmer insures, in the order of the rows on its card.
import type {
  CustomerForestTargetDto,
  CustomerPlantTargetDto,
  CustomerTargetDto,
} from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { LandType } from '@/model/workbench/policyTasks/customer/customer_type';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import type { TextKey } from '@/widgets/pickers/record_fields';

export interface TargetField<R> {
  title: string;
  /** Where the text lies that the row shows. */
  key: TextKey<R>;
  isNumber?: boolean;
  /** The text is the name of an entry of this dictionary, whose code lies under `code`. */
  dictionary?: DataDictionaryType;
  code?: TextKey<R>;
}

const unit = {
  title: '计量单位',
  key: 'unitName',
  dictionary: DataDictionaryType.unitcodes,
  code: 'unit',
} as const;

const group = { title: '组别', key: 'groupName' } as const;

/** Land, and greenhouses too. */
export const plotFields: TargetField<CustomerPlantTargetDto>[] = [
  { title: '地块编号', key: 'areaPlotNo' },
  { title: '地块名称', key: 'areaPlotName' },
  { title: '地块投保面积', key: 'areaPlotacreage', isNumber: true },
  unit,
  group,
];

export const forestFields: TargetField<CustomerForestTargetDto>[] = [
  { title: '地块编号', key: 'areaPlotNo' },
  { title: '地块名称', key: 'areaPlotName' },
  { title: '林权证号', key: 'forestPowerNumber' },
  { title: '林班号', key: 'forestCertificate' },
  { title: '林地面积', key: 'forestArea', isNumber: true },
  { title: '投保面积', key: 'areaPlotacreage', isNumber: true },
  unit,
  group,
];

export const herdFields: TargetField<CustomerTargetDto>[] = [
  { title: '养殖地点', key: 'breedAddress' },
  { title: '耳标号/批次号', key: 'earTags' },
  { title: '投保数量', key: 'quantityNumber', isNumber: true },
  // Animals are counted in heads, which only the insurer's own list has.
  { ...unit, dictionary: DataDictionaryType.unitcode },
  {
    title: '养殖方式',
    key: 'breedTypeName',
    dictionary: DataDictionaryType.coverStyle,
    code: 'breedType',
  },
  { title: '畜龄(月)', key: 'animalAge' },
  group,
];

/** Where the plots or the herd of a target lie. */
export const areaField: TargetField<CustomerTargetDto> = {
  title: '投保行政区划',
  key: 'administration',
};

/** The insurance that each kind of target is for, and the code that a target of it carries. */
export const insuranceOf = {
  [LandType.plant]: { templateCode: TemplateCode.land, label: '种植险' },
  [LandType.culture]: { templateCode: TemplateCode.herds, label: '养殖险' },
  [LandType.forest]: { templateCode: TemplateCode.forest, label: '森林险' },
};
