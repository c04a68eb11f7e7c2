import { HttpError } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { chosenSide } from '@/widgets/base/answer_to';

/**
 * Sends a new password, as often as the user tries. Once no answer has come, it may count already, and
 * whatever is refused then may have been right: only a sign-in tells.
 */
export class PasswordChange {
  private isInDoubt = false;

  constructor(private readonly goToSignIn: () => void) {}

  /** `send` tells whether the password has changed, and so does this. */
  async run(send: () => Promise<boolean>): Promise<boolean> {
    // Nothing leaves the phone then, and nobody could sign in.
    if (!navigator.onLine) return send();
    let isDone = false;
    try {
      isDone = await send();
    } catch (error) {
      this.isInDoubt ||= error instanceof HttpError && error.isUnanswered;
      throw error;
    } finally {
      if (this.isInDoubt && !isDone) this.suggestSignIn();
    }
    return isDone;
  }

  private async suggestSignIn(): Promise<void> {
    const advice = '新密码可能已生效，请用新密码登录。登录失败则说明密码未修改。';
    const titles = { title: '未收到修改结果', leftTitle: '留在此页', rightTitle: '去登录' };
    const isLeaving = await chosenSide(advice, titles);
    if (isLeaving) this.goToSignIn();
    // Another call may have been refused, and led to the sign-in without an answer.
    if (isLeaving === null) Alert(advice, 3);
  }
}
