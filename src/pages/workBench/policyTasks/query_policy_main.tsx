import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonLabel } from '@/widgets/controls/common_label';
import { FilterButton } from '@/widgets/controls/filter_button';
import { showFilterSheet } from '@/widgets/controls/filter_sheet';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { QueryPolicyItemWidget } from './query_policy_item';
import css from './query_policy_main.module.css';
import { QueryPolicyMainPageState } from './query_policy_main_state';

/** The policies of the user's institution. */
export default function QueryPolicyMainPage() {
  const state = useScreenState(QueryPolicyMainPageState);
  const { all, planting, breeding, forest } = state.counts;
  const tabs = { 全部: all, 种植险: planting, 养殖险: breeding, 森林险: forest };
  return (
    <div className="page">
      <WYXAppBarWidget
        title="保单查询"
        backgroundImage={false}
        action={<FilterButton onPressed={() => showFilter(state)} />}
      />
      <WYXSearchBarWidget
        className={css.search}
        hintText="请输入保单号、被保人姓名"
        showSuffixSearch
        onSearch={state.search}
      />
      <div role="tablist" className={css.tabs}>
        {Object.entries(tabs).map(([title, count], tab) => (
          <button
            key={title}
            type="button"
            role="tab"
            aria-selected={tab === state.tab}
            className={
              tab === state.tab ? WYXStyles.s11_cFF31D493_medium : WYXStyles.s11_cFF999999_medium
            }
            onClick={() => state.select(tab)}
          >
            <span className={classNames(css.chip, tab === state.tab && css.selected)}>
              {`${title}(${count})`}
            </span>
          </button>
        ))}
      </div>
      <QueryPolicyItemWidget
        // Each look at a tab loads it anew.
        key={state.tab}
        code={String(state.tab)}
        keyword={state.keyword}
      />
    </div>
  );
}

const showFilter = (state: QueryPolicyMainPageState) =>
  showFilterSheet(
    state,
    () => <CommonLabel title="投保人名称" {...state.fields.text('appliName')} />,
    { onReset: state.reset, onQuery: state.query },
  );
