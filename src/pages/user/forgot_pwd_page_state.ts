import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { ScreenState } from '@/provider/screen_state';
import { UserLoginService } from '@/services/user/user_login_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { RegexUtil } from '@/utils/regex_util';
import { CaptchaDialog } from './captcha_dialog';
import { ResetPwdPage } from './reset_pwd_page';

export class ForgotPwdPageState extends ScreenState {
  account = '';
  phone = '';
  code = '';
  /** Takes the focus when a code is on its way. */
  codeField: HTMLElement | null = null;
  /** Names the code that was sent last. */
  private captchaId = '';

  /** Has a code sent to the user's phone; true when one went out. */
  async onPressed(): Promise<boolean> {
    const { account, phone } = this;
    const objection =
      (!account && '请输入账号') || (!RegexUtil.isMobileSimple(phone) && '请输入正确的手机号码');
    if (objection) {
      Alert(objection);
      return false;
    }
    if (!(await UserLoginService.checkUserCode(account, phone))) return false;
    this.captchaId = (await CaptchaDialog.show(phone)) ?? '';
    this.codeField?.focus();
    return this.captchaId !== '';
  }

  onNextPressed(): void {
    const objection = this.check();
    if (objection) return void Alert(objection);
    const { captchaId, code, phone, account } = this;
    const map = { captchaId, captchaVal: code, phone, userCode: account };
    RouterUtil.push(assign(new ScreenRoute('', ResetPwdPage), { map }));
  }

  /** What is missing before the new password can be chosen. */
  private check(): string | undefined {
    if (!this.account) return '请输入账号';
    if (!this.phone) return '请输入手机号';
    if (!RegexUtil.isMobileSimple(this.phone)) return '请输入正确的手机号';
    if (!this.code) return '请输入验证码';
    if (!this.captchaId) return '请获取验证码';
  }
}
