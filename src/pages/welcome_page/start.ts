// What happens while the welcome picture of index.html stands.
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { EnglishKeyboard } from '@/packages/shield_keyboard/english_keyboard';
import { keepStorage } from '@/platform/application';
import { startCrashReporter } from '@/platform/crash_reporter';
import { openPictures } from '@/platform/pictures';
import { Config } from '@/services/api/config';
import { Env } from '@/services/api/env';
import { setBuglyWithUserToken, setReporterReady } from '@/utils/handle_exception';
import { prepare } from './prepare';

/** Makes everything ready and opens the main page; false when the user hasn't agreed to that yet. */
export async function start(): Promise<boolean> {
  openPictures('home', ['bannerBack', 'app_icon', 'home_active', 'workBench', 'my']);
  await prepare();
  const hasAgreed = (await AuthService.getPolicyFlag()) !== '';
  if (hasAgreed) await openMainPage();
  return hasAgreed;
}

/** Starts what consent allows, and goes on to the main page without waiting for the gateway. */
export async function openMainPage(): Promise<void> {
  keepStorage();
  startCrashReporter(Env.buglyAndroidID);
  setReporterReady();
  setBuglyWithUserToken(await AuthService.getToken());
  EnglishKeyboard.register();
  Config.initConfig();
  Config.initConfig_gis();
  RouterUtil.navigateTo('/', { clearStack: true });
  // The database and its engine are large; the main page comes first.
  requestIdleCallback(async () => {
    const { OfflineService } = await import('@/services/workbench/offline/offline_service');
    OfflineService.creatTable();
    OfflineService.creatTable_camera();
  });
}
