import {
  type ComponentType,
  Fragment,
  memo,
  type ReactNode,
  useContext,
  useEffect,
  useSyncExternalStore,
} from 'react';
import { CommonTools } from '@/controller/event/common_tools';
import { navigator } from '@/controller/router/navigator';
import type { RefreshProps } from '@/packages/wyx_refresh/brisk_refresh';
import { PullList } from '@/packages/wyx_refresh/pull_list';
import { RouteContext, useNotifier } from '@/provider/screen_state';
import css from './paged_list.module.css';
import type { Chunk, PagedRows } from './paged_rows';
import { ProductSearchNoContentPage } from './product_search_no_content_page';

interface Props<Row> {
  list: PagedRows<{ rows: Row[] }>;
  /** Draws one row. All rows are drawn again when this is another function. */
  draw: (row: Row, index: number) => ReactNode;
  /** What an empty list says; null where the words at its end are enough. */
  emptyText?: string | null;
  /** What a list that doesn't load by itself shows until it is loaded. */
  beforehand?: ReactNode;
  /** What stands above the rows and moves with them. */
  children?: ReactNode;
  view?: ComponentType<RefreshProps>;
}

/** A list that is pulled down to refresh it and loads more at its end. */
export function PagedList<Row>({
  list,
  draw,
  emptyText = '暂无数据',
  beforehand,
  children,
  view: List = PullList,
}: Props<Row>) {
  const { chunks, controller, refresh, more, hasFailed, isLoaded } = useNotifier(list);
  useTruth(list);
  const isEmpty = chunks.every(({ rows }) => rows.length === 0);
  const hasNothing = isEmpty && !hasFailed && isLoaded;
  const hasEnd = !isEmpty || (hasNothing && emptyText === null);
  let start = 0;
  return (
    <List controller={controller} onRefresh={refresh} onLoading={hasEnd ? more : undefined}>
      {children}
      {chunks.map((chunk, page) => {
        const first = start;
        start += chunk.rows.length;
        // biome-ignore lint/suspicious/noArrayIndexKey: pages only come at the end
        return <Rows key={page} chunk={chunk} first={first} draw={draw} />;
      })}
      {!isLoaded && !hasFailed && beforehand}
      {isEmpty && hasFailed && <ProductSearchNoContentPage message="加载失败，下拉重试" />}
      {hasNothing && emptyText !== null && <ProductSearchNoContentPage message={emptyText} />}
    </List>
  );
}

/** Reads a list again, as soon as the user sees it, after a change whose outcome nobody knows. */
function useTruth(list: PagedRows<{ rows: unknown[] }>): void {
  const screen = useContext(RouteContext);
  const isSeen = useSyncExternalStore(navigator.addListener, () => navigator.top === screen);
  const { changes } = useNotifier(CommonTools.unanswered);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each such change is looked for
  useEffect(() => {
    if (isSeen) list.renew();
  }, [list, isSeen, changes]);
}

interface RowsProps<Row> {
  chunk: Chunk<Row>;
  first: number;
  draw: (row: Row, index: number) => ReactNode;
}

/** The rows of one page, which stay as they are while others come. */
const Rows = memo(function Rows<Row>({ chunk, first, draw }: RowsProps<Row>) {
  if (chunk.rows.length === 0) return null;
  return (
    <div className={css.rows}>
      {chunk.rows.map((row, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: some lists have rows that nothing tells apart
        <Fragment key={i}>{draw(row, first + i)}</Fragment>
      ))}
    </div>
  );
}) as <Row>(props: RowsProps<Row>) => ReactNode;
