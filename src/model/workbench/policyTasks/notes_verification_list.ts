// The proposals whose policyholders are asked for a code from a text message.
import { integer, JsonRecord, listOf, recordOf, strict, text } from '../../json_record';

export class QueryListToVerificationReq extends JsonRecord({
  appliname: text,
  comcode: text,
  /** The first page is 0. */
  pageNum: integer,
  pageSize: integer,
  proposalno: text,
  /** "0" for those without a message yet, "1" for the others. */
  sendflag: text,
  /** "1" for the verified ones, "0" for the others. */
  sendstatus: text,
  startdatebegin: text,
  startdateend: text,
}) {}

export class Content extends JsonRecord({
  appliidentifynumber: strict(text),
  appliidentifytype: strict(text),
  appliidentifytypename: strict(text),
  appliinsuredname: strict(text),
  applimobile: strict(text),
  proposalno: strict(text),
  sendstatus: strict(text),
  sendstatusname: strict(text),
}) {}

export class QueryListToVerificationDtos extends JsonRecord({
  content: listOf(() => Content).whenPresent(),
  pageNum: strict(integer),
  pageSize: strict(integer),
  pages: strict(integer),
  startRow: strict(integer),
  totalCount: strict(integer),
}) {}

export class QueryListToVerificationResp extends JsonRecord({
  queryListToVerificationDtos: recordOf(() => QueryListToVerificationDtos).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
