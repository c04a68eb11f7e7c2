// What is shown where the application itself can't run.
import { PrimaryButton } from '@/widgets/controls/primary_button';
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
      <PrimaryButton text="重试" onPressed={onRetry} />
    </main>
  );
}

export function Farewell() {
  return (
    <main className={css.screen}>
      <img src="/icon.svg" alt="" />
      <h1>禾穗通已退出</h1>
      <p>您可以关闭此页面</p>
      <PrimaryButton text="重新打开" onPressed={() => location.reload()} />
    </main>
  );
}
