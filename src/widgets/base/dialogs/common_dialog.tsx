import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { ask } from './ask';
import { ButtonBar } from './buttons';
import css from './dialogs.module.css';

interface Options {
  cancel?: () => void;
  showOnlyConfirm?: boolean;
}

/** A plain question with "取消" and "确定". */
export const showCommonDialog = (
  content: string,
  confirm: () => void,
  { cancel, showOnlyConfirm = false }: Options = {},
): Promise<void> =>
  ask((answer) => (
    <>
      <p className={classNames(css.question, WYXStyles.s16_cFF333333)}>{content}</p>
      <ButtonBar
        onCancel={showOnlyConfirm ? undefined : answer(cancel)}
        onConfirm={answer(confirm)}
        confirmColor="#000"
      />
    </>
  ));
