import { useScreenState } from '@/provider/screen_state';
import { textStyleBlack16 } from '@/theme/global_style';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { SafePwdTextField } from '@/widgets/secure_input/safe_textfield';
import { ModifPasswordMainPageState } from './modif_password_page_state';
import { PasswordPage, PasswordRules, Row } from './password_page';
import css from './password_page.module.css';

const fields = [
  { title: '旧密码', hintText: '请输入旧密码', name: 'oldPassword' },
  { title: '新密码', hintText: '请输入新的密码', name: 'newPassword' },
  { title: '确认密码', hintText: '请再次输入新的密码', name: 'confirmation' },
] as const;

/** Changes a password that the user still knows. */
export default function ModifPasswordMainPage() {
  const state = useScreenState(ModifPasswordMainPageState);
  const rows = fields.map(({ title, hintText, name }) => (
    <Row key={name} title={title} titleStyle={textStyleBlack16}>
      <SafePwdTextField
        hintText={hintText}
        textStyle={textStyleBlack16}
        onChanged={(cipherText) => {
          state[name] = cipherText;
        }}
      />
    </Row>
  ));
  return (
    <PasswordPage title="修改密码" rows={rows} className={css.roomy}>
      <PasswordRules />
      <PrimaryButton text="确定" className={css.button} onPressed={() => state.modifyPassword()} />
    </PasswordPage>
  );
}
