// The catastrophes that a loss can belong to, and the causes that a policy covers.
import { ChipDto } from '../../common/chip_dto';
import { fixed, JsonRecord, listOf, strict, text } from '../../json_record';

/** The catastrophe of a claim. */
export class FindCatasInfoByRegistDto extends JsonRecord({
  ctastropheCode: text,
  ctastropheName: text,
}) {}

/** Asks for the catastrophes of an area at a time. */
export class CatastropheCodeReq extends JsonRecord({
  causeDateTime: text,
  cityCode: text,
  countyCode: text,
  provinceCode: text,
  state: fixed('1'),
  comCode: text,
  causeCode: text,
}) {}

export class CatastropheCodeName extends JsonRecord({
  catastropheCode: strict(text),
  catastropheName: strict(text),
}) {}

export class CatastropheCodeResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
  content: strict(listOf(() => CatastropheCodeName)).whenPresent(),
}) {
  /** The catastrophes to choose from. */
  get choices(): ChipDto[] {
    return (this.content ?? []).map(({ catastropheCode, catastropheName }) =>
      ChipDto.of(catastropheCode, catastropheName),
    );
  }
}

/** The causes of loss that a policy covers. */
export class AdviceReasonRsp extends JsonRecord({
  /** The first text has all codes, with commas between them. */
  codelist: strict(listOf(text)),
  /** The first text has their names in the same order. */
  list: strict(listOf(text)),
  riskcode: strict(text),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {
  /** The causes to choose from. */
  get choices(): ChipDto[] {
    const [codes, names] = [this.codelist, this.list].map((list) => list?.[0]?.split(',') ?? []);
    return codes!
      .slice(0, names!.length)
      .map((code, index) => ChipDto.of(code, names![index] ?? ''));
  }
}
