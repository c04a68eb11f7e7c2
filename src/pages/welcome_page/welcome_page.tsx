import { useScreenState } from '@/provider/screen_state';
import { StartFailure } from '../common/start_screens';
import css from './welcome_page.module.css';
import { WelcomePageState } from './welcome_page_state';

/** The first screen of every start. */
export function WelcomePage() {
  const state = useScreenState(WelcomePageState);
  if (state.failure) {
    return <StartFailure reason={state.failure} onRetry={() => state.startTime()} />;
  }
  return (
    <main className={css.page}>
      <img src="/images/welcome.svg" alt="禾穗通" />
      <button
        type="button"
        className={css.hidden}
        aria-label="隐私政策及服务协议"
        onClick={() => state.onHiddenButton()}
      />
    </main>
  );
}
