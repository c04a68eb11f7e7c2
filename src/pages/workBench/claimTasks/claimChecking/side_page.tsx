import type { ReactNode } from 'react';
import { useNotifier } from '@/provider/screen_state';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './side_page.module.css';
import type { SidePageState } from './side_page_state';

interface Props<Row, StateProps> {
  title: string;
  state: SidePageState<Row, StateProps>;
  /** Whether the workbench's picture lies behind the title. */
  backgroundImage?: boolean;
  /** Draws the rows, once they have come. */
  children: (rows: Row[]) => ReactNode;
}

/** A screen with one list to be read. */
export function SidePage<Row, StateProps>({
  title,
  state,
  backgroundImage = false,
  children,
}: Props<Row, StateProps>) {
  const { answer: rows, hasFailed, load } = useNotifier(state);
  return (
    <div className="page">
      <WYXAppBarWidget title={title} backgroundImage={backgroundImage} />
      <main className={css.rows}>
        {hasFailed && <ProductSearchNoContentPage message="加载失败" onRetry={load} />}
        {rows && children(rows)}
      </main>
    </div>
  );
}
