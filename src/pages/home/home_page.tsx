import { WYXRefresh } from '@/packages/wyx_refresh/wyx_refresh';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { HomeBannerWidget } from './home_banner_widget';
import { HomeInformationWidget } from './home_information_widget';
import css from './home_page.module.css';
import { HomePageState } from './home_page_state';
import { HomeShortcutWidget } from './home_shortcut_widget';

/** The first tab: what the insurer has to say, and the shortest ways into the business. */
export function HomePage() {
  const state = useScreenState(HomePageState);
  return (
    <div className="page">
      <header className={css.bar}>
        <img src="/images/home/app_icon.svg" alt="" />
        <h1 className={WYXStyles.s18_cFFFFFFFF_bold}>禾穗通</h1>
      </header>
      <WYXRefresh
        controller={state.refreshController}
        onRefresh={() => state.onRefresh()}
        onLoading={() => state.onLoading()}
      >
        <HomeBannerWidget />
        <HomeShortcutWidget />
        <h2 className={classNames(css.heading, WYXStyles.s16_cFF000000_bold)}>资讯栏</h2>
        {state.news.map((notice, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a new notice moves one to the next page, where it comes again
          <HomeInformationWidget key={index} notice={notice} />
        ))}
        {state.isLoaded && state.news.length === 0 && (
          <ProductSearchNoContentPage message="暂无资讯" />
        )}
      </WYXRefresh>
      <button type="button" className={css.complaint} onClick={() => state.openComplaint()}>
        非法金融活动举报
      </button>
    </div>
  );
}
