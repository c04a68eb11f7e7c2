import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './dialog_header_widget.module.css';

interface Props {
  title?: string;
  onClose: () => void;
}

/** The top of a dialog that is closed by the cross in its corner. It is low without a title. */
export const DialogHeaderWidget = ({ title, onClose }: Props) => (
  <header className={classNames(css.header, title && css.titled)}>
    {title && <h2 className={WYXStyles.s16_cFF333333_bold}>{title}</h2>}
    <button type="button" aria-label="关闭" onClick={() => onClose()}>
      <img src="/images/common/icon_close.svg" alt="" />
    </button>
  </header>
);
