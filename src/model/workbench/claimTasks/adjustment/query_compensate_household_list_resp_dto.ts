import { integer, JsonRecord, listOf, strict, text } from '../../../json_record';
import { PrplvirturlitemDto } from '../prplvirturlitem_dto';

export class QueryCompensateHouseholdListRespDto extends JsonRecord({
  prplvirturlitemDtos: strict(listOf(() => PrplvirturlitemDto)).whenAbsent(() => []),
  rtnCode: text,
  rtnMsg: text,
  /** How many of them were imported as a list, of which another call gives the first page. */
  countExcel: strict(integer),
}) {
  /** How many households an imported list has; null for one that wasn't imported. */
  totalCount: number | null = null;
}
