import { CopyButton } from '@/widgets/controls/copy_button';
import css from './common_widget.module.css';

export const CommonWidget = {
  /** The small icon in a list that puts a text on the clipboard. */
  copyWidget: (text: string) => (
    <span className={css.copy}>
      <CopyButton text={text} message="内容已复制到您的粘贴板" />
    </span>
  ),
};
