import { CacheManager } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { onReconnect } from '@/platform/application';
import { setStatusBar } from '@/platform/status_bar';
import { BaseState } from '@/provider/base_state';
import { Api } from '@/services/api/api';
import { HomeService } from '@/services/home/home_service';
import { PagedRows } from '@/widgets/controls/paged_rows';

/** Whoever signed in before this version came must sign in once more. */
const versionToSignInAgain = '2.4.9';

export class HomePageState extends BaseState {
  readonly news = new PagedRows({
    fetch: async (page) => ({ rows: await HomeService.queryHomeInformation(page) }),
    // Notices that aren't published yet are left out of their page.
    isLast: ({ rows }) => rows.length === 0,
    loadsAtOnce: false,
  });

  override initState(): void {
    setStatusBar('#737bf2');
    this.reLogin();
    this.news.refresh().catch(() => {});
    // Whoever has read on keeps the place in the list.
    const refresh = () => this.news.chunks.length < 2 && this.news.refresh().catch(() => {});
    this.subscriptions.add(onReconnect(refresh));
  }

  private async reLogin(): Promise<void> {
    if (__APP_VERSION__ !== versionToSignInAgain) return;
    const signedInSince = (await CacheManager.openPolicy().get('reLogin', '0')) === '1';
    if (signedInSince || (await AuthService.getToken()) === '') return;
    AuthService.loginOut();
    RouterUtil.navigateTo('/userLogin/', { clearStack: true });
  }

  openComplaint(): void {
    RouterUtil.navigateWithMap('/openurl/', {
      url: Api.OVK_COMPLAINT_URL,
      title: '非法金融活动举报',
      backgroundColor: 0xffffffff,
    });
  }
}
