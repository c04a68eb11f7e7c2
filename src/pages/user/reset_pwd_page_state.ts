import { RouterUtil } from '@/controller/router/router_util';
import { assistantAccount } from '@/model/user/modify_password_resp';
import { ScreenState } from '@/provider/screen_state';
import { UserLoginService } from '@/services/user/user_login_service';
import { Alert } from '@/utils/alert';
import { EncryptUtils } from '@/utils/encrypt_utils';
import { PasswordChange } from './password_change';

const goToSignIn = () => RouterUtil.popToPage('/userLogin/', false);

export class ResetPwdPageState extends ScreenState {
  /** Cipher texts, as the password fields report them. */
  newPassword = '';
  confirmation = '';
  private readonly change = new PasswordChange(goToSignIn);

  get userCode(): string {
    return String(this.route.map.userCode ?? '');
  }

  async resetPwd(): Promise<void> {
    if (!this.newPassword) return void Alert('请输入密码');
    if (!this.confirmation) return void Alert('请再次输入密码');
    const newPassword = EncryptUtils.aesDecrypt(this.newPassword);
    if (newPassword !== EncryptUtils.aesDecrypt(this.confirmation)) {
      return void Alert('两次输入的密码不一致');
    }
    const body = { ...this.route.map, newPassword, ...assistantAccount };
    if (!(await this.change.run(() => UserLoginService.resetPwd(body)))) return;
    Alert('密码重置成功');
    goToSignIn();
  }
}
