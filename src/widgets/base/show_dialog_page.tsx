// The questions that every feature asks in the same way.
import type { ReactNode } from 'react';
import { type WYXStyle, WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from './dialog';
import styles from './show_dialog_page.module.css';

interface CommonDialogOptions {
  cancel?: () => void;
  showOnlyConfirm?: boolean;
}

interface AlertOptions {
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

/** Shows a dialog whose buttons close it before they act, so that they may open the next one. */
async function ask(
  draw: (answer: (action?: () => void) => () => void) => ReactNode,
  barrierDismissible = false,
): Promise<void> {
  const action = await showDialog<() => void>((close) => draw((chosen) => () => close(chosen)), {
    barrierDismissible,
    className: styles.dialog,
  });
  action?.();
}

export class ShowDialogPage {
  /** A plain question with "取消" and "确定". */
  static showCommonDialog(
    content: string,
    confirm: () => void,
    { cancel, showOnlyConfirm = false }: CommonDialogOptions = {},
  ): Promise<void> {
    return ask((answer) => (
      <>
        <p className={`${styles.question} ${WYXStyles.s16_cFF333333}`}>{content}</p>
        <div className={styles.choices}>
          {!showOnlyConfirm && (
            <button type="button" className={styles.cancel} onClick={answer(cancel)}>
              取消
            </button>
          )}
          <button type="button" onClick={answer(confirm)}>
            确定
          </button>
        </div>
      </>
    ));
  }

  /** A message, with or without a title, over two round buttons. */
  static alert(content: string, confirm: () => void, options: AlertOptions = {}): Promise<void> {
    const { title, titleStyle = WYXStyles.s16_cFF333333_bold } = options;
    const contentStyle = title
      ? (options.contentStyle ?? WYXStyles.s14_cFF333333_medium)
      : WYXStyles.s16_cFF333333_medium;
    return ask(
      (answer) => (
        <>
          {title && <h2 className={`${styles.title} ${titleStyle}`}>{title}</h2>}
          <p className={`${styles.message} ${contentStyle}`}>{content}</p>
          <div className={styles.buttons} style={{ gap: options.btnGap }}>
            <button
              type="button"
              className={WYXStyles.s16_cFF31D493}
              onClick={answer(options.cancelCallback)}
            >
              {options.leftTitle ?? '取消'}
            </button>
            <button type="button" className={WYXStyles.s16_cFFFFFFFF} onClick={answer(confirm)}>
              {options.rightTitle ?? '确定'}
            </button>
          </div>
        </>
      ),
      options.barrierDismissible,
    );
  }
}
