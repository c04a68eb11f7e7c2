import { classNames } from '@/theme/class_names';
import { type WYXStyle, WYXStyles } from '@/theme/wyx_styles';
import { ask } from './ask';
import { PillButtons } from './buttons';
import css from './dialogs.module.css';

interface Options {
  barrierDismissible?: boolean;
  /** The gap between the buttons, as a CSS length. */
  btnGap?: string;
  cancelCallback?: () => void;
  contentStyle?: WYXStyle;
  titleStyle?: WYXStyle;
  leftTitle?: string;
  rightTitle?: string;
  title?: string;
}

/** A message, with or without a title, over two round buttons. */
export function alert(content: string, confirm: () => void, options: Options = {}): Promise<void> {
  const { title, titleStyle = WYXStyles.s16_cFF333333_bold } = options;
  const contentStyle = title
    ? (options.contentStyle ?? WYXStyles.s14_cFF333333_medium)
    : WYXStyles.s16_cFF333333_medium;
  return ask(
    (answer) => (
      <>
        {title && <h2 className={classNames(css.title, titleStyle)}>{title}</h2>}
        <p className={classNames(css.message, contentStyle)}>{content}</p>
        <PillButtons
          cancel={options.leftTitle}
          onCancel={answer(options.cancelCallback)}
          confirm={options.rightTitle}
          onConfirm={answer(confirm)}
          gap={options.btnGap}
        />
      </>
    ),
    options.barrierDismissible,
  );
}
