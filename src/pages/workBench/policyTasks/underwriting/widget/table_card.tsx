import type { ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import css from './table_card.module.css';

interface Props {
  title: string;
  icon: string;
  /** Their titles, and how wide they are beside one another. */
  columns: [title: string, width: number][];
  rows: (string | null)[][];
  /** Too wide for a phone, the table is moved sideways, and its texts start at the left. */
  isWide?: boolean;
  /** What follows the table. */
  children?: ReactNode;
}

/** A card with a table that is only read. */
export function TableCard({ title, icon, columns, rows, isWide, children }: Props) {
  const total = columns.reduce((sum, [, width]) => sum + width, 0);
  return (
    <section className={css.card}>
      <ImageTitleWidget icon={icon} title={title} className={css.title} />
      <div className={css.scroll}>
        <table className={classNames(css.table, isWide && css.wide, WYXStyles.s12_cFF333333)}>
          <thead>
            <tr>
              {columns.map(([name, width]) => (
                <th key={name} style={{ width: `${(width / total) * 100}%` }}>
                  {name}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {rows.map((row, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the rows only come all at once
              <tr key={index}>
                {row.map((value, column) => (
                  <td key={columns[column][0]}>{value}</td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      {rows.length === 0 && (
        <p className={classNames(css.empty, WYXStyles.s12_cFF999999)}>暂无数据</p>
      )}
      {children}
    </section>
  );
}
