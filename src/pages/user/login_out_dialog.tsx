import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from '@/widgets/base/dialog';
import styles from './login_out_dialog.module.css';

/** Asks whether to sign out. */
export const showLoginOut = (): Promise<boolean | undefined> =>
  showDialog<boolean>(
    (close) => (
      <>
        <p className={`${styles.question} ${WYXStyles.s18_cFF333333}`}>确定退出登录？</p>
        <div className={styles.buttons}>
          <button type="button" className={styles.cancel} onClick={() => close(false)}>
            取消
          </button>
          <button type="button" onClick={() => close(true)}>
            确认
          </button>
        </div>
      </>
    ),
    { className: styles.dialog },
  );
