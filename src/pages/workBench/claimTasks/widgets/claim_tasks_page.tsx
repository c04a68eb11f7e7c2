import type { ReactNode } from 'react';
import { riskClassOf } from '@/model/workbench/claimTasks/risk_class';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { TabPages } from '@/widgets/controls/tab_pages';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import type { ClaimTask, ClaimTasksState } from './claim_tasks_state';
import { TaskCard } from './task_card';

interface ItemProps<Task extends ClaimTask> {
  state: ClaimTasksState<Task, unknown>;
  riskName: (task: Task) => string | null;
  /** Draws the rows of a task's card. */
  draw: (task: Task) => ReactNode;
}

interface Props<Task extends ClaimTask> extends ItemProps<Task> {
  hintText: string;
}

export const ClaimTasksPage = <Task extends ClaimTask>({
  hintText,
  state,
  ...item
}: Props<Task>) => (
  <div className="page">
    <WYXAppBarWidget title={state.title} backgroundImage={false} />
    <WYXSearchBarWidget
      hintText={hintText}
      showSuffixSearch
      onChanged={state.type}
      onSearch={state.search}
    />
    {state.hasFailed && <ProductSearchNoContentPage message="加载失败" onRetry={state.loadTabs} />}
    {state.tabs.length > 0 && (
      <TabPages
        pills
        titles={state.tabs.map(({ name }) => name)}
        selected={state.selected}
        onSelected={state.select}
        draw={(tab) => (
          <PagedList
            list={state.tabs[tab]!.list}
            draw={(task) => <Item task={task} state={state} {...item} />}
          />
        )}
      />
    )}
  </div>
);

function Item<Task extends ClaimTask>({
  task,
  state,
  riskName,
  draw,
}: ItemProps<Task> & { task: Task }) {
  const isSubmitted = task.nodestatus === TaskStatus.done;
  return (
    <TaskCard
      title={riskClassOf(task.riskcode)}
      trailing={riskName(task)}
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
      {draw(task)}
    </TaskCard>
  );
}
