import { useScreenState } from '@/provider/screen_state';
import { CommonEventPage } from '../common/common_event_page';
import { HomePage } from '../home/home_page';
import { UserMainPage } from '../user/user_main_page';
import { WorkbenchPage } from '../workBench/workbench_page';
import styles from './main_page.module.css';
import { MainPageState, tabs } from './main_page_state';

const pages = [HomePage, WorkbenchPage, UserMainPage];

export default function MainRoute() {
  return (
    <CommonEventPage>
      <MainPage />
    </CommonEventPage>
  );
}

/** The application's three tabs. */
function MainPage() {
  const state = useScreenState(MainPageState);
  const Page = pages[state.currentIndex] ?? HomePage;
  return (
    <div className={styles.page}>
      <main className={styles.body}>
        <Page />
      </main>
      <nav className={styles.bar}>
        {tabs.map(({ label, icon }, index) => {
          const isSelected = index === state.currentIndex;
          return (
            <button
              key={label}
              type="button"
              aria-current={isSelected ? 'page' : undefined}
              onClick={() => state.ontap(index)}
            >
              <img src={`/images/home/${icon}${isSelected ? '_active' : ''}.svg`} alt="" />
              {label}
            </button>
          );
        })}
      </nav>
    </div>
  );
}
