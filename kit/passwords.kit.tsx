// The password field with the secure keyboard, and the button that asks for a code.
import { loadSettings } from '@/platform/settings';
import { WYXStyles } from '@/theme/wyx_styles';
import { SafePwdTextField } from '@/widgets/secure_input/safe_textfield';
import { QXCountdownButton } from '@/widgets/secure_input/wyx_countdown_widget';
import css from './forms.kit.module.css';

export const title = '密码';

// The fields encrypt with the key from there.
loadSettings();

export default function Passwords() {
  return (
    <div className={css.forms}>
      <section className={css.card}>
        <SafePwdTextField hintText="请输入密码" textStyle={WYXStyles.s16_cFF333333} />
        <SafePwdTextField hintText="请再次输入密码" textStyle={WYXStyles.s14_cFF333333} />
      </section>
      <h3>验证码</h3>
      <QXCountdownButton
        seconds={60}
        idleText="获取验证码"
        countingText="%s秒后重试"
        onSend={async () => true}
      />
    </div>
  );
}
