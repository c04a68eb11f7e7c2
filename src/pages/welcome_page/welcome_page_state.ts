import { AuthService } from '@/controller/session/auth_service';
import { endApplication } from '@/platform/application';
import { removeWelcomePicture } from '@/platform/welcome_picture';
import { ScreenState } from '@/provider/screen_state';
import { handleException } from '@/utils/handle_exception';
import { askForConsent } from './policy_dialogs';
import { openMainPage, start } from './start';

export class WelcomePageState extends ScreenState {
  /** Why the application can't start; empty unless it can't. */
  failure = '';
  /** The question comes once, and not before everything is ready. */
  private mayAsk = false;

  override async initState(): Promise<void> {
    await removeWelcomePicture();
    await this.follow(this.route.arguments.start as Promise<boolean>);
  }

  retry(): void {
    this.failure = '';
    this.setState();
    this.follow(start());
  }

  private async follow(start: Promise<boolean>): Promise<void> {
    try {
      this.mayAsk = !(await start);
      await this.showPolicy();
    } catch (error) {
      handleException(error);
      this.failure = (error as Error).message;
      this.setState();
    }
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
    await openMainPage();
  }
}
