import { useScreenState } from '@/provider/screen_state';
import { CommonEventPage } from '../common/common_event_page';
import css from './main_page.module.css';
import { MainPageState, tabs } from './main_page_state';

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
  return (
    <div className="page">
      <main className={css.body}>
        <state.activeWidget />
      </main>
      <nav className={css.bar}>
        {tabs.map((tab) => {
          const isSelected = tab === state.tab;
          return (
            <button
              key={tab.label}
              type="button"
              aria-current={isSelected ? 'page' : undefined}
              onClick={() => state.ontap(tab)}
            >
              <img src={`/images/home/${tab.icon}${isSelected ? '_active' : ''}.svg`} alt="" />
              {tab.label}
            </button>
          );
        })}
      </nav>
    </div>
  );
}
