import { fixed, integer, JsonRecord, listOf, strict, text } from '../../../json_record';
import { CertificateOfCertificateSmallVoList } from './temporary_save_req';

/** Asks for a page of temporary records. */
export class TemporaryListReq extends JsonRecord({
  appliname: strict(text),
  /** The template: "T01", "T02" or "T03"; empty for all. */
  classcode: strict(text),
  /** Counted from 1. */
  page: strict(integer),
  pagesize: fixed(10),
  reservationNo: strict(text),
  comCode: strict(text),
}) {}

export class TemporaryList extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
  certificateOfCertificateSmallVoList: listOf(
    () => CertificateOfCertificateSmallVoList,
  ).whenPresent(),
  page: strict(integer),
  pagesize: strict(integer),
  /** How many records there are in all, and of planting, breeding and forest. */
  total: strict(integer),
  class31: strict(integer),
  class32: strict(integer),
  class33: strict(integer),
}) {}
