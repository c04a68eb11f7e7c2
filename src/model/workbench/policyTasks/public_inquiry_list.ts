// The proposals whose lists of insured households are put up for public notice.
import { fixed, integer, JsonRecord, recordOf, text } from '../../json_record';
import { PageRecord } from '../../page_record';

export class PublicInquiryListReq extends JsonRecord({
  applicode: text,
  appliname: text,
  enddateend: text,
  enddatestart: text,
  insuredcode: text,
  insuredname: text,
  /** The first page is 0. */
  pageNum: integer,
  pageSize: integer,
  proposalno: text,
  startdateend: text,
  startdatestart: text,
  comcode: fixed(null),
}) {}

export class Content extends JsonRecord({
  appliname: text,
  insuredname: text,
  proposalno: text,
  publicitydate: text,
  publicityenddate: text,
  publicitynumber: text,
  /** "0" once a publicity was started. */
  status: text,
}) {}

export class PublicityQueryListRespDtoPageInfo extends PageRecord(() => Content) {}

export class PublicInquiryListResp extends JsonRecord({
  publicityQueryListRespDtoPageInfo: recordOf(
    () => PublicityQueryListRespDtoPageInfo,
  ).whenPresent(),
  rtnCode: text,
  rtnMsg: text,
}) {}
