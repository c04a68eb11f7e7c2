// Signing in: what is asked, and what the gateway answers.
import { JsonRecord, listOf, strict, text } from '../json_record';

export class LoginReq extends JsonRecord({
  account: strict(text),
  password: strict(text),
  systemCode: strict(text),
}) {}

/** One role of an assistant; its title is held in `remark`. */
export class MenuDto extends JsonRecord({
  code: text,
  id: text,
  parentId: text,
  name: text.from('level'),
  type: text.from('url'),
  remark: text.from('title'),
}) {}

export class LoginResp extends JsonRecord({
  userCode: text,
  userName: text,
  roleDtoList: listOf(() => MenuDto).from('menuList'),
  rtnCode: text,
  rtnMsg: text,
  token: text,
  comCode: text,
  comName: text,
}) {}
