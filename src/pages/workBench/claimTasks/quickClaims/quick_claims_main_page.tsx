import type { QuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import { riskClassOf } from '@/model/workbench/claimTasks/risk_class';
import { useScreenState } from '@/provider/screen_state';
import { CommonLabel } from '@/widgets/controls/common_label';
import { FilterPanel } from '@/widgets/controls/filter_panel';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { TabPages } from '@/widgets/controls/tab_pages';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { StatusRow, TaskCard, TaskRow } from '../widgets/task_card';
import { QuickClaimsMainPageState, tabs } from './quick_claims_main_page_state';

/** The small losses that are settled on the spot. */
export default function QuickClaimsMainPage() {
  const state = useScreenState(QuickClaimsMainPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="小额快赔" backgroundImage={false} />
      <WYXSearchBarWidget
        hintText="请输入报案号或保单号"
        showSuffixSearch
        onChanged={state.type}
        onSearch={state.search}
        onFilter={state.filter.toggle}
      />
      <FilterPanel
        controller={state.filter}
        filters={
          <CommonLabel
            title="投保人/被保人名称"
            labelType="input"
            hintText="请输入投保人或被保人名称"
            bottomLine
            value={state.name}
            onChanged={state.typeName}
          />
        }
        onReset={state.reset}
        onConfirm={state.confirm}
      >
        <TabPages
          pills
          titles={Object.keys(tabs)}
          selected={state.tab}
          onSelected={state.select}
          draw={(tab) => (
            <PagedList
              list={state.lists[tab]!}
              draw={(claim) => (
                <Claim claim={claim} status={Object.keys(tabs)[tab]!} state={state} />
              )}
            />
          )}
        />
      </FilterPanel>
    </div>
  );
}

interface Props {
  claim: QuickClaimQueryRespDto;
  /** The name of its tab. */
  status: string;
  state: QuickClaimsMainPageState;
}

function Claim({ claim, status, state }: Props) {
  const actions = {
    编辑: () => state.open(claim, true),
    查看: () => state.explain(claim),
    放弃: () => state.giveUp(claim),
    验证: () => state.verify(claim),
  };
  return (
    <TaskCard
      title={riskClassOf(claim.riskcode)}
      trailing={claim.riskcname}
      onTap={() => state.open(claim, false)}
      actions={actionsOf[status]?.map((name) => (
        <PrimaryButton
          key={name}
          small
          outlined={name === '编辑'}
          text={name}
          onPressed={actions[name]}
        />
      ))}
    >
      <TaskRow title="报案号" value={claim.registno} labelType="copy" />
      <StatusRow name={status} />
      <TaskRow title="被保人" value={claim.insuredname} />
      <TaskRow title="流入时间" value={claim.flowintime} />
    </TaskCard>
  );
}

/** What can be done about a claim, by its status. */
const actionsOf: Record<string, ('编辑' | '查看' | '放弃' | '验证')[]> = {
  待处理: ['编辑', '放弃'],
  已退回: ['编辑', '查看', '放弃'],
  已通过: ['放弃', '验证'],
};
