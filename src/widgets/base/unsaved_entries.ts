// What a user has entered into a form and not saved yet.
//
// The browser may be ended at any moment, and the session too. So the entries also lie on the phone, and
// whoever opens the same form again is offered them.
import { CacheManager } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { LogUtil } from '@/utils/log_util';
import { ShowDialogPage } from './show_dialog_page';

type Fields = Record<string, unknown>;

/** At most this much of the typing is lost. */
const intervalMs = 1000;

export class UnsavedEntries {
  private readonly box = CacheManager.openOffline();
  private key = '';
  /** What the form began with, each field as JSON. */
  private before: Record<string, string> = {};
  private kept = '{}';
  private timer?: ReturnType<typeof setInterval>;

  private read = (): Fields => ({});

  constructor(private readonly form: string) {}

  /**
   * Gives the fields that an earlier attempt had changed, if the user wants them back. `read` tells them
   * as they are now.
   */
  async offer(read: () => Fields): Promise<Fields> {
    const { usercode } = await AuthService.getUserInfo();
    this.key = `UNSAVED_${this.form}_${usercode}`;
    this.read = read;
    this.before = texts(read());
    const earlier = await this.box.get(this.key, '{}');
    if (earlier === '{}') return {};
    let isWanted = true;
    const question = '是否恢复上次未保存的内容？';
    await ShowDialogPage.showCommonDialog(question, () => {}, {
      cancel: () => {
        isWanted = false;
      },
    });
    if (isWanted) this.kept = earlier;
    else await this.forget();
    return JSON.parse(this.kept);
  }

  /** Keeps what changes from now on. */
  watch(): void {
    this.stop();
    this.timer = setInterval(this.keep, intervalMs);
  }

  /** Ends the watch with a last look. */
  close(): void {
    if (this.timer) this.keep();
    this.stop();
  }

  /** The entries are saved, or not wanted. */
  async forget(): Promise<void> {
    this.stop();
    await this.box.delete(this.key);
  }

  private stop(): void {
    clearInterval(this.timer);
    this.timer = undefined;
  }

  private keep = (): void => {
    const fields = this.read();
    const now = texts(fields);
    const changed = Object.keys(now).filter((name) => now[name] !== this.before[name]);
    const text = JSON.stringify(Object.fromEntries(changed.map((name) => [name, fields[name]])));
    if (text === this.kept) return;
    this.kept = text;
    this.box.save(this.key, text).catch((error) => {
      LogUtil.get().warning(error);
      // On a full phone the next look tries again.
      this.kept = '';
    });
  };
}

const texts = (fields: Fields) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, JSON.stringify(value)]));
