import { JsonRecord, listOf, number, strict, text } from '../../json_record';
import { ProductKindBaseDto } from './product_kind_base_dto';

/** A temporary record: what is known of a proposal before its plots are drawn. */
export class TemporarySaveReq extends JsonRecord({
  /** Codes of province, city, county, town and village. */
  administration1: strict(text),
  administration2: strict(text),
  administration3: strict(text),
  administration4: strict(text),
  administration5: strict(text),
  appliname: strict(text),
  businesstype1: strict(text),
  classcode: strict(text),
  identifynumber: strict(text),
  identifytype: strict(text),
  identifytypename: strict(text),
  mobile: strict(text),
  policytype: strict(text),
  reservationNo: strict(text),
  riskcode: strict(text),
  subjectMatterLists: listOf(() => ProductKindBaseDto).whenPresent(),
  /** How many households take part. */
  sumquantity: strict(number),
  payMode: strict(text),
  awardfill: strict(text),
  comcode: strict(text),
  /** "1" when an assistant saves it, else "0". */
  xieBaoFlag: strict(text),
}) {}
