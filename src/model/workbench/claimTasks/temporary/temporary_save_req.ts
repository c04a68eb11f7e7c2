// Temporary records: what is known of a proposal before its plots are drawn.
import { administrationFields } from '../../../common/administration_model';
import { integer, JsonRecord, listOf, number, strict, text, truth } from '../../../json_record';
import { ProductKindBaseDto } from '../../policyTasks/product_kind_base_dto';

/** What the editor and the list know alike. */
const temporaryFields = {
  /** The number that the gateway gives, or this phone to a record made offline. */
  reservationNo: strict(text),
  /** Codes and names of province, city, county, town and village. */
  administration1: strict(text),
  administrationname1: strict(text),
  administration2: strict(text),
  administrationname2: strict(text),
  administration3: strict(text),
  administrationname3: strict(text),
  administration4: strict(text),
  administrationname4: strict(text),
  administration5: strict(text),
  administrationname5: strict(text),
  classcode: strict(text),
  classname: strict(text),
  riskcode: strict(text),
  riskname: strict(text),
  /** The coverages that were chosen. */
  subjectMatterLists: listOf(() => ProductKindBaseDto).whenPresent(),
  /** The insurance method. */
  policytype: strict(text),
  policytypename: strict(text),
  businesstype1: strict(text),
  businesstype1name: strict(text),
  /** How many households take part. */
  sumquantity: strict(number),
  appliname: strict(text),
  identifytype: strict(text),
  identifytypename: strict(text),
  identifynumber: strict(text),
  mobile: strict(text),
  /** How the sum insured of the risk is confirmed. */
  payMode: strict(text).or('paymode'),
  awardfill: strict(text),
};

export class TemporarySaveReq extends JsonRecord({
  ...temporaryFields,
  /** Whether the record belongs to offline work. */
  isOffline: strict(truth),
  /** 1 once an offline record has been uploaded. */
  submitFlag: strict(integer),
  /** The number that an offline record got by its upload. */
  proposalno: strict(text),
  comcode: strict(text),
  /** "1" when an assistant saves it, else "0". */
  xieBaoFlag: strict(text),
}) {
  // Known on the screens only.
  templatecode: string | null = null;
  awardfillname: string | null = null;

  get subject(): string {
    return [this.appliname, this.riskname].filter(Boolean).join('\n');
  }

  /** What the gateway saves. */
  override toJson(): Record<string, unknown> {
    return this.toJsonOf([
      'administration1',
      'administration2',
      'administration3',
      'administration4',
      'administration5',
      'appliname',
      'businesstype1',
      'classcode',
      'identifynumber',
      'identifytype',
      'identifytypename',
      'mobile',
      'policytype',
      'reservationNo',
      'riskcode',
      'subjectMatterLists',
      'sumquantity',
      'payMode',
      'awardfill',
      'comcode',
      'xieBaoFlag',
    ]);
  }

  /** The area, with which the next record starts. */
  toJsonForAdministration(): Record<string, unknown> {
    return this.toJsonOf(administrationFields);
  }

  /** What the screen for plots and photos of an offline record gets. */
  toJsonForOfflineInfo(): Record<string, unknown> {
    return {
      ...this.toJsonForAdministration(),
      ...this.toJson(),
      ...this.toJsonOf(['riskname']),
    };
  }

  /** What the editor of an offline record starts with. */
  toJsonForParm(): Record<string, unknown> {
    return { ...this.toJsonForAdministration(), ...this.toJsonOf(['isOffline']) };
  }
}

/** A row of the list; the editor reads its JSON as a `TemporarySaveReq`. */
export class CertificateOfCertificateSmallVoList extends JsonRecord({
  ...temporaryFields,
  coverage: text,
  kindCode: strict(text),
  kindCname: strict(text),
  rate: text,
  /** "APP" for a record made in this application. */
  origin: strict(text),
  /** Whether its plots must lie near the user. */
  limitFlag: strict(truth),
  /** Set by the list for the editor: whether it opens for editing. */
  edit: strict(truth),
}) {}
