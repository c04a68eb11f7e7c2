import type { ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { showDialog } from './dialog';
import { ButtonBar } from './dialogs/buttons';
import css from './titled_dialog.module.css';

interface Options {
  /** Told of a tap on "确定", which closes the dialog. */
  confirm?: () => void;
  /** For more than a few words. */
  isWide?: boolean;
}

/** Something to read under a title. "确定" closes it, and so does a tap outside. */
export function showTitledDialog(
  title: string,
  content: ReactNode,
  { confirm, isWide }: Options = {},
): Promise<void> {
  return showDialog<void>(
    (close) => (
      <>
        <h2 className={classNames(css.title, WYXStyles.s16_cFF333333_bold)}>{title}</h2>
        {content && (
          <div className={classNames(css.content, WYXStyles.s14_cFF333333)}>{content}</div>
        )}
        <ButtonBar
          onConfirm={() => {
            confirm?.();
            close();
          }}
        />
      </>
    ),
    { barrierDismissible: true, className: classNames(css.dialog, isWide && css.wide) },
  );
}
