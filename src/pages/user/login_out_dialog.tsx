import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from '@/widgets/base/dialog';
import { ButtonBar } from '@/widgets/base/dialogs/buttons';
import css from './login_out_dialog.module.css';

/** Asks whether to sign out. */
export const showLoginOut = (): Promise<boolean | undefined> =>
  showDialog<boolean>(
    (close) => (
      <>
        <p className={classNames(css.question, WYXStyles.s18_cFF333333)}>确定退出登录？</p>
        <ButtonBar
          onCancel={() => close(false)}
          onConfirm={() => close(true)}
          cancelColor="var(--primary)"
          confirm="确认"
          confirmColor="#333"
        />
      </>
    ),
    { className: css.dialog },
  );
