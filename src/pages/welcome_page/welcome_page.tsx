import { useScreenState } from '@/provider/screen_state';
import { StartFailure } from '../common/start_screens';
import css from './welcome_page.module.css';
import { WelcomePageState } from './welcome_page_state';

/** Stands where the main page can't open yet: it asks for consent, or says what went wrong. */
export function WelcomePage() {
  const state = useScreenState(WelcomePageState);
  if (state.failure) {
    return <StartFailure reason={state.failure} onRetry={() => state.retry()} />;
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
