import { useLayoutEffect, useRef } from 'react';
import { dropSecondTap } from '@/platform/second_tap';
import { useNotifier } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { type AreaChoice, levelNames, unchosen } from './area_choice';
import css from './area_sheet.module.css';
import { sameCode } from './area_source';

interface Props<Result> {
  choice: AreaChoice<Result>;
  close: (result?: Result) => void;
}

/** At the left what is chosen at each level, at the right the areas of the present one. */
export function AreaSheet<Result>({ choice, close }: Props<Result>) {
  const { chosen, level } = useNotifier(choice);
  const confirm = () => {
    const result = choice.confirm();
    if (result) close(result);
  };
  return (
    <>
      {/* Only a screen reader needs a title: it names the sheet by it. */}
      <h2 hidden>行政区划</h2>
      <div className={classNames(css.bar, WYXStyles.s14_cFF333333)}>
        <button type="button" onClick={() => close()}>
          取消
        </button>
        <button type="button" onClick={confirm}>
          确定
        </button>
      </div>
      <div className={css.columns}>
        <ol>
          {chosen.map(({ codecname }, index) => (
            <li key={levelNames[index]}>
              <button
                type="button"
                className={
                  codecname === unchosen.codecname
                    ? WYXStyles.s13_cFF999999
                    : WYXStyles.s13_cFF333333
                }
                aria-label={`${levelNames[index]} ${codecname}`}
                aria-current={index === level ? 'step' : undefined}
                onClick={() => choice.open(index)}
              >
                {codecname}
              </button>
            </li>
          ))}
        </ol>
        <Areas choice={choice} />
      </div>
    </>
  );
}

function Areas({ choice }: { choice: AreaChoice<unknown> }) {
  const { areas, chosen, level, status } = choice;
  const list = useRef<HTMLUListElement>(null);
  // A new list starts at its top, or where its chosen area is in sight. A screen reader goes on there.
  // biome-ignore lint/correctness/useExhaustiveDependencies: it moves when the areas change
  useLayoutEffect(() => {
    const shown = list.current!;
    const current = shown.querySelector<HTMLElement>('[aria-current]');
    shown.scrollTop = current
      ? current.offsetTop - (shown.clientHeight - current.offsetHeight) / 2
      : 0;
    shown.focus({ preventScroll: true });
    // Nobody has read them yet.
    dropSecondTap();
  }, [areas]);
  return (
    <div className={classNames(css.areas, WYXStyles.s13_cFF333333)}>
      <ul ref={list} tabIndex={-1} aria-label={levelNames[level]} inert={status !== 'ready'}>
        {areas.map((area, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the gateway may list an area twice
          <li key={index}>
            <button
              type="button"
              aria-current={
                chosen.some(({ codeCode }) => sameCode(codeCode, area.codeCode)) || undefined
              }
              onClick={() => choice.choose(area)}
            >
              {area.codecname}
            </button>
          </li>
        ))}
      </ul>
      {status === 'loading' && (
        <p role="status" className={classNames(css.message, css.loading)}>
          加载中…
        </p>
      )}
      {status === 'failed' && (
        <button type="button" className={css.message} onClick={choice.retry}>
          加载失败，点击重试
        </button>
      )}
    </div>
  );
}
