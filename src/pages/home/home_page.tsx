import type { HomeInformationDto } from '@/model/home/home_information_dto';
import { WYXRefresh } from '@/packages/wyx_refresh/wyx_refresh';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { PagedList } from '@/widgets/controls/paged_list';
import { HomeBannerWidget } from './home_banner_widget';
import { HomeInformationWidget } from './home_information_widget';
import css from './home_page.module.css';
import { HomePageState } from './home_page_state';
import { HomeShortcutWidget } from './home_shortcut_widget';

const drawNotice = (notice: HomeInformationDto) => <HomeInformationWidget notice={notice} />;

/** The first tab: what the insurer has to say, and the shortest ways into the business. */
export function HomePage() {
  const state = useScreenState(HomePageState);
  return (
    <div className="page">
      <header className={css.bar}>
        <img src="/images/home/app_icon.svg" alt="" />
        <h1 className={WYXStyles.s18_cFFFFFFFF_bold}>禾穗通</h1>
      </header>
      <PagedList
        list={state.news}
        draw={drawNotice}
        emptyText="暂无资讯"
        beforehand={<p className={css.loading}>加载中…</p>}
        view={WYXRefresh}
      >
        <HomeBannerWidget />
        <HomeShortcutWidget />
        <h2 className={classNames(css.heading, WYXStyles.s16_cFF000000_bold)}>资讯栏</h2>
      </PagedList>
      <button type="button" className={css.complaint} onClick={() => state.openComplaint()}>
        非法金融活动举报
      </button>
    </div>
  );
}
