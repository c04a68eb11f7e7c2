// The signed-in user as the gateway describes it, with what the application itself notes.
import { JsonRecord, Kind, listOf, strict, text, truth } from '../json_record';

/** The gateway's record has a password; it is neither read nor stored. */
const neverKept = new Kind<string>(
  () => null,
  () => null,
);

export class UserInfo extends JsonRecord({
  accountCode: strict(text),
  address: strict(text),
  agentFlag: strict(text),
  articleCode: strict(text),
  /** The institution the user works for at the moment. */
  comCode: strict(text),
  comName: strict(text),
  /** The institutions granted to the user: names and codes in the same order. */
  comNameList: strict(listOf(strict(text))),
  comCodeList: strict(listOf(strict(text))),
  menuCNameList: strict(listOf(strict(text))),
  /** The menu rights: they decide which tiles and shortcuts are shown. */
  menuIdList: strict(listOf(strict(text))),
  createDate: strict(text),
  email: strict(text),
  flag: strict(text),
  identifyCode: strict(text),
  loginSystem: strict(text),
  /** The institution the user signed in for. */
  loginComCode: strict(text).as('makeCom'),
  makeComName: strict(text),
  mobile: strict(text),
  newUserCode: strict(text),
  password: neverKept,
  passwordExpireDate: strict(text),
  passwordSetDate: strict(text),
  phone: strict(text),
  posTerminalNo: strict(text),
  postCode: strict(text),
  professionalNum: strict(text),
  rtnCode: strict(text),
  rtnMsg: strict(text),
  seal: strict(text),
  teamType: strict(text),
  /** A record without it counts as no user. */
  usercode: strict(text).as('userCode'),
  userEName: strict(text),
  userFlag: strict(text),
  username: strict(text).as('userName'),
  userType: strict(text),
  validStatus: strict(text),
  virtualMan: strict(text),
  imageBase64: strict(text),
  loginFlag: strict(truth),
  /** Whether the user's work is limited to a region. */
  checkUserAndBlockRegional: strict(truth).as('isCheckBlock'),
  /** An assisting agent ("协保员") instead of the insurer's own staff. */
  isAgent: strict(truth),
}) {
  static signedOut(): UserInfo {
    return UserInfo.with({
      loginFlag: false,
      checkUserAndBlockRegional: true,
      isAgent: false,
    });
  }
}
