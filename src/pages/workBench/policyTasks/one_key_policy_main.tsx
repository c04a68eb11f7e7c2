import { useScreenState } from '@/provider/screen_state';
import { PagedList } from '@/widgets/controls/paged_list';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { OneKeyPolicyItemWidget } from './one_key_policy_item';
import { OneKeyPolicyMainPageState } from './one_key_policy_main_state';

/** The policies that are due for renewal. */
export default function OneKeyPolicyMainPage() {
  const state = useScreenState(OneKeyPolicyMainPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="一键续保" backgroundImage={false} />
      <WYXSearchBarWidget
        hintText="请输入被保险人姓名,保单号"
        showSuffixSearch
        onChanged={(text) => {
          state.text = text;
        }}
        onSearch={() => state.list.reload()}
      />
      <PagedList
        list={state.list}
        draw={(policy) => <OneKeyPolicyItemWidget policy={policy} state={state} />}
      />
    </div>
  );
}
