// Start-up, step by step. It hands every part what lies above it.
import '@/theme/base.css';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { CacheManager } from '@/controller/cache/cache_manager';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { StringLocalization } from '@/i18n/string_localization';
import { KeyboardRootWidget } from '@/packages/shield_keyboard/keyboard_root_widget';
import { Wyxarchive } from '@/packages/wyxarchive/wyxarchive';
import { startServiceWorker } from '@/platform/app_update';
import { hasEnded } from '@/platform/application';
import { loadSettings, settings } from '@/platform/settings';
import { claimDatabases } from '@/platform/sql';
import { config } from '@/services/api/env';
import { archive } from '@/services/workbench/offline/archive';
import { checkKey } from '@/utils/encrypt_utils';
import { handleException, handleUntreatedException } from '@/utils/handle_exception';
import { fitScale } from '@/utils/num_ext';
import { LoadingDialog } from '@/widgets/base/loading_page';
import { ScreenStack } from '@/widgets/base/screen_stack';
import { Farewell, StartFailure } from './pages/common/start_screens';
import { routerItemList } from './pages/router_item_list';
import { WelcomePage } from './pages/welcome_page/welcome_page';

const root = createRoot(document.getElementById('root') as HTMLElement, {
  onUncaughtError: (error) => handleException(error),
});

/** What the user can do something about, in words; anything else is told as it is. */
class StartError extends Error {}

async function prepare(): Promise<void> {
  if (!isSecureContext) throw new StartError('请通过 HTTPS 地址打开禾穗通');
  const [isOnlyWindow] = await Promise.all([claimDatabases(), loadSettings(), CacheManager.init()]);
  if (!isOnlyWindow) {
    throw new StartError('禾穗通已在另一个窗口中打开，请关闭那个窗口后重试');
  }
  checkKey();
  config.envStatus = settings.environment;
}

async function start(): Promise<void> {
  try {
    await prepare();
  } catch (error) {
    handleException(error);
    const reason = error instanceof StartError ? error.message : `手机存储无法打开：${error}`;
    root.render(<StartFailure reason={reason} onRetry={start} />);
    return;
  }
  RouterUtil.intitRoutes(routerItemList);
  archive.extractZipToDisk = Wyxarchive.extractZipToDisk;
  navigator.push(new ScreenRoute('', WelcomePage), () => {});
  root.render(
    <StrictMode>
      <KeyboardRootWidget>
        <ScreenStack />
        <LoadingDialog />
      </KeyboardRootWidget>
    </StrictMode>,
  );
}

document.title = StringLocalization.currentLocalized.appName;
if (hasEnded()) {
  root.render(<Farewell />);
} else {
  handleUntreatedException();
  fitScale();
  addEventListener('resize', () => fitScale());
  startServiceWorker();
  start();
}
