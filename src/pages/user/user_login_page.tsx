import { RouterUtil } from '@/controller/router/router_util';
import { openPictures } from '@/platform/pictures';
import { useScreenState } from '@/provider/screen_state';
import { Api } from '@/services/api/api';
import { privacyPolicy } from '@/services/api/documents';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumExt } from '@/utils/num_ext';
import { useFieldText } from '@/widgets/controls/field_text';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { RoundCheckBox } from '@/widgets/controls/round_check_box';
import { SafePwdTextField } from '@/widgets/secure_input/safe_textfield';
import { CommonEventPage } from '../common/common_event_page';
import css from './user_login_page.module.css';
import { LoginType, UserLoginPageState } from './user_login_page_state';

export default function UserLoginRoute() {
  return (
    <CommonEventPage>
      <UserLoginPage />
    </CommonEventPage>
  );
}

const types = [
  { type: LoginType.yewuyuan, picture: 'login_yw' },
  { type: LoginType.xiebaoyuan, picture: 'login_xb' },
];
openPictures('user', ['login_yw', 'login_user', 'login_pwd', 'pwd_hidden', 'icon_unselecte']);

function UserLoginPage() {
  const state = useScreenState(UserLoginPageState);
  const account = useFieldText<HTMLInputElement>(state.account, (text) => {
    state.account = text;
  });
  const isAssistant = state.loginType === LoginType.xiebaoyuan;
  return (
    <main className={css.page}>
      <h1 className={css.logo}>
        <span className={WYXStyles.s18_cFF999999_heavy}>欢迎登录</span>
        <span className={WYXStyles.s22_cFF31D493_heavy}>禾穗通APP</span>
      </h1>

      <div className={css.types} role="tablist">
        {types.map(({ type, picture }) => {
          const isSelected = type === state.loginType;
          return (
            <button
              key={type}
              type="button"
              role="tab"
              aria-selected={isSelected}
              className={isSelected ? WYXStyles.s16_cFF31D493_w600 : WYXStyles.s16_cFF999999}
              style={isSelected ? { backgroundImage: `url(/images/user/${picture}.svg)` } : {}}
              onClick={() => state.chooseType(type)}
            >
              {type}
            </button>
          );
        })}
      </div>

      <form
        className={css.box}
        onSubmit={(event) => {
          event.preventDefault();
          state.login();
        }}
      >
        <p className={WYXStyles.s12_cFF999999}>账号密码登录</p>
        <div className={css.row}>
          <img src="/images/user/login_user.svg" alt="" />
          <input
            {...account}
            className={WYXStyles.s16_cFF333333}
            placeholder="请输入账户"
            aria-label="账户"
            autoComplete="username"
            autoCapitalize="none"
          />
        </div>
        <div className={css.row}>
          <img src="/images/user/login_pwd.svg" alt="" />
          <SafePwdTextField
            key={state.passwordField}
            className={css.password}
            hintText="请输入密码"
            textStyle={WYXStyles.s16_cFF333333}
            onChanged={(cipherText) => {
              state.password = cipherText;
            }}
          />
        </div>
        {isAssistant && (
          <button
            type="button"
            className={classNames(css.forgotten, WYXStyles.s12_cFF31D493)}
            onClick={() => {
              state.clearPassword();
              RouterUtil.navigateTo('/forgotPassword/');
            }}
          >
            忘记密码？
          </button>
        )}
        <div className={css.agreement}>
          <RoundCheckBox
            id="agreed"
            value={state.agreed}
            size={NumExt.scale(17)}
            label="我已阅读并同意"
            onChanged={(agreed) => {
              state.agreed = agreed;
              state.setState();
            }}
          />
          <p>
            <label htmlFor="agreed">我已阅读并同意</label>
            <Link title="用户服务协议" url={Api.CLAUSE_URL} />和
            <Link title="隐私权相关政策" url={privacyPolicy()} />
          </p>
        </div>
        <PrimaryButton text="登录" className={css.login} />
      </form>
    </main>
  );
}

function Link({ title, url }: { title: string; url: string }) {
  return (
    <button
      type="button"
      className={css.link}
      onClick={() => RouterUtil.navigateToURL(url, { needToken: false, title })}
    >
      《{title}》
    </button>
  );
}
