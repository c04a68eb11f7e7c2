import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { ModifyPasswordReq } from '@/model/user/modify_password_resp';
import { ScreenState } from '@/provider/screen_state';
import { Config } from '@/services/api/config';
import { ModifyPasswordService } from '@/services/user/modify_password_service';
import { Alert } from '@/utils/alert';
import { EncryptUtils } from '@/utils/encrypt_utils';
import { RegexUtil } from '@/utils/regex_util';
import { PasswordChange } from './password_change';

export class ModifPasswordMainPageState extends ScreenState {
  /** Cipher texts, as the password fields report them. */
  oldPassword = '';
  newPassword = '';
  confirmation = '';
  /** Whose password it is, when the sign-in sent the user here; the signed-in user's without both. */
  private token = '';
  private userCode = '';
  private readonly change = new PasswordChange(() => this.goToSignIn());

  override initState(): void {
    const { text } = this.route;
    if (!text) return;
    const parameter = JSON.parse(decodeURIComponent(text.replaceAll('+', ' ')));
    this.token = parameter.token ?? '';
    this.userCode = parameter.userCode ?? '';
  }

  async modifyPassword(): Promise<void> {
    const passwords = [this.oldPassword, this.newPassword, this.confirmation];
    const [oldPassword, newPassword, confirmation] = passwords.map(EncryptUtils.aesDecrypt);
    const objection = passwordCompare(oldPassword, newPassword, confirmation);
    if (objection) return void Alert(objection);

    const { token, userCode } = this;
    const request = ModifyPasswordReq.with({
      newPassword,
      oldPassword,
      userCode: userCode || null,
    });
    const isDone = await this.change.run(async () => {
      const { rtnCode, rtnMsg } = await ModifyPasswordService.modifyPassword(request, token);
      const isDone = rtnCode === '0000';
      Alert(rtnMsg || (isDone ? '修改成功' : '网络错误，请稍后重试'));
      return isDone;
    });
    if (!isDone) return;
    if (token || userCode) return RouterUtil.pop();
    // A call that was refused meanwhile has led to the sign-in already.
    if ((await AuthService.getToken()) === '') return;
    AuthService.loginOut();
    RouterUtil.navigateTo('/', { clearStack: true });
  }

  private goToSignIn(): void {
    if (this.token || this.userCode) return void RouterUtil.pop();
    AuthService.loginOut();
    RouterUtil.navigateTo('/userLogin/', { clearStack: true });
  }
}

/** What speaks against sending these passwords; the gateway knows more rules. */
function passwordCompare(
  oldPassword: string,
  newPassword: string,
  confirmation: string,
): string | undefined {
  if (!oldPassword) return '请输入旧密码';
  if (!newPassword) return '请输入新密码';
  if (!confirmation) return '请输入确认密码';
  if (oldPassword === newPassword) return '新旧密码不能相同';
  if (newPassword !== confirmation) return '新密码两次输入的不相同,请重试';
  if (!RegexUtil.isLegalPassword(newPassword) && Config.getConfig('PASSWORD_FLAG') === '1') {
    return '根据监管要求，新密码须包含数字、大小写字母和符号中的三种，长度应为8到26位';
  }
}
