// How a survey is saved: what it has found, its report as a text, its photos, and what it corrects.
import { fixed, integer, JsonRecord, listOf, number, recordOf, text } from '../../json_record';
import { SavePrplcertifyimgReqDto } from './certify_images';
import { PrplcheckGisDto } from './prplcheck_gis_dto';

const nothing = fixed(null);

export class PrplcheckDto extends JsonRecord({
  accidentcode: nothing,
  accidentname: nothing,
  accidenttype: nothing,
  acciletterflag: nothing,
  acciletterno: nothing,
  affectedarea: number,
  affectedunit: text,
  arrvitetime: nothing,
  assessarea: nothing,
  assesscheckername: nothing,
  assesscheckernumber: nothing,
  assesscity: nothing,
  assessprovince: nothing,
  brigandageflag: nothing,
  checkdate: text,
  /** The surveyor; an assistant leaves it empty. */
  checker1: text,
  checker2: nothing,
  checkercerticode: nothing,
  checklinker: nothing,
  checknature: text,
  checksite: text,
  checktype: text,
  checkunitname: nothing,
  claimflag: nothing,
  claimno: nothing,
  claimnotificationflag: text,
  claimtype: nothing,
  cooperationflag: nothing,
  damageaddress: nothing,
  damageaddressmark: nothing,
  damageaddresstype: nothing,
  damageareacode: fixed('1'),
  damagecode: text,
  /** How many households are affected. */
  damageinsured: integer,
  damagename: text,
  damagestartdate: text,
  damagestarthour: text,
  damagetypecode: nothing,
  damagetypename: nothing,
  deathquantity: number,
  deathunit: text,
  disasterarea: number,
  disasterunit: text,
  entrustflag: nothing,
  estimatefee: number,
  estimateloss: number,
  firstsiteflag: nothing,
  flag: nothing,
  handleunit: nothing,
  handleunitcode: nothing,
  indemnityduty: nothing,
  injuryflag: nothing,
  innocenttreatmentflag: text,
  insurecarflag: nothing,
  ismeetcustomercheck: nothing,
  issingleaccident: nothing,
  issitecheck: nothing,
  killquantity: number,
  killunit: text,
  linkmanname: nothing,
  linkmanphone: nothing,
  linkmantype: nothing,
  lossesnumber: number,
  lossesunitcode: text,
  mobiledealendtime: nothing,
  mobiledealstarttime: nothing,
  noproductionarea: number,
  noproductionunit: text,
  optiontype: nothing,
  payselfflag: nothing,
  personcarphotoflag: nothing,
  policyno: text,
  primarysceneflag: nothing,
  quickflag: nothing,
  referkind: nothing,
  referserialno: nothing,
  registno: nothing,
  remark: nothing,
  repeatinsureflag: fixed('N'),
  riskcode: text,
  roadflag: nothing,
  smallcase: nothing,
  standcaseflag: nothing,
  standcasereason: nothing,
  subcertitype: nothing,
  subclaimflag: nothing,
  subrogate: nothing,
  syncmobile: nothing,
  temporarycarflag: nothing,
  thirdvehicleflag: nothing,
  unittype: nothing,
}) {}

/** What was reported otherwise than the survey has found it. */
export class CheckModifyRegistDto extends JsonRecord({
  /** Of the village, or of the town where no village is known. */
  causeAreaCode: text,
  causeAreaName: text,
  causeCode: text,
  causeName: text,
  causeDateTime: text,
  ctastropheCode: text,
  ctastropheName: text,
  damagedSuject: text,
  damagedSubjectName: text,
  /** "1" when a survey has corrected the report before, else "0". */
  modifyFlag: text,
  registNo: text,
  version: integer,
}) {}

export class SaveCheckReqDto extends JsonRecord({
  businessno: text,
  comcode: text,
  /** The report on the survey. */
  context: text,
  deptname: text,
  handledept: text,
  handlercode: text,
  handlername: text,
  insuredname: text,
  nodestatus: text,
  operateType: text,
  prplcheckDto: recordOf(() => PrplcheckDto),
  prplvirturlitemSaveReqDto: fixed({ prplvirturlitemDtos: [] }),
  registno: text,
  type: fixed('App'),
  prplcheckGisDtoList: listOf(() => PrplcheckGisDto),
  checkModifyRegistDto: recordOf(() => CheckModifyRegistDto),
}) {}

/** One type of photos, whether there are any or not. */
export class PrplcertifydirectDtoList extends JsonRecord({
  businessflag: nothing,
  columnvalue: fixed('columnvalue'),
  compelflag: nothing,
  flag: nothing,
  lossitemcode: nothing,
  policyno: text,
  registno: text,
  riskcode: text,
  serialno: nothing,
  typecode: text,
  typename: text,
}) {}

export class SavePrplcertifyDirectReqDto extends JsonRecord({
  policyno: text,
  prplcertifydirectDtoList: listOf(() => PrplcertifydirectDtoList),
  registno: text,
  riskcode: text,
  type: fixed('APP'),
  usercode: text,
}) {}

export class SaveDirectAndimgToAppReqDto extends JsonRecord({
  savePrplcertifyDirectReqDto: recordOf(() => SavePrplcertifyDirectReqDto).whenPresent(),
  savePrplcertifyimgReqDto: recordOf(() => SavePrplcertifyimgReqDto).whenPresent(),
}) {}

export class SaveCheckToAppReq extends JsonRecord({
  /** "2" keeps a draft, "4" submits. An assistant's survey is always a draft of the surveyor's. */
  operateType: text,
  saveCheckReqDto: recordOf(() => SaveCheckReqDto).whenPresent(),
  saveDirectAndimgToAppReqDto: recordOf(() => SaveDirectAndimgToAppReqDto).whenPresent(),
  type: fixed('App'),
  coinsurercode: text,
  /** "1" for an assistant. */
  coinsurerflag: text,
  coinsurername: text,
  /** What the assistant has done with their own task: "2" kept a draft, "4" submitted. */
  completestatus: text,
}) {}

export class SaveCheckToAppResq extends JsonRecord({
  rtnCode: text,
  rtnMsg: text,
}) {}
