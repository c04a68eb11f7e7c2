import { useNotifier } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import css from './map_page.module.css';
import type { MapState } from './map_state';

interface Props {
  state: MapState;
}

export function MapPage({ state }: Props) {
  useNotifier(state);
  const { notice, question } = state;
  return (
    <main className={css.page}>
      <div className={css.screen} inert={question !== undefined}>
        <header className={css.bar}>
          <button type="button" aria-label="返回" onClick={() => state.goBack()}>
            <svg viewBox="0 0 24 24" aria-hidden="true">
              <path d="M15 5l-7 7 7 7" />
            </svg>
          </button>
          <h1>{state.readOnly ? '查看地块' : '绘制地块'}</h1>
        </header>
        <div className={css.map} ref={state.attach} />
        <button
          type="button"
          className={css.locate}
          aria-label="我的位置"
          onClick={() => state.locate()}
        >
          <svg viewBox="0 0 24 24" aria-hidden="true">
            <circle cx="12" cy="12" r="5" />
            <path d="M12 2v4M12 18v4M2 12h4M18 12h4" />
          </svg>
        </button>
        <section className={css.panel}>
          <p role="status" className={classNames(css.notice, notice?.isProblem && css.problem)}>
            {notice?.text}
          </p>
          <div key={state.panel} className={css.content}>
            <Panel state={state} />
          </div>
        </section>
      </div>
      {question && (
        <div className={css.veil}>
          <div className={css.dialog} role="alertdialog" aria-label={question.text}>
            <p>{question.text}</p>
            <Buttons
              actions={[
                ['取消', () => question.answer(false)],
                ['确定', () => question.answer(true)],
              ]}
            />
          </div>
        </div>
      )}
    </main>
  );
}

function Panel({ state }: Props) {
  const { chosen, corners, isBusy, isClaim, plots, readOnly, refusal } = state;
  switch (state.panel) {
    case 'loading':
      return <p>正在加载地块…</p>;
    case 'failed':
      return (
        <>
          <p>
            {refusal
              ? `地块信息：“${refusal}”。如果确实没有，请选择“继续”；如果应该有，请选择“重试”。`
              : '地块加载失败'}
          </p>
          <Buttons
            actions={[
              ...(refusal ? [['继续', () => state.load(true)] as Action] : []),
              ['重试', () => state.load()],
            ]}
          />
        </>
      );
    case 'overview':
      return (
        <>
          <p>
            {isClaim && '受灾地块'}共<b>{plots!.length}</b>块，面积<b>{state.total}</b>亩
          </p>
          {!readOnly && <Buttons actions={[['绘制地块', () => state.draw()]]} />}
        </>
      );
    case 'drawing':
      return (
        <>
          <p>
            已标记<b>{corners!.length}</b>点，面积<b>{state.area}</b>亩
          </p>
          <Buttons
            isBusy={isBusy}
            actions={[
              ['取消', () => state.cancelDrawing()],
              ['撤销', () => state.undo(), corners!.length === 0],
              ['标记当前位置', () => state.markPosition()],
              ['完成', () => state.finish()],
            ]}
          />
        </>
      );
    case 'naming':
      return <Naming state={state} />;
    case 'plot':
      return (
        <>
          <button
            type="button"
            className={css.close}
            aria-label="关闭"
            onClick={() => state.choose()}
          >
            <svg viewBox="0 0 24 24" aria-hidden="true">
              <path d="M6 6l12 12M18 6 6 18" />
            </svg>
          </button>
          <p className={css.name}>
            {chosen!.name}，面积<b>{chosen!.area}</b>亩
          </p>
          <small>
            {chosen!.userName} {chosen!.createdTime}
          </small>
          {!readOnly && (
            <Buttons
              isBusy={isBusy}
              actions={[
                ['删除', () => state.remove()],
                ['拍照', () => state.takePhoto()],
              ]}
            />
          )}
        </>
      );
  }
}

function Naming({ state }: Props) {
  const { name } = state;
  return (
    <>
      <label className={css.field}>
        地块名称
        <input
          value={name}
          maxLength={30}
          autoComplete="off"
          enterKeyHint="done"
          onChange={(event) => state.rename(event.target.value)}
          onKeyDown={({ key, currentTarget }) => key === 'Enter' && currentTarget.blur()}
        />
      </label>
      <p>
        面积<b>{state.area}</b>亩
      </p>
      <Buttons
        isBusy={state.isBusy}
        actions={[
          ['取消', () => state.stopNaming()],
          ['保存', () => state.save(), name.trim() === ''],
        ]}
      />
    </>
  );
}

type Action = [text: string, run: () => void, isDisabled?: boolean];

/** The last one is the main one. */
const Buttons = ({ actions, isBusy }: { actions: Action[]; isBusy?: boolean }) => (
  <div className={css.buttons}>
    {actions.map(([text, run, isDisabled]) => (
      <button key={text} type="button" disabled={isBusy || isDisabled} onClick={() => run()}>
        {text}
      </button>
    ))}
  </div>
);
