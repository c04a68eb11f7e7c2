// The risks that the insurer sells, by class of insurance.
import { integer, JsonRecord, number, recordOf, strict, text, truth } from '../../json_record';

/** Asks for the risks of a class. */
export class TemplateCodeReqDto extends JsonRecord({
  classcode: strict(text),
  templatecode: strict(text),
}) {}

export class RiskResBaseDtos extends JsonRecord({
  riskcode: text,
  riskcname: text,
  /** How many days a policy may last. */
  maxinsurancesection: integer,
  fileid: text,
  /** "T01" planting, "T02" breeding, "T03" forest, "T04" greenhouses. */
  templatecode: text,
  classcode: text,
}) {}

export class Sort extends JsonRecord({
  empty: strict(truth),
  sorted: strict(truth),
  unsorted: strict(truth),
}) {}

export class Pageable extends JsonRecord({
  offset: strict(integer),
  pageNumber: strict(integer),
  pageSize: strict(integer),
  paged: strict(truth),
  sort: strict(recordOf(() => Sort)).whenPresent(),
  unpaged: strict(truth),
}) {}

/** All that is laid down for a risk. */
export class RiskDetailRsp extends JsonRecord({
  applycode: strict(text),
  articlecode: strict(text),
  /** The business type of its proposals. */
  businesstypeagr: strict(text),
  calculator: strict(integer),
  classcode: strict(text),
  /** How the sum insured is confirmed; the payment mode of its proposals. */
  coverageconfirmtype: strict(text),
  createdate: strict(text),
  enddateflag: strict(text),
  flag: strict(text),
  groupcode: strict(text),
  manageflag: strict(text),
  maxinsurancesection: strict(number),
  newriskcode: strict(text),
  orderno: strict(text),
  pageNum: strict(integer),
  pageSize: strict(integer),
  pageable: strict(recordOf(() => Pageable)).whenPresent(),
  referencerisk: strict(text),
  riskcname: strict(text),
  riskcode: strict(text),
  riskename: strict(text),
  riskflag: strict(text),
  settletype: strict(text),
  starthour: strict(integer),
  templatecode: strict(text),
  templatename: strict(text),
  validstatus: strict(text),
  awardfill: strict(text),
  /** "05" marks a risk whose proposals open on the desktop only. */
  newCodeCode: strict(text).readOnly(),
}) {}
