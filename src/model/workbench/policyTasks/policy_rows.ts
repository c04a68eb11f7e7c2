// What the lists of policies, of renewals and of proposals have in common.
import { integer, type Kind } from '../../json_record';

/** A policy; `text` and `integer` say how the values are read. */
export const policyFields = (text: Kind<string>, integer: Kind<number>) => ({
  appliidentifynumber: text,
  appliname: text,
  coinsflag: text,
  coinsflagname: text,
  comcode: text,
  comname: text,
  enddate: text,
  endhour: integer,
  insuredname: text,
  policyno: text,
  proposalno: text,
  riskcode: text,
  riskname: text,
  startdate: text,
  starthour: integer,
  statquantity: text,
  statunitcode: text,
  statunitname: text,
  templatecode: text,
  templatename: text,
});

/** How many there are in all, and of planting, breeding and forest insurance. */
export const countsByClass = {
  sumcount: integer,
  t01count: integer,
  t02count: integer,
  t03count: integer,
};
