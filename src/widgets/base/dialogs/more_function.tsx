import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { ask } from './ask';
import css from './dialogs.module.css';

/** Offers further actions; the callback hears the position of the chosen one. */
export const moreFunction = (
  callback: (index: number) => void,
  { titles = ['查看理赔记录', '地块信息', '单证上传'] } = {},
): Promise<void> =>
  ask(
    (answer) => (
      <>
        <h2 className={classNames(css.title, WYXStyles.s16_cFF333333_bold)}>更多操作</h2>
        <div className={css.functions}>
          {titles.map((title) => (
            <WYXTextButton
              key={title}
              text={title}
              textStyle={WYXStyles.s15_cFF2EC974}
              className={css.function}
              onPressed={answer(() => callback(titles.indexOf(title)))}
            />
          ))}
        </div>
      </>
    ),
    true,
  );
