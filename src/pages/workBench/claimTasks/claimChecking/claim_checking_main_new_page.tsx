import type { Content } from '@/model/workbench/claimTasks/claim_checking/claim_checking_list';
import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { ChoiceChip } from '@/widgets/controls/choice_chip';
import { CopyButton } from '@/widgets/controls/copy_button';
import { FilterButton } from '@/widgets/controls/filter_button';
import { PagedList } from '@/widgets/controls/paged_list';
import { TabBar } from '@/widgets/controls/tab_bar';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { TaskCard, TaskRow } from '../widgets/task_card';
import { showClaimCheckingFilter } from './claim_checking_filter';
import css from './claim_checking_main_new_page.module.css';
import { ClaimCheckingMainNewPageState, tabs } from './claim_checking_main_new_state';

/** What the approvers of claims have to decide, and what they have decided. */
export default function ClaimCheckingMainNewPage() {
  const state = useScreenState(ClaimCheckingMainNewPageState);
  const statuses = Object.entries(Object.values(tabs)[state.tab]!);
  return (
    <div className="page">
      <WYXAppBarWidget title="核赔" />
      <div className={css.bar}>
        <TabBar
          titles={Object.keys(tabs)}
          selected={state.tab}
          onSelected={(tab) => state.select(tab)}
        />
        <FilterButton onPressed={() => showClaimCheckingFilter(state)} />
      </div>
      {statuses.length > 1 && (
        <div className={css.statuses}>
          {statuses.map(([name, status]) => (
            <ChoiceChip
              key={status}
              text={name}
              isChosen={state.nodeStatus.includes(status)}
              onTap={() => state.toggle(status)}
            />
          ))}
        </div>
      )}
      <PagedList
        key={state.tab}
        list={state.list}
        draw={(task) => <ClaimCheckingItem task={task} onTap={() => state.open(task)} />}
      />
    </div>
  );
}

const businessTypes: Record<string, string> = {
  C: '实赔',
  Y: '预赔核赔',
  G: '估损核赔',
  L: '立案核赔',
  A: '报案注销核赔',
  Z: '立案注销核赔',
  R: '重开赔案核赔',
};

function ClaimCheckingItem({ task, onTap }: { task: Content; onTap: () => void }) {
  const businessNo = task.businessno ?? '';
  const rows = {
    任务类型: task.nodeName,
    业务类型: businessTypes[task.businesstype ?? ''],
    被保险人: task.insuredname,
    险种名称: task.riskcodename,
    流入时间: task.submittime,
    是否重开: task.isreopen && (task.isreopen === '1' ? '是' : '否'),
    距离报案时间: task.timetoreport,
  };
  return (
    <TaskCard
      icon="/images/workbench/claimcheckingpic.svg"
      title="业务号:"
      trailing={
        <>
          <span className={WYXStyles.s15_cFF333333_bold}>{businessNo}</span>
          <CopyButton text={businessNo} message="内容已复制到您的粘贴板" />
        </>
      }
      onTap={onTap}
    >
      {Object.entries(rows).map(([title, value]) => (
        <TaskRow key={title} title={title} value={value} />
      ))}
    </TaskCard>
  );
}
