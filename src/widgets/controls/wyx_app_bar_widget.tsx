import type { ReactNode } from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import { classNames } from '@/theme/class_names';
import { type WYXStyle, WYXStyles } from '@/theme/wyx_styles';
import css from './wyx_app_bar_widget.module.css';

interface Props {
  title: string;
  /** The control at the right end. */
  action?: ReactNode;
  /** Shows the workbench's picture behind the bar instead of a colour. */
  backgroundImage?: boolean;
  /** White unless given. */
  backgroundColor?: string;
  /** Its colour is the back arrow's too. */
  titleStyle?: WYXStyle;
  /** Closes the screen unless given. */
  onBack?: () => void;
  className?: string;
}

/** The title bar of a screen. */
export function WYXAppBarWidget({
  title,
  action,
  backgroundImage = true,
  backgroundColor,
  titleStyle = WYXStyles.s18_cFF333333_bold,
  onBack = () => RouterUtil.pop(),
  className,
}: Props) {
  return (
    <header
      className={classNames(css.bar, backgroundImage && css.picture, className)}
      style={{ backgroundColor }}
    >
      <button
        type="button"
        className={classNames(css.back, titleStyle)}
        aria-label="返回"
        onClick={() => onBack()}
      >
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <path d="M15 5l-7 7 7 7" />
        </svg>
      </button>
      <h1 className={titleStyle}>{title}</h1>
      <div className={css.action}>{action}</div>
    </header>
  );
}
