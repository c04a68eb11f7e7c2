import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonLabel } from '@/widgets/controls/common_label';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { QXCountdownButton } from '@/widgets/secure_input/wyx_countdown_widget';
import { ForgotPwdPageState } from './forgot_pwd_page_state';
import { PasswordPage } from './password_page';
import css from './password_page.module.css';

const row = {
  labelType: 'input',
  titleStyle: WYXStyles.s15_cFF333333,
  className: css.row,
} as const;

/** The way back for a user who has forgotten the password: a code goes to their phone. */
export default function ForgotPwdPage() {
  const state = useScreenState(ForgotPwdPageState);
  const rows = (
    <>
      <CommonLabel
        {...row}
        title="账号"
        hintText="请输入账号"
        onChanged={(text) => {
          state.account = text;
        }}
      />
      <CommonLabel
        {...row}
        title="手机号"
        hintText="请输入手机号"
        keyboardType="tel"
        onChanged={(text) => {
          state.phone = text;
        }}
      />
      <CommonLabel
        {...row}
        title="验证码"
        keyboardType="numeric"
        maxLength={6}
        onChanged={(text) => {
          state.code = text;
        }}
        ref={(field) => {
          state.codeField = field;
        }}
        suffixWidget={
          <QXCountdownButton
            seconds={60}
            idleText="获取验证码"
            countingText="%s秒后重试"
            onSend={() => state.onPressed()}
          />
        }
      />
    </>
  );
  return (
    <PasswordPage title="短信验证" rows={rows}>
      <PrimaryButton text="下一步" className={css.button} onPressed={() => state.onNextPressed()} />
    </PasswordPage>
  );
}
