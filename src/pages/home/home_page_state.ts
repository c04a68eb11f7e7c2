import { CacheManager } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import type { HomeInformationDto } from '@/model/home/home_information_dto';
import { WYXRefreshController } from '@/packages/wyx_refresh/wyx_refresh_controller';
import { onReconnect } from '@/platform/application';
import { setStatusBar } from '@/platform/status_bar';
import { BaseState } from '@/provider/base_state';
import { Api } from '@/services/api/api';
import { HomeService } from '@/services/home/home_service';

/** Whoever signed in before this version came must sign in once more. */
const versionToSignInAgain = '2.4.9';

export class HomePageState extends BaseState {
  news: HomeInformationDto[] = [];
  /** Whether the first page has come, or failed to; until then an empty list means nothing. */
  isLoaded = false;
  private page = 0;
  readonly refreshController = new WYXRefreshController();

  override initState(): void {
    setStatusBar('#737bf2');
    this.reLogin();
    this.onRefresh().catch(() => {});
    // Whoever has read on keeps the place in the list.
    const refresh = () => this.page === 0 && this.onRefresh().catch(() => {});
    this.subscriptions.add(onReconnect(refresh));
  }

  private async reLogin(): Promise<void> {
    if (__APP_VERSION__ !== versionToSignInAgain) return;
    const signedInSince = (await CacheManager.openPolicy().get('reLogin', '0')) === '1';
    if (signedInSince || (await AuthService.getToken()) === '') return;
    AuthService.loginOut();
    RouterUtil.navigateTo('/userLogin/', { clearStack: true });
  }

  async onRefresh(): Promise<void> {
    try {
      this.news = await HomeService.queryHomeInformation(0);
      this.page = 0;
    } finally {
      this.isLoaded = true;
      this.setState();
    }
  }

  /** A page that failed is asked for again the next time. */
  async onLoading(): Promise<void> {
    const older = await HomeService.queryHomeInformation(this.page + 1);
    this.page++;
    this.news = [...this.news, ...older];
    if (older.length === 0) this.refreshController.loadNoData();
    this.setState();
  }

  openComplaint(): void {
    RouterUtil.navigateWithMap('/openurl/', {
      url: Api.OVK_COMPLAINT_URL,
      title: '非法金融活动举报',
      backgroundColor: 0xffffffff,
    });
  }
}
