import { eventBus, UserInfoChangeEvent } from '@/controller/event/event_declaration';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { endApplication } from '@/platform/application';
import { HttpError } from '@/platform/http';
import { setStatusBar } from '@/platform/status_bar';
import { ScreenState } from '@/provider/screen_state';
import { Api } from '@/services/api/api';
import { config } from '@/services/api/env';
import { OfflineData, PageCache } from '@/services/common/stored_data';
import { UserInfoService } from '@/services/user/user_info_service';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { StringExt } from '@/utils/string_ext';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { showLoginOut } from './login_out_dialog';

export class UserMainPageState extends ScreenState {
  user = UserInfo.signedOut();
  pageCacheSize = '';
  offlineCacheSize = '';
  totalSize = '计算中...';
  readonly version = `V${__APP_VERSION__}`;

  override initState(): void {
    setStatusBar('#80839d');
    this.getUserInfo();
    this.loadCache();
  }

  private async getUserInfo(): Promise<void> {
    this.user = await AuthService.getUserInfo();
    this.setState();
  }

  private async loadCache(): Promise<void> {
    try {
      const [page, offline] = await Promise.all([PageCache.size(), OfflineData.size()]);
      this.pageCacheSize = renderSize(page);
      this.offlineCacheSize = renderSize(offline);
      this.totalSize = renderSize(page + offline);
      this.setState();
      LogUtil.get().info(`大小: ${this.pageCacheSize}`);
      LogUtil.get().info(`离线缓存大小: ${this.offlineCacheSize}`);
    } catch (error) {
      LogUtil.get().warning(`Cache sizes: ${error}`);
    }
  }

  /** Whoever looks over the user's shoulder learns no full name. */
  get maskedName(): string {
    return StringExt.nameForDesensitization(this.user.username) ?? '';
  }

  async askToClearCache(): Promise<void> {
    const { proposals, photos, forms } = await OfflineData.unsent();
    const unsent =
      proposals + photos + forms > 0
        ? `离线数据中还有${proposals}份投保单、${photos}张照片未上传，${forms}份录入内容未保存，删除后无法找回。`
        : '';
    ShowDialogPage.clearCache(
      this.pageCacheSize,
      this.offlineCacheSize,
      (page, offline) => this.clearCache(page, offline),
      unsent,
    );
  }

  private async clearCache(page: boolean, offline: boolean): Promise<void> {
    const results = await Promise.allSettled([
      page && PageCache.clear(),
      offline && OfflineData.clear(),
    ]);
    await this.loadCache();
    const failed = results.some(({ status }) => status === 'rejected');
    Alert(failed ? `清除缓存失败!剩余${this.totalSize}` : '清除缓存成功!');
  }

  /** Lets the user work for another of the institutions granted. */
  selectInstitution(): void {
    const { comNameList, comCodeList, comCode } = this.user;
    if (!comNameList?.length) return;
    // Who only looks and confirms stays where they are.
    const current = Math.max(comCodeList?.indexOf(comCode ?? '') ?? 0, 0);
    CupertinoPick.selectInsitutionsWidget(
      ([name, index]) => this.changeInstitution(comCodeList?.[index] ?? '', name),
      comNameList,
      current,
    );
  }

  async changeInstitution(comCode: string, comName: string): Promise<void> {
    const former = this.user;
    if (former.isAgent) return this.setInstitution({ comCode, comName });
    // The rights at the former institution say nothing about this one.
    await this.setInstitution({ comCode, comName, menuIdList: [], menuCNameList: [] });
    try {
      await UserInfoService.getWorkbenchMenu(comCode);
      await this.getUserInfo();
      if (!this.user.menuIdList?.length) Alert('未取得该机构的业务权限');
    } catch (error) {
      // Of a failed request the network layer has told.
      if (!(error instanceof HttpError)) Alert('系统异常');
      // Without rights there is nothing to do at the new one.
      const { comCode, comName, menuIdList, menuCNameList } = former;
      await this.setInstitution({ comCode, comName, menuIdList, menuCNameList });
      throw error;
    }
  }

  private async setInstitution(institution: Partial<UserInfo>): Promise<void> {
    await AuthService.updateUserInfo({ usercode: this.user.usercode }, institution);
    await this.getUserInfo();
    eventBus.fire(new UserInfoChangeEvent(this.user));
  }

  askToRevokeConsent(): void {
    ShowDialogPage.showCommonDialog(
      '请再次确认是否撤销《禾穗通隐私政策》授权，当您确认撤销授权，禾穗通APP将立即关闭。您再次打开禾穗通时，我们会再次申请隐私政策授权。',
      async () => {
        await Promise.all([AuthService.setPolicyFlag(''), AuthService.loginOut()]);
        endApplication();
      },
    );
  }

  get environment(): number {
    return config.envStatus;
  }

  /** Until the next start the application talks to another of the insurer's environments. */
  changeEnv(environment: number): void {
    if (environment === config.envStatus) return;
    config.envStatus = environment;
    LogUtil.get().info(`当前环境的url为${Api.TEST_OPEN_URL}`);
    this.loginOut();
  }

  async askToLoginOut(): Promise<void> {
    if (await showLoginOut()) this.loginOut();
  }

  private loginOut(): void {
    AuthService.loginOut();
    RouterUtil.navigateTo('/userLogin/', { clearStack: true });
  }
}

/** A number of bytes with two decimals and a unit. */
export function renderSize(bytes: number): string {
  const units = ['B', 'K', 'M', 'G'];
  let unit = 0;
  let value = bytes;
  while (value > 1024 && unit < units.length - 1) {
    value /= 1024;
    unit++;
  }
  return value.toFixed(2) + units[unit];
}
