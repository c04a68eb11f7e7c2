// The institutions that a user may work for in one of the insurer's systems.
import { JsonRecord, listOf, strict, text } from '../json_record';

export class UserSystemReq extends JsonRecord({
  systemCode: strict(text),
  systemCodeList: listOf(strict(text)),
  userCode: strict(text),
}) {}

export class GradeResDtos extends JsonRecord({
  comCode: strict(text),
  flag: strict(text),
  gradeCode: strict(text),
  invalidDate: strict(text),
  remark: strict(text),
  userCode: strict(text),
  validStatus: strict(text),
}) {}

/** One institution with the user's grades there. */
export class Data extends JsonRecord({
  comCode: strict(text),
  comName: strict(text),
  gradeResDtos: listOf(() => GradeResDtos).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
  userCode: strict(text),
}) {}

export class UserSystemResp extends JsonRecord({
  data: listOf(() => Data).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
