import { CacheManager } from '@/controller/cache/cache_manager';
import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { LoginReq, type LoginResp } from '@/model/user/login_resp';
import { UserInfo } from '@/model/user/user_info';
import { HttpError } from '@/platform/http';
import { setStatusBar } from '@/platform/status_bar';
import { ScreenState } from '@/provider/screen_state';
import { Config } from '@/services/api/config';
import { UserInfoService } from '@/services/user/user_info_service';
import { UserLoginService } from '@/services/user/user_login_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { EncryptUtils } from '@/utils/encrypt_utils';

export enum LoginType {
  /** The insurer's own staff. */
  yewuyuan = '业务员',
  /** Assisting agents in the villages. */
  xiebaoyuan = '协保员',
}

export class UserLoginPageState extends ScreenState {
  loginType = LoginType.yewuyuan;
  account = '';
  /** Cipher text, as the password field reports it. */
  password = '';
  agreed = false;
  /** Another number gives the page a new password field, which is empty. */
  passwordField = 0;

  override initState(): void {
    setStatusBar('#f7f6f9');
  }

  /** The other role starts with empty fields. */
  chooseType(type: LoginType): void {
    this.loginType = type;
    this.account = '';
    this.clearPassword();
  }

  /** For a user who is about to get another password, and would type it behind the old one. */
  clearPassword(): void {
    this.password = '';
    this.passwordField++;
    this.setState();
  }

  async login(): Promise<void> {
    if (!this.agreed) return void Alert('请先阅读用户服务协议与隐私权相关政策');
    (document.activeElement as HTMLElement | null)?.blur();
    if (!this.account) return void Alert('请输入账户');
    if (!this.password) return void Alert('请输入密码');
    // Between the requests too, or a second tap would sign in again.
    showLoading();
    try {
      const isStaff = this.loginType === LoginType.yewuyuan;
      // The welcome stays on the screen while the main page opens.
      Alert(await (isStaff ? this.loginYewu() : this.loginXiebao()));
    } catch (error) {
      // Of a failed request the network layer has told.
      if (!(error instanceof HttpError)) Alert('系统异常');
      throw error;
    } finally {
      closeLoading();
    }
  }

  private async loginYewu(): Promise<string | null> {
    const request = LoginReq.with({
      account: this.account,
      password: EncryptUtils.aesDecrypt(this.password),
      systemCode: 'agricultureApp',
    });
    const reply = await UserLoginService.login(request);
    if (reply.rtnCode !== '0000') return this.refuse(reply);

    AuthService.passToken(reply.token);
    try {
      const user = await UserInfoService.getUserInfo(this.account);
      if (!user.usercode) {
        await AuthService.loginOut();
        return user.rtnMsg || '服务异常!';
      }
      await AuthService.setToken(reply.token);
    } catch (error) {
      // Half a sign-in is none.
      await AuthService.loginOut();
      throw error;
    }
    await this.enter();
    return reply.rtnMsg || '登录成功!';
  }

  private async loginXiebao(): Promise<string | null> {
    const password = EncryptUtils.aesDecrypt(this.password);
    const reply = await UserLoginService.loginCooperator(this.account, password);
    if (reply.rtnCode !== '0000') return this.refuse(reply);

    await AuthService.saveUserInfo(assistantOf(reply));
    await AuthService.setToken(reply.token);
    Config.initConfig_gis();
    await this.enter();
    return '登录成功!';
  }

  private refuse({ rtnCode, rtnMsg }: LoginResp): string | null {
    // Without a code the page for a new password has opened.
    if (rtnCode === null) this.clearPassword();
    return rtnMsg;
  }

  private async enter(): Promise<void> {
    // Tells the home page that this installation has signed in with the current version.
    await CacheManager.openPolicy().save('reLogin', '1');
    RouterUtil.navigateTo('/', { clearStack: true });
  }
}

/** An assistant's record comes from the sign-in itself, and works for one institution. */
function assistantOf(reply: LoginResp): UserInfo {
  const { comCode, comName, roleDtoList } = reply;
  const roles = roleDtoList ?? [];
  return assign(UserInfo.fromJson(reply.toJson()), {
    loginComCode: comCode,
    makeComName: comName,
    comCodeList: [comCode ?? ''],
    comNameList: [comName ?? ''],
    loginFlag: true,
    isAgent: true,
    menuIdList: roles.length ? roles.map(({ code }) => code ?? '') : null,
    menuCNameList: roles.length ? roles.map(({ remark }) => remark ?? '') : null,
  });
}
