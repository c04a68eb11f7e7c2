import type { ClaimQueryListContent } from '@/model/workbench/claimTasks/claim_list_query';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { Alert } from '@/utils/alert';
import { CommonLabel } from '@/widgets/controls/common_label';
import { FilterPanel } from '@/widgets/controls/filter_panel';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { RiskKinds } from '@/widgets/controls/risk_kinds';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { WYXUnderlineTabIndicator } from '@/widgets/controls/wyx_underline_tab_indicator';
import { institutionRow } from '@/widgets/pickers/institution_row';
import { TaskCard, TaskRow } from '../widgets/task_card';
import css from './survey_page.module.css';
import { riskKinds, SurveyPageState } from './survey_page_state';
import { tabs } from './survey_tasks';

/** The reported losses that have to be looked at where they happened. */
export default function SurveyPage() {
  const state = useScreenState(SurveyPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="查勘" backgroundImage={false} />
      <div role="tablist" className={classNames(WYXUnderlineTabIndicator, css.tabs)}>
        {Object.entries(tabs).map(([name, status]) => (
          <button
            key={status}
            type="button"
            role="tab"
            aria-selected={status === state.status}
            onClick={() => state.select(status)}
          >
            {name}
            <Count of={state.counts[status]} />
          </button>
        ))}
      </div>
      <WYXSearchBarWidget
        hintText="请输入报案人、报案号、保单号"
        onSearch={state.search}
        onFilter={state.filter.toggle}
      />
      <FilterPanel
        controller={state.filter}
        filters={<Filters state={state} />}
        onReset={state.reset}
        onConfirm={state.confirm}
      >
        <RiskKinds
          kinds={riskKinds}
          chosen={state.query.querytype!}
          onChanged={state.selectKinds}
        />
        <PagedList
          key={state.status}
          list={state.list}
          draw={(task) => <Task task={task} onOpen={() => state.open(task)} />}
        />
      </FilterPanel>
    </div>
  );
}

const Count = ({ of: count = 0 }: { of?: number }) =>
  count > 0 && <span className={css.count}>{count > 99 ? '99+' : count}</span>;

function Filters({ state }: { state: SurveyPageState }) {
  const { fields, query } = state;
  const { reportDateStart: from, reportDateEnd: to } = query;
  return (
    <>
      {!state.isAgent && (
        <CommonLabel
          title="归属机构"
          bottomLine
          {...institutionRow(fields, ['comcode', 'comname'])}
        />
      )}
      <CommonLabel
        title="报案时间"
        bottomLine
        {...fields.period('reportDateStart', 'reportDateEnd')}
        value={from ? `${from}—${to}` : ''}
      />
    </>
  );
}

interface TaskProps {
  task: ClaimQueryListContent;
  onOpen: () => void;
}

const assistantStatuses: Record<string, string> = { '2': '处理中', '4': '已完成' };

function Task({ task, onOpen }: TaskProps) {
  const { damagestartdate, damagestarthour, cocheckstatus } = task;
  const time = (damagestarthour?.length ?? 0) < 6 ? '' : damagestarthour!.slice(0, 5);
  const moment = `${damagestartdate ?? ''} ${time}`;
  const reported = `${task.reportdate ?? ''} ${(task.reporthour ?? '').slice(0, 5)}`;
  return (
    <TaskCard
      icon="/images/workbench/peple.svg"
      title={task.reportorname}
      trailing={<Phone number={task.reportphonenumber ?? ''} />}
      note={<span className={css.reported}>于{reported}报案</span>}
      actions={<PrimaryButton small outlined text="查勘" onPressed={onOpen} />}
    >
      <TaskRow title="归属机构" value={task.comname} />
      <TaskRow title="承保产品" value={task.riskname} />
      <TaskRow title="报案号" value={task.registno} labelType="copy" />
      <TaskRow title="保单号" value={task.policyno} labelType="copy" />
      <TaskRow title="关键数据" value={keyData(task)} />
      <TaskRow title="出险时间" value={moment} />
      <TaskRow title="出险地点" value={task.damageaddress} />
      <TaskRow title="距离报案时间" value={task.timeToReport} />
      {cocheckstatus && cocheckstatus !== '5' && (
        <TaskRow title="协办任务状态" value={assistantStatuses[cocheckstatus] ?? '未处理'} />
      )}
    </TaskCard>
  );
}

const Phone = ({ number }: { number: string }) => (
  <a
    className={css.phone}
    href={`tel:${encodeURIComponent(number)}`}
    aria-label={`拨打电话 ${number}`}
    onClick={(event) => {
      if (number) return;
      event.preventDefault();
      Alert('电话拨打失败');
    }}
  >
    {number}
    <img src="/images/workbench/phone.svg" alt="" />
  </a>
);

/** Herds have no plots. */
const keyData = (task: ClaimQueryListContent): string =>
  [
    `${task.damageinsured ?? ''}户`,
    ...(task.templatecode === TemplateCode.herds ? [] : [`${task.landcount ?? ''}块`]),
    `${task.lossquntity ?? ''}头`,
    `${task.materialcount ?? ''}张影像`,
  ].join('/');
