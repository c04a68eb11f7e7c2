// What is shown where the application itself can't run.
import css from './start_screens.module.css';

interface StartFailureProps {
  reason: string;
  onRetry: () => void;
}

export function StartFailure({ reason, onRetry }: StartFailureProps) {
  return (
    <main className={css.screen} role="alert">
      <img src="/icon.svg" alt="" />
      <h1>禾穗通未能启动</h1>
      <p>{reason}</p>
      <button type="button" onClick={onRetry}>
        重试
      </button>
    </main>
  );
}

export function Farewell() {
  return (
    <main className={css.screen}>
      <img src="/icon.svg" alt="" />
      <h1>禾穗通已退出</h1>
      <p>您可以关闭此页面</p>
      <button type="button" onClick={() => location.reload()}>
        重新打开
      </button>
    </main>
  );
}
