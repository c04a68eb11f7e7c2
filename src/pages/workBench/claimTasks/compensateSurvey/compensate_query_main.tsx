import { useScreenState } from '@/provider/screen_state';
import { FilterButton } from '@/widgets/controls/filter_button';
import { PagedList } from '@/widgets/controls/paged_list';
import { TabPages } from '@/widgets/controls/tab_pages';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { showCompensateFilter } from './compensate_filter';
import { CompensateQueryItemWidget } from './compensate_query_item';
import { CompensateQueryMainPageState, tabs } from './compensate_query_main_state';

/** All claims, whoever works on them. */
export default function CompensateQueryMainPage() {
  const state = useScreenState(CompensateQueryMainPageState);
  const { tab, counts, lists } = state;
  return (
    <div className="page">
      <WYXAppBarWidget
        title="案件列表"
        action={<FilterButton onPressed={() => showCompensateFilter(state)} />}
      />
      <TabPages
        titles={Object.keys(tabs).map((name, index) => `${name}(${counts[index]})`)}
        selected={tab}
        onSelected={(chosen) => state.select(chosen)}
        draw={(index) => (
          <PagedList
            list={lists[index]}
            draw={(claim) => (
              <CompensateQueryItemWidget
                claim={claim}
                status={Object.values(tabs)[index]}
                onTap={() => state.open(claim)}
              />
            )}
          />
        )}
      />
    </div>
  );
}
