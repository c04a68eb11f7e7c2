// Who stands behind a unit that applies for insurance or is insured.
import { integer, JsonRecord, text } from '../../../json_record';

const person = {
  address: text,
  applycode: text,
  applyname: text,
  /** What makes the person an owner. */
  beneficialownertype: text,
  beneficialownertypename: text,
  /** The name of `identitytype`. */
  identifytypename: text,
  identifyvalidperiod: text,
  identitynumber: text,
  identitytype: text,
  name: text,
  nationalitity: text,
  occupation: text,
  occupationname: text,
  phonenumber: text,
  serialno: integer,
  sex: text,
  sexname: text,
};

export class PrpTbeneficialowner extends JsonRecord({
  ...person,
  addresscounty: text,
  addressprefecture: text,
  addressprovince: text,
  /** "2" the applicant’s, "1" the insured’s. */
  befinsuredflag: text,
  addresscountyname: text,
  addressprefecturename: text,
  addressprovincename: text,
}) {}

export class PrpTactualcontroller extends JsonRecord({
  ...person,
  /** "2" the applicant’s, "1" the insured’s. */
  befinsuredflag: text,
  otherpersontype: text,
  otherpersontypename: text,
}) {}
