// Choosing a new password: with the old one, or with a code that was sent to the user's phone.
import { RegexUtil } from '../src/utils/regex_util';
import { isSentCode } from './captcha';
import { type Endpoints, type OpenCall, open, refuse } from './endpoint';
import type { User } from './user';

/** What fingers type without thinking: along the digits, the alphabet and the keyboard. */
const sequences = [
  ...['0123456789', 'abcdefghijklmnopqrstuvwxyz', 'qwertyuiop', 'asdfghjkl', 'zxcvbnm'],
  ...['qaz', 'wsx', 'edc', 'rfv', 'tgb', 'yhn', 'ujm'],
];

/** Whether three digits or letters in a row follow one another or are the same. */
function hasSequence(text: string): boolean {
  const triples = [...text].slice(2).map((_, start) => text.slice(start, start + 3));
  return triples.some(
    (triple) =>
      /^([a-z\d])\1\1$/.test(triple) || sequences.some((sequence) => sequence.includes(triple)),
  );
}

/** What speaks against a new password; nothing when it is good. */
function objectionTo(password: string, { pinyin }: User): string | undefined {
  if (!RegexUtil.isLegalPassword(password)) {
    return '新密码须包含大小写字母、特殊字符、数字中的至少3种，长度8到26位';
  }
  const text = password.toLowerCase();
  if (/harvo|plmw/.test(text)) return '新密码不能包含harvo、plmw';
  if (hasSequence(text)) return '新密码不能包含3个及以上连续或重复的数字、字母';
  if (text.includes(pinyin)) return '新密码不能包含姓名拼音全拼';
}

/** Gives the user another password. Whatever the old one or a code has opened is closed then. */
function setPassword({ body, state }: OpenCall, user: User) {
  const objection = objectionTo(String(body.newPassword ?? ''), user);
  if (objection) return refuse(objection);
  user.password = body.newPassword;
  user.mustChangePassword = false;
  for (const [token, userCode] of state.tokens) {
    if (userCode === user.userCode) state.tokens.delete(token);
  }
  for (const [captchaId, phone] of state.smsCodes) {
    if (phone === user.mobile) state.smsCodes.delete(captchaId);
  }
  return { rtnMsg: '密码修改成功，请重新登录' };
}

function changeByOldPassword(call: OpenCall) {
  const { userCode, oldPassword } = call.body;
  const user = call.state.users.get(userCode);
  if (!user || user.password !== oldPassword) return refuse('账号或旧密码错误，请重新输入');
  return setPassword(call, user);
}

/** The user of that account, if the mobile number is theirs. */
function ownerOf({ body, state }: OpenCall): User | undefined {
  const user = state.users.get(body.userCode);
  return user?.mobile === body.phone ? user : undefined;
}

function resetBySmsCode(call: OpenCall) {
  const user = ownerOf(call);
  return user && isSentCode(call) ? setPassword(call, user) : refuse('短信验证码错误，请重新输入');
}

export const passwordEndpoints: Endpoints = {
  'POST /temp/api/v1/public/user/modifyPassword': (call) =>
    call.user.password === call.body.oldPassword
      ? setPassword(call, call.user)
      : refuse('旧密码错误，请重新输入'),

  'POST /api/v1/public-auth/public-base-account/user/modifyPassword': open(changeByOldPassword),

  // Takes the old password or a code as the proof.
  'POST /temp/api/v1/public/account/resetPassword': open((call) =>
    'oldPassword' in call.body ? changeByOldPassword(call) : resetBySmsCode(call),
  ),

  'POST /api/v1/public-auth/public-base-account/user/checkUserCodeAndCaptcha': open((call) =>
    ownerOf(call) ? {} : refuse('账号与手机号不匹配，请重新输入'),
  ),
};
