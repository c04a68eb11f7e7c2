import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import styles from './home_page.module.css';
import { HomePageState } from './home_page_state';
import { HomeShortcutWidget } from './home_shortcut_widget';

/** The first tab. */
export function HomePage() {
  useScreenState(HomePageState);
  return (
    <div className={styles.page}>
      <header className={styles.bar}>
        <img src="/images/home/app_icon.svg" alt="" />
        <h1 className={WYXStyles.s18_cFFFFFFFF_bold}>禾穗通</h1>
      </header>
      <HomeShortcutWidget />
    </div>
  );
}
