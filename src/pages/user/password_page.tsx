// What the pages on the way to a new password have in common.
import type { ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import { appBarColor } from '@/theme/global_style';
import { type WYXStyle, WYXStyles } from '@/theme/wyx_styles';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './password_page.module.css';

interface Props {
  title: string;
  /** What stands on the white card. */
  rows: ReactNode;
  /** What follows below it. */
  children: ReactNode;
  className?: string;
}

export const PasswordPage = ({ title, rows, children, className }: Props) => (
  <main className={classNames('page', className)}>
    <WYXAppBarWidget
      title={title}
      titleStyle={WYXStyles.s18_cFFFFFFFF_bold}
      backgroundImage={false}
      backgroundColor={appBarColor}
    />
    <div className={css.content}>
      <div className={css.card}>{rows}</div>
      {children}
    </div>
  </main>
);

interface RowProps {
  title: string;
  titleStyle: WYXStyle;
  children: ReactNode;
}

/** A row of the card. */
export const Row = ({ title, titleStyle, children }: RowProps) => (
  <div className={css.row}>
    <span className={classNames(css.title, titleStyle)}>{title}</span>
    {children}
  </div>
);

const rules = `根据要求，密码设置需要满足以下条件：
1、需包含大小写字母、特殊字符、数字四种类型中的至少3种，长度8到26位
2、不含harvo、plmw这两类敏感字母（大小写都不允许）
3、不含连续或重复数字、字母3个及以上（如111、123、aaa、abc、qaz）
4、不含姓名拼音全拼`;

/** What the gateway asks of a new password. */
export const PasswordRules = () => (
  <p className={classNames(css.rules, WYXStyles.s12_cFFF29600)}>{rules}</p>
);
