import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { EnglishKeyboard } from '@/packages/shield_keyboard/english_keyboard';
import { endApplication, keepStorage } from '@/platform/application';
import { startCrashReporter } from '@/platform/crash_reporter';
import { openPictures } from '@/platform/pictures';
import { ScreenState } from '@/provider/screen_state';
import { Config } from '@/services/api/config';
import { Env } from '@/services/api/env';
import { handleException, setBuglyWithUserToken, setReporterReady } from '@/utils/handle_exception';
import { askForConsent } from './policy_dialogs';
import { prepare } from './prepare';

/** How long the welcome picture stands before anything else happens. */
const pictureMs = 300;

export class WelcomePageState extends ScreenState {
  /** Why the application can't start; empty unless it can't. */
  failure = '';
  /** The question comes once, and not before everything is ready. */
  private mayAsk = false;

  override initState(): void {
    this.startTime();
    openPictures('home', ['bannerBack', 'app_icon', 'home_active', 'workBench', 'my']);
  }

  /** Everything is made ready while the picture stands. */
  async startTime(): Promise<void> {
    this.failure = '';
    this.setState();
    try {
      await Promise.all([prepare(), new Promise((resolve) => setTimeout(resolve, pictureMs))]);
    } catch (error) {
      handleException(error);
      this.failure = (error as Error).message;
      return this.setState();
    }
    this.mayAsk = true;
    if (await AuthService.getPolicyFlag()) await this.navigationPage();
    else await this.showPolicy();
  }

  /** A tap on the hidden button asks again, unless consent has been given. */
  async onHiddenButton(): Promise<void> {
    if ((await AuthService.getPolicyFlag()) === '') await this.showPolicy();
  }

  private async showPolicy(): Promise<void> {
    if (!this.mayAsk) return;
    this.mayAsk = false;
    if (!(await askForConsent())) return endApplication();
    // On a phone that is full the consent counts until the next start.
    await AuthService.setPolicyFlag().catch(handleException);
    await this.navigationPage();
  }

  /** Starts what consent allows, and goes on to the main page without waiting for the gateway. */
  private async navigationPage(): Promise<void> {
    await this.registerService();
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

  private async registerService(): Promise<void> {
    keepStorage();
    startCrashReporter(Env.buglyAndroidID);
    setReporterReady();
    setBuglyWithUserToken(await AuthService.getToken());
    EnglishKeyboard.register();
  }
}
