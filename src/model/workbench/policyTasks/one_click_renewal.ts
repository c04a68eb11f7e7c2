// The list of policies that are due for renewal.
import { fixed, integer, JsonRecord, recordOf, strict, text } from '../../json_record';
import { PageRecord } from '../../page_record';
import { countsByClass, policyFields } from './policy_rows';

export class OneClickRenewalReq extends JsonRecord({
  /** The first page is 0. */
  pageNum: integer,
  pageSize: integer,
  /** The name of an insured or a policy's number. */
  participation: text,
  querytype: fixed(null),
}) {}

export class Content extends JsonRecord(policyFields(strict(text), strict(integer))) {}

export class AppQueryPolicyBaseInfolist extends PageRecord(() => Content) {}

export class OneClickRenewalResp extends JsonRecord({
  appQueryPolicyBaseInfolist: recordOf(() => AppQueryPolicyBaseInfolist).whenPresent(),
  rtnCode: text,
  rtnMsg: text,
  ...countsByClass,
}) {}
