// The subsidies that an institution's customers get for a risk.
import { JsonRecord, listOf, number, strict, text } from '../../json_record';

export class QuerySubsityReq extends JsonRecord({
  comCode: strict(text),
  riskCode: strict(text),
}) {}

/** One change of a subsidy. */
export class TOperateTraceResDtoList extends JsonRecord({
  businessNo: strict(text),
  createBy: strict(text),
  createTime: strict(text),
  id: strict(text),
  operateContent: strict(text),
  operateTime: strict(text),
  operateType: strict(text),
  operatorCode: strict(text),
  operatorName: strict(text),
  requestParam: strict(text),
  systemCode: strict(text),
  traceType: strict(text),
  updateBy: strict(text),
  updateTime: strict(text),
  validStatus: strict(text),
}) {}

export class Subsity extends JsonRecord({
  id: text,
  applycode: text,
  riskcode: text,
  riskname: text,
  applyname: text,
  allowancetype: text,
  allowancetypename: text,
  /** The department that pays. */
  allowanceunit: text,
  /** Percent of the premium, or the amount itself. */
  allowanceproportion: number,
  /** "01" for a share of the premium, else a fixed amount. */
  allowancemode: text,
  allowancemodename: text,
  createby: text,
  createtime: text,
  updateby: text,
  updatetime: text,
  validstatus: text,
  validstatusname: text,
  tOperateTraceResDtoList: listOf(() => TOperateTraceResDtoList).whenPresent(),
}) {}

export class QuerySubsityResp extends JsonRecord({
  subsiotyList: listOf(() => Subsity).whenPresent(),
}) {
  /** The gateway sends the bare list. */
  static override fromJson<R>(this: new () => R, json: unknown): R {
    return super.fromJson({ subsiotyList: Array.isArray(json) ? json : null }) as R;
  }
}
