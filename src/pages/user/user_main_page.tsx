import { RouterUtil } from '@/controller/router/router_util';
import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { showLoginOut } from './login_out_dialog';
import styles from './user_main_page.module.css';
import { UserMainPageState } from './user_main_page_state';

/** The user centre. */
export function UserMainPage() {
  const state = useScreenState(UserMainPageState);
  return (
    <div className={styles.page}>
      <button
        type="button"
        className={styles.card}
        onClick={() => RouterUtil.navigateTo('/userInfoDetail/')}
      >
        <img src="/images/user/userImgeDefault.svg" alt="" />
        <span className={styles.who}>
          <span className={WYXStyles.s16_cFFFFFFFF_bold}>{state.maskedName}</span>
          <span className={WYXStyles.s12_cFFFFFFFF}>{state.user.comName}</span>
        </span>
        <span className={styles.more}>
          个人中心
          <img src="/images/common/rightArrow.svg" alt="" />
        </span>
      </button>
      <button
        type="button"
        className={styles.loginOut}
        onClick={async () => {
          if (await showLoginOut()) state.loginOut();
        }}
      >
        退出登录
      </button>
    </div>
  );
}
