// The main facts of one policy.
import { integer, JsonRecord, number, text } from '../../json_record';

/** As the gateway tells them. */
export class ResponseQueryDetailInfo extends JsonRecord({
  policyno: text,
  proposalno: text,
  riskcode: text,
  riskname: text,
  insuredname: text,
  appliname: text,
  startdate: text,
  starthour: integer,
  enddate: text,
  endhour: integer,
  comcode: text,
  comname: text,
  sumamount: number,
  sumpremium: number,
  businesstype1: text,
  businesstype1name: text,
  /** How it is insured. */
  policytype: text,
  policytypename: text,
  /** What the insured pay themselves. */
  selfinsurancepremium: number,
  insurancecode: text,
}) {}

/** As the screen shows them: what is missing is an empty text or 0. */
export class PolicyDetail extends JsonRecord({
  policyno: text,
  appInsuredname: text,
  insuredname: text,
  riskName: text,
  riskCode: text,
  comName: text,
  businessType: text,
  insuredMethod: text,
  startDate: text,
  endDate: text,
  sumamount: number,
  sumpremium: number,
  planfee: number,
}) {
  /** `policyno` is the number that was asked for. */
  static of(policyno: string, reply: ResponseQueryDetailInfo): PolicyDetail {
    return PolicyDetail.fromJson({
      ...reply,
      policyno,
      appInsuredname: reply.appliname,
      riskName: reply.riskname,
      riskCode: reply.riskcode,
      comName: reply.comname,
      businessType: reply.businesstype1name,
      insuredMethod: reply.policytypename,
      startDate: reply.startdate,
      endDate: reply.enddate,
      planfee: reply.selfinsurancepremium,
    });
  }
}
