// The images of a claim, page by page.
import { integer, JsonRecord, listOf, recordOf, strict, text } from '../json_record';

export class QueryPrplcertifyimgReq extends JsonRecord({
  /** The report number, or the business number of a task. */
  businessno: strict(text),
  /** Counted from 0. */
  pageNum: strict(integer),
  pageSize: strict(integer),
  /** Empty for all types. */
  typecode: strict(text),
}) {}

/** One image. */
export class Content extends JsonRecord({
  businessno: strict(text),
  canceldate: strict(text),
  collectorcname: strict(text),
  collectorname: strict(text),
  displayname: strict(text),
  fileid: strict(text),
  flag: strict(text),
  imgfilename: strict(text),
  imgsize: strict(integer),
  imgtypecode: strict(text),
  lossitemcode: strict(text),
  lossitemname: strict(text),
  picname: strict(text),
  picpath: strict(text),
  policyno: strict(text),
  receivestatus: strict(text),
  remark: strict(text),
  serialno: strict(integer),
  signindate: strict(text),
  thirdpartycode: strict(text),
  typecode: strict(text),
  uploadfilename: strict(text),
  uploadnodeflag: strict(text),
  validstatus: strict(text),
  latitude: strict(text),
  longitude: strict(text),
  directionangle: strict(text),
  origin: strict(text),
}) {}

export class PageInfo extends JsonRecord({
  content: strict(listOf(() => Content)).whenPresent(),
  pageNum: strict(integer),
  pageSize: strict(integer),
  pages: strict(integer),
  startRow: strict(integer),
  totalCount: strict(integer),
}) {}

export class QueryPrplcertifyimgResp extends JsonRecord({
  pageInfo: strict(recordOf(() => PageInfo)).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
