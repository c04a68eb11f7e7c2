import type { CiagrpublicityquestionDtoList } from '@/model/workbench/policyTasks/publicity';
import { showTitledDialog } from '@/widgets/base/titled_dialog';
import css from './objections.module.css';

const columns = {
  publicitynumber: '公示编号',
  publicitydate: '公示反馈时间',
  context: '公示异议内容',
  insuredname: '被保险人',
  linknumber: '联系电话',
  identifynumber: '被保险人证件',
  quality: '保险数量',
  premium: '保费',
  insuredpremium: '农户自缴保费',
};

/** What insured persons object to, in a table that is wider than the screen. */
export function showObjections(objections: CiagrpublicityquestionDtoList[]): Promise<void> {
  const keys = Object.keys(columns) as (keyof typeof columns)[];
  return showTitledDialog(
    '查询结果',
    <>
      <table className={css.table}>
        <thead>
          <tr>
            {keys.map((key) => (
              <th key={key}>{columns[key]}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {objections.map((objection, row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: one person may object twice
            <tr key={row}>
              {keys.map((key) => (
                <td key={key}>{objection[key]}</td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
      {objections.length === 0 && <p className={css.empty}>暂无数据</p>}
    </>,
    { isWide: true },
  );
}
