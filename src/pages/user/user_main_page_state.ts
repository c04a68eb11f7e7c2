import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { setStatusBar } from '@/platform/status_bar';
import { ScreenState } from '@/provider/screen_state';
import { StringExt } from '@/utils/string_ext';

export class UserMainPageState extends ScreenState {
  user = UserInfo.signedOut();

  override initState(): void {
    setStatusBar('#80839d');
    this.getUserInfo();
  }

  private async getUserInfo(): Promise<void> {
    this.user = await AuthService.getUserInfo();
    this.setState();
  }

  /** Whoever looks over the user's shoulder learns no full name. */
  get maskedName(): string {
    return StringExt.nameForDesensitization(this.user.username) ?? '';
  }

  loginOut(): void {
    AuthService.loginOut();
    RouterUtil.navigateTo('/userLogin/', { clearStack: true });
  }
}
