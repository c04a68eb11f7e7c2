import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { blurOnEnter, useFieldText } from '@/widgets/controls/field_text';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './area_convert_page.module.css';
import { AreaConvertPageState } from './area_convert_page_state';

/** Converts areas between square metres and 亩. */
export default function AreaConvertPage() {
  const state = useScreenState(AreaConvertPageState);
  const field = useFieldText<HTMLInputElement>(state.input, (text) => state.onChanged(text));
  return (
    <main className="page">
      <WYXAppBarWidget title="面积换算" backgroundImage={false} />
      <div className={classNames(css.content, WYXStyles.s16_cFF333333)}>
        <input
          {...field}
          className={css.input}
          placeholder="请输入数值"
          aria-label={state.source}
          autoComplete="off"
          enterKeyHint="done"
          onKeyDown={blurOnEnter}
        />
        <p>{state.source}</p>
        <button type="button" aria-label="交换单位" onClick={() => state.swap()}>
          <img src="/images/workbench/convert.svg" alt="" />
        </button>
        <output className={css.result} aria-label={state.target}>
          {state.result}
        </output>
        <p>{state.target}</p>
      </div>
    </main>
  );
}
