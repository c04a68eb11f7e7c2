import { useState } from 'react';
import { PullList } from '@/packages/wyx_refresh/pull_list';
import { WYXRefresh } from '@/packages/wyx_refresh/wyx_refresh';
import { WYXRefreshController } from '@/packages/wyx_refresh/wyx_refresh_controller';
import { Alert } from '@/utils/alert';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import css from './refresh.kit.module.css';

export const title = '下拉刷新';

const kinds: Record<string, typeof PullList> = { 资讯和农户: WYXRefresh, 工作列表: PullList };
const pageSizes: Record<string, number> = { 长: 20, 很长: 200, 短: 2, 空: 0 };

/** Three pages of rows, each a second away. */
function Sample({ List, pageSize }: { List: typeof PullList; pageSize: number }) {
  const [controller] = useState(() => new WYXRefreshController({ initialRefresh: true }));
  const [pages, setPages] = useState(0);
  const [fails, setFails] = useState(false);

  async function fetchPage(page: number) {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    if (fails) throw new Error('没有网络');
    setPages(page);
    if (page === 3 || pageSize === 0) controller.loadNoData();
  }

  return (
    <>
      <div className={css.tools}>
        <label>
          <input type="checkbox" checked={fails} onChange={() => setFails(!fails)} /> 请求失败
        </label>
        <WYXTextButton text="刷新" onPressed={() => controller.requestRefresh()} />
      </div>
      <div className={css.screen}>
        <List
          controller={controller}
          onRefresh={() => fetchPage(1)}
          onLoading={() => fetchPage(pages + 1)}
        >
          {Array.from({ length: pages * pageSize }, (_, row) => `第${row + 1}户`).map((name) => (
            <button key={name} type="button" className={css.row} onClick={() => Alert(name)}>
              {name}
            </button>
          ))}
          {pages > 0 && pageSize === 0 && <p className={css.empty}>暂无数据</p>}
        </List>
      </div>
    </>
  );
}

export default function Refresh() {
  const [kind, setKind] = useState(Object.keys(kinds)[0]);
  const [size, setSize] = useState(Object.keys(pageSizes)[0]);
  return (
    <>
      <div className={css.tools}>
        <Choice names={Object.keys(kinds)} chosen={kind} choose={setKind} />
        <Choice names={Object.keys(pageSizes)} chosen={size} choose={setSize} />
      </div>
      <Sample key={kind + size} List={kinds[kind]} pageSize={pageSizes[size]} />
    </>
  );
}

function Choice(props: { names: string[]; chosen: string; choose(name: string): void }) {
  return (
    <select value={props.chosen} onChange={({ target }) => props.choose(target.value)}>
      {props.names.map((name) => (
        <option key={name}>{name}</option>
      ))}
    </select>
  );
}
