import { CaptchaImgDto } from '@/model/common/captcha_img_dto';
import { UserLoginService } from '@/services/user/user_login_service';
import { ChangeNotifier } from '@/utils/change_notifier';

export class CaptchaDialogState extends ChangeNotifier {
  captcha = new CaptchaImgDto();
  loading = false;
  /** What the user read off the picture. */
  text = '';

  constructor(private readonly phone: string) {
    super();
    this.refreshCaptcha();
  }

  /** Gets another picture; the old one stays when none comes. */
  async refreshCaptcha(): Promise<void> {
    if (this.loading) return;
    this.loading = true;
    this.notifyListeners();
    try {
      this.captcha = await UserLoginService.getImgCaptcha();
    } finally {
      this.loading = false;
      this.notifyListeners();
    }
  }

  /** Has a code sent and gives what names it: nothing typed, an empty text; refused, null. */
  async onPressed(): Promise<string | null> {
    const { text } = this;
    if (!text) return '';
    let sent: string | null = null;
    try {
      const { captchaId } = this.captcha;
      sent = (await UserLoginService.sendMessage(text, captchaId, this.phone)).captchaId || null;
    } finally {
      // A picture may be used once, also when no answer has come.
      if (!sent) {
        this.text = '';
        this.refreshCaptcha();
      }
    }
    return sent;
  }
}
