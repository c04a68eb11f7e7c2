import { Alert } from '@/utils/alert';
import css from './copy_button.module.css';

interface Props {
  text: string;
  /** Says that the text is on the clipboard. */
  message?: string;
}

/** The icon that puts a text on the clipboard. */
export function CopyButton({ text, message = '复制成功' }: Props) {
  const copy = () =>
    navigator.clipboard.writeText(text).then(
      () => Alert(message),
      () => Alert('复制失败'),
    );
  return (
    <button type="button" className={css.button} aria-label="复制" onClick={copy}>
      <img src="/images/common/copy_icon.svg" alt="" />
    </button>
  );
}
