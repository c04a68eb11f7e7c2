import { useNotifier } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from '@/widgets/base/dialog';
import { CommonLabel } from '@/widgets/controls/common_label';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import css from './captcha_dialog.module.css';
import { CaptchaDialogState } from './captcha_dialog_state';

export class CaptchaDialog {
  /**
   * Has a code sent to a phone once the user has read a picture. Gives what names the code, or
   * nothing when none went out.
   */
  static show(phone: string): Promise<string | undefined> {
    const state = new CaptchaDialogState(phone);
    return showDialog<string>((close) => <Captcha state={state} close={close} />, {
      className: css.dialog,
    });
  }
}

interface Props {
  state: CaptchaDialogState;
  close: (captchaId: string) => void;
}

function Captcha({ state, close }: Props) {
  const { captcha, loading } = useNotifier(state);
  return (
    <>
      <h2 className={WYXStyles.s16_cFF333333_medium}>请输入图形验证码</h2>
      <CommonLabel
        labelType="input"
        keyboardType="email"
        bottomLine
        className={css.row}
        value={state.text}
        onChanged={(text) => {
          state.text = text;
        }}
        suffixWidget={
          <button type="button" className={css.picture} onClick={() => state.refreshCaptcha()}>
            {captcha.captchaImg ? (
              <img src={`data:;base64,${captcha.captchaImg}`} alt="图形验证码，点击换一张" />
            ) : (
              '点击刷新'
            )}
            {loading && (
              <span className={css.loading}>
                <span className={css.spinner} />
              </span>
            )}
          </button>
        }
      />
      <PrimaryButton
        text="确定"
        onPressed={async () => {
          const captchaId = await state.onPressed();
          if (captchaId !== null) close(captchaId);
        }}
      />
    </>
  );
}
