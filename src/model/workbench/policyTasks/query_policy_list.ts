// The list of policies.
import { integer, JsonRecord, recordOf, text } from '../../json_record';
import { PageRecord } from '../../page_record';
import { countsByClass, policyFields } from './policy_rows';

export class QueryPolicyListReq extends JsonRecord({
  /** The first page is 0. */
  pageNum: integer,
  pageSize: integer,
  /** A policy's number or a name. */
  participation: text,
  /** "0" all, "1" planting, "2" breeding, "3" forest insurance. */
  querytype: text,
  comCode: text,
  appliName: text,
}) {}

export class Content extends JsonRecord({
  ...policyFields(text, integer),
  insurancecode: text,
}) {}

export class AppQueryPolicyBaseInfolist extends PageRecord(() => Content) {}

export class QueryPolicyListResp extends JsonRecord({
  appQueryPolicyBaseInfolist: recordOf(() => AppQueryPolicyBaseInfolist).whenPresent(),
  /** Null only where there is no answer. */
  rtnCode: text,
  rtnMsg: text,
  ...countsByClass,
}) {}
