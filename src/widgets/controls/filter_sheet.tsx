import type { ReactNode } from 'react';
import { useNotifier } from '@/provider/screen_state';
import type { ChangeNotifier } from '@/utils/change_notifier';
import { showSheet } from '@/widgets/base/dialog';
import css from './filter_sheet.module.css';

interface Options {
  title?: string;
  query?: string;
  /** Empties the filters and draws them again. `close` is for lists that are loaded anew at once. */
  onReset: (close: () => void) => void;
  /** Runs after the sheet has closed. */
  onQuery: () => void;
}

/**
 * The sheet with the filters of a list. `draw` gives its rows, which are drawn again whenever `owner`
 * changes. However else than by "查询" the sheet is closed, it reloads nothing.
 */
export async function showFilterSheet(
  owner: ChangeNotifier,
  draw: () => ReactNode,
  { title = '筛选', query = '查询', onReset, onQuery }: Options,
): Promise<void> {
  const isQuery = await showSheet<boolean>((close) => (
    <div className={css.sheet}>
      <h2>{title}</h2>
      <div className={css.rows}>
        <Rows owner={owner} draw={draw} />
      </div>
      <footer className={css.buttons}>
        <button type="button" onClick={() => onReset(close)}>
          重置
        </button>
        <button type="button" className={css.query} onClick={() => close(true)}>
          {query}
        </button>
      </footer>
    </div>
  ));
  if (isQuery) onQuery();
}

function Rows({ owner, draw }: { owner: ChangeNotifier; draw: () => ReactNode }) {
  useNotifier(owner);
  return draw();
}
