import type { ClaimSwflogDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { useScreenState } from '@/provider/screen_state';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { TabPages } from '@/widgets/controls/tab_pages';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { riskClassOf, StatusRow, TaskCard, TaskRow } from '../widgets/task_card';
import { FilingCasePageState } from './filing_case_page_state';

/** The reported losses that have to be registered as claims. */
export default function FilingCasePage() {
  const state = useScreenState(FilingCasePageState);
  const { tabs } = state;
  return (
    <div className="page">
      <WYXAppBarWidget title="立案" backgroundImage={false} />
      <WYXSearchBarWidget
        hintText="请输入报案号或保单号"
        showSuffixSearch
        onChanged={state.type}
        onSearch={state.search}
      />
      {tabs.length > 0 && (
        <TabPages
          pills
          titles={tabs.map(({ name }) => name)}
          selected={state.selected}
          onSelected={state.select}
          draw={(tab) => (
            <PagedList
              list={tabs[tab]!.list}
              draw={(task) => <FilingCaseItem task={task} state={state} />}
            />
          )}
        />
      )}
    </div>
  );
}

interface ItemProps {
  task: ClaimSwflogDto;
  state: FilingCasePageState;
}

function FilingCaseItem({ task, state }: ItemProps) {
  const isSubmitted = task.nodestatus === '4';
  return (
    <TaskCard
      title={riskClassOf(task.riskcode)}
      trailing={task.riskcodecname}
      actions={
        <>
          {!isSubmitted && (
            <PrimaryButton small outlined text="编辑" onPressed={() => state.edit(task)} />
          )}
          <PrimaryButton small text="查看" onPressed={() => state.view(task)} />
          {isSubmitted && (
            <PrimaryButton small outlined text="撤回" onPressed={() => state.withdraw(task)} />
          )}
        </>
      }
    >
      <TaskRow title="报案号" value={task.registno} labelType="copy" />
      <StatusRow name={task.nodestatusname} />
      <TaskRow title="被保人" value={task.insuredname} />
      <TaskRow title="流入时间" value={task.flowintime} />
    </TaskCard>
  );
}
