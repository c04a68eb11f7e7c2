import { CacheManager } from '@/controller/cache/cache_manager';
import { replaceEventBus } from '@/controller/event/event_declaration';
import { navigator } from '@/controller/router/navigator';
import { activateNewerBuild, newerBuildWaits } from '@/platform/app_update';
import { onResume } from '@/platform/application';
import { BaseState } from '@/provider/base_state';
import { Config } from '@/services/api/config';
import { CommonFunctionUtil } from '@/services/common/common_function_util';
import { DataConfigService } from '@/services/common/data_config_service';
import { Alert } from '@/utils/alert';
import { dayMs } from '@/utils/date_util';
import { LogUtil } from '@/utils/log_util';
import { compareVersion } from '@/utils/version';
import { initLoadingDialog } from '@/widgets/base/loading_page';
import { showUpgrade } from './upgrade_dialog';

const offerKey = 't_base_config-updateTime';

interface CheckOptions {
  /** Offer an update again even when it was offered today. */
  check?: boolean;
  /** Say so when there is none. */
  showToast?: boolean;
}

export class CommonEventPageState extends BaseState {
  hasBus = false;

  override initState(): void {
    this.subscriptions.add(replaceEventBus());
    this.subscriptions.add(initLoadingDialog());
    this.hasBus = true;
    this.setState();
    CommonEventPageState.checkForUpdates();
    this.subscriptions.add(
      onResume(() => navigator.top === this.route && CommonEventPageState.checkForUpdates()),
    );
  }

  /**
   * Offers the newest version when the server names one and its build has arrived on the phone. Not
   * over a screen that was opened meanwhile: an update costs what is being entered there.
   */
  static async checkForUpdates({ check = false, showToast = false }: CheckOptions = {}) {
    const screen = navigator.top;
    const recent = await CommonEventPageState.judgmentIsSameDay();
    const list = await DataConfigService.getConfigData({ reportErrors: showToast });
    Config.refresh(list);
    const url = Config.getConfig('NEW_LATEST_URL_ANDROID');
    const latest = Config.getConfig('NEW_LATEST_VERSION_ANDROID');
    if (!latest && list && showToast) Alert('当前已是最新版本');
    if (!url || !latest) return;

    try {
      const force = Config.getConfig('FORCE_UPDATE_VERSION_ANDROID') || null;
      const isNewer = compareVersion(__APP_VERSION__, latest) < 0 && (await newerBuildWaits());
      const forced =
        compareVersion(__APP_VERSION__, force) < 0 && compareVersion(force, latest) <= 0;
      const isWelcome = navigator.top === screen && (forced || check || !recent);
      if (isNewer && isWelcome) {
        offer ??= offerUpgrade(forced).finally(() => {
          offer = undefined;
        });
        await offer;
      } else if (!isNewer && list && showToast) {
        Alert(isNewer === null ? '新版本下载失败，请重试' : '当前已是最新版本');
      }
    } catch (error) {
      LogUtil.get().info(`Update check: ${error}`);
    }
  }

  /** Whether an update was offered within 24 hours from now, by whatever clock. */
  static async judgmentIsSameDay(): Promise<boolean> {
    const offered = await CacheManager.openCache().get(offerKey, '');
    return Math.abs(Date.now() - Date.parse(offered)) < dayMs;
  }
}

/** The one on the screen, which a user who comes back to it needs to see only once. */
let offer: Promise<void> | undefined;

async function offerUpgrade(forced: boolean): Promise<void> {
  if (forced) await CommonFunctionUtil.clearCache();
  await CacheManager.openCache().save(offerKey, new Date().toISOString());
  const notes = Config.getConfig('UPDATE_CONTENT_ANDROID').split(',');
  if (await showUpgrade(notes, forced)) await activateNewerBuild();
}
