import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { SafePwdTextField } from '@/widgets/secure_input/safe_textfield';
import { PasswordPage, PasswordRules, Row } from './password_page';
import css from './password_page.module.css';
import { ResetPwdPageState } from './reset_pwd_page_state';

const fields = [
  { title: '新密码', hintText: '请输入新密码', name: 'newPassword' },
  { title: '确认密码', hintText: '请再次输入新的密码', name: 'confirmation' },
] as const;

/** Sets a new password for an account whose phone got a code. */
export function ResetPwdPage() {
  const state = useScreenState(ResetPwdPageState);
  const rows = (
    <>
      <Row title="账号" titleStyle={WYXStyles.s15_cFF333333}>
        <span className={classNames(css.value, WYXStyles.s14_cFF333333)}>{state.userCode}</span>
      </Row>
      {fields.map(({ title, hintText, name }) => (
        <Row key={name} title={title} titleStyle={WYXStyles.s15_cFF333333}>
          <SafePwdTextField
            className={css.value}
            hintText={hintText}
            textStyle={WYXStyles.s14_cFF333333}
            onChanged={(cipherText) => {
              state[name] = cipherText;
            }}
          />
        </Row>
      ))}
    </>
  );
  return (
    <PasswordPage title="重置密码" rows={rows}>
      <PasswordRules />
      <PrimaryButton text="确定" className={css.button} onPressed={() => state.resetPwd()} />
    </PasswordPage>
  );
}
