import type { WorkProcessSwflogDtoList } from '@/model/workbench/claimTasks/work_process_resp';
import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './flow_chart_page.module.css';
import { SidePage } from './side_page';
import { FlowChartPageState } from './side_page_state';

/** Title, width in percent of the screen, and what a node has there. */
const columns: [string, number, (node: WorkProcessSwflogDtoList, index: number) => unknown][] = [
  ['序号', 15, (_, index) => index + 1],
  ['节点名称', 25, ({ nodename }) => nodename],
  ['报案号/立案号/计算书号/结案号', 55, ({ keyout }) => keyout],
  ['处理人员', 30, ({ handlername }) => handlername],
  ['流入时间', 45, ({ flowintime }) => flowintime],
  ['处理时间', 45, ({ handletime }) => handletime],
  ['流出时间', 45, ({ submittime }) => submittime],
  ['当前状态', 25, ({ nodestatusname }) => nodestatusname],
];

/** How a claim went from node to node. */
export default function FlowChartPage() {
  return (
    <SidePage title="流程图" state={useScreenState(FlowChartPageState)}>
      {(nodes) => (
        <>
          <h2 className={`${css.heading} ${WYXStyles.s15_cFF333333_bold}`}>{'工作流程列表： '}</h2>
          <div className={css.scroll}>
            <table className={css.table}>
              <thead>
                <tr>
                  {columns.map(([title, share]) => (
                    <th key={title} style={{ width: `calc((100vw - 20px) * ${share / 100})` }}>
                      {title}
                    </th>
                  ))}
                </tr>
              </thead>
              <tbody>
                {nodes.map((node, index) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: they come once, all together
                  <tr key={index}>
                    {columns.map(([title, , cellOf]) => (
                      <td key={title}>{String(cellOf(node, index) ?? '')}</td>
                    ))}
                  </tr>
                ))}
              </tbody>
            </table>
          </div>
        </>
      )}
    </SidePage>
  );
}
