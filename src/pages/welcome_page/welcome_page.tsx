import { useScreenState } from '@/provider/screen_state';
import styles from './welcome_page.module.css';
import { WelcomePageState } from './welcome_page_state';

/** The first screen of every start. */
export function WelcomePage() {
  const state = useScreenState(WelcomePageState);
  return (
    <main className={styles.page}>
      <img src="/images/welcome.svg" alt="禾穗通" />
      <button
        type="button"
        className={styles.hidden}
        aria-label="隐私政策及服务协议"
        onClick={() => state.onHiddenButton()}
      />
    </main>
  );
}
