// How the inspection of a household's insured objects went.
import {
  fixed,
  integer,
  JsonRecord,
  listOf,
  number,
  recordOf,
  strict,
  text,
} from '../../json_record';

export class CheckAssistantPersonInfoDetailReq extends JsonRecord({
  familyno: fixed(null),
  pageNum: integer,
  pageSize: integer,
  participation: fixed(null),
  proposalno: text,
  virturlflag: fixed(null),
}) {}

/** A plot on the map. */
export class Locationmodels extends JsonRecord({
  center: text,
  familyno: integer,
  farmnumber: text,
  id: text,
  labels: text,
  landnumber: text,
  path: text,
  proposalno: text,
  zindex: text,
  zoom: text,
}) {}

export class QuerystandardsubDetailDto extends JsonRecord({
  addressname: text,
  amount: number,
  applimobile: text,
  createTime: text,
  familyname: text,
  familyno: integer,
  identifynumber: text,
  identifytype: text,
  identifytypename: text,
  itemdetailname: text,
  locationmodels: listOf(() => Locationmodels).whenPresent(),
  premium: number,
  proposalno: text,
  /** "02" when a group is insured. */
  proposaltype: text,
  proposaltypename: text,
  quantity: number,
  remark: text,
  riskcode: text,
  riskcodename: text,
  /** What the farmer pays of the premium. */
  selfpremium: number,
  standardstatus: text,
  standardstatusname: text,
  standardtime: text,
  unit: text,
  unitname: text,
  virturlflag: text,
  virturlflagname: text,
}) {}

export class CheckAssistantPersonInfoDetailResp extends JsonRecord({
  querystandardsubDetailDto: recordOf(() => QuerystandardsubDetailDto).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
