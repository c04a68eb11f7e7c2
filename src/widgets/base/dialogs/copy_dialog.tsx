import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { CopyButton } from '@/widgets/controls/copy_button';
import { ask } from './ask';
import { PillButtons } from './buttons';
import css from './dialogs.module.css';

/** Says that a record is stored; its number can be copied. */
export const showCopyDialog = (text: string, copied: string): Promise<void> =>
  ask((answer) => (
    <>
      <h2 className={classNames(css.title, WYXStyles.s16_cFF333333)}>暂存结果</h2>
      <p className={classNames(css.stored, WYXStyles.s14_cFF333333_medium)}>暂存成功！</p>
      <div className={classNames(css.number, WYXStyles.s14_cFF333333_medium)}>
        <span>{text}</span>
        <CopyButton text={copied} />
      </div>
      <PillButtons onCancel={answer()} onConfirm={answer()} />
    </>
  ));
