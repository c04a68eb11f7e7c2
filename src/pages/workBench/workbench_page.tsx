import { RouterUtil } from '@/controller/router/router_util';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './workbench_page.module.css';
import { type TaskModel, type Tool, WorkbenchPageState } from './workbench_page_state';

/** The door to every task that the user's rights allow. */
export default function WorkbenchPage() {
  const state = useScreenState(WorkbenchPageState);
  return (
    <div className={css.page}>
      <WorkbenchHeader />
      {state.showsProposalTasks && (
        <section className={css.section}>
          <WorkbenchTitle title="承保任务" subtitle="保单管理小助手" />
          <div className={css.tiles}>
            {state.proposalTasks.map((task) => (
              <WorkbenchInsuranceItem key={task.title} task={task} />
            ))}
          </div>
        </section>
      )}
      {state.showsClaimTasks && (
        <section className={css.section}>
          <WorkbenchTitle title="理赔任务" subtitle="查勘、理赔、查验小助手" />
          <div className={classNames(css.tiles, css.claims)}>
            {state.claimTasks.map((task) => (
              <WorkbenchClaimsItem key={task.title} task={task} />
            ))}
          </div>
        </section>
      )}
      {state.isReady && (
        <section className={css.section}>
          <WorkbenchTitle title="常用工具" subtitle="提高效率的不二之选" />
          <div className={css.tiles}>
            {state.tools.map((tool) => (
              <WorkbenchCommonToolsItem key={tool.title} tool={tool} />
            ))}
          </div>
        </section>
      )}
    </div>
  );
}

function WorkbenchHeader() {
  return (
    <header className={css.header}>
      <h1 className={WYXStyles.s28_cFF333333_bold}>工作台</h1>
      <button
        type="button"
        className={css.offline}
        onClick={() => RouterUtil.navigateTo('/off_line/')}
      >
        <span className={classNames(css.offlineLabel, WYXStyles.s12_cFF31D493)}>离线模式</span>
        <span className={classNames(css.hint, WYXStyles.s10_cFF8B8B8B)}>
          <img src="/images/workbench/tip.svg" alt="" />
          需提前下载区域数据
        </span>
      </button>
    </header>
  );
}

function WorkbenchTitle({ title, subtitle }: { title: string; subtitle: string }) {
  return (
    <>
      <h2 className={classNames(css.title, WYXStyles.s18_cFF000000_bold)}>{title}</h2>
      <p className={classNames(css.subtitle, WYXStyles.s12_cFF999999)}>{subtitle}</p>
    </>
  );
}

function WorkbenchInsuranceItem({ task }: { task: TaskModel }) {
  return (
    <button
      type="button"
      className={classNames(css.insurance, WYXStyles.s12_cFF333333)}
      onClick={() => RouterUtil.navigateTo(task.route)}
    >
      <img src={`/images/workbench/${task.icon}.svg`} alt="" />
      {task.title}
    </button>
  );
}

/** Each claim task has a colour of its own. */
const claimColours: Record<string, string> = {
  核赔: '#c98e78',
  赔案查看: '#728abf',
  立案: '#c0907c',
  理算: '#7bbfc0',
};

function WorkbenchClaimsItem({ task }: { task: TaskModel }) {
  return (
    <button
      type="button"
      className={css.claim}
      style={{
        color: claimColours[task.title] ?? '#74bc75',
        backgroundImage: `url(/images/workbench/${task.icon}.svg)`,
      }}
      onClick={() => RouterUtil.navigateTo(task.route)}
    >
      <b>{task.title}</b>
      <small>{task.subtitle}</small>
    </button>
  );
}

function WorkbenchCommonToolsItem({ tool }: { tool: Tool }) {
  return (
    <button
      type="button"
      className={classNames(css.tool, WYXStyles.s12_cFF333333)}
      onClick={tool.open}
    >
      <img src={`/images/workbench/${tool.icon}.svg`} alt="" />
      {tool.title}
    </button>
  );
}
