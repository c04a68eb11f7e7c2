// Choosing a new password by the old one: what is asked, and what the gateway answers.
import { JsonRecord, strict, text } from '../json_record';

export class ModifyPasswordReq extends JsonRecord({
  newPassword: strict(text),
  oldPassword: strict(text),
  /** Whose password it is; null when the token says so. */
  userCode: strict(text),
}) {}

export class ModifyPasswordResp extends JsonRecord({
  rtnCode: text,
  rtnMsg: text,
}) {}

/** Tells the gateway that an account is an assistant's, and that this application asks. */
export const assistantAccount = { accountType: '15', channelType: '5' };
