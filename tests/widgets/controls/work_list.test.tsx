import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { ChangeNotifier } from '@/utils/change_notifier';
import { CommonLabel } from '@/widgets/controls/common_label';
import { showFilterSheet } from '@/widgets/controls/filter_sheet';
import { ListCard } from '@/widgets/controls/list_card';
import { TabPages } from '@/widgets/controls/tab_pages';
import { drag } from '../../support/fingers';
import { openMainPage } from '../../support/screens';

test('a card opens wherever it is tapped, except on its own buttons', async () => {
  const open = vi.fn();
  const submit = vi.fn();
  await render(
    <ListCard
      onTap={open}
      actions={
        <button type="button" onClick={submit}>
          提交
        </button>
      }
    >
      <CommonLabel title="保单号" value="213" labelType="copy" />
    </ListCard>,
  );
  await page.getByText('213').click();
  expect(open).toHaveBeenCalledOnce();
  await page.getByRole('button', { name: '复制' }).click();
  await page.getByRole('button', { name: '提交' }).click();
  expect(submit).toHaveBeenCalledOnce();
  expect(open).toHaveBeenCalledOnce();
  // Without a finger: the card's own button comes first.
  await userEvent.tab();
  (page.getByRole('button', { name: '查看' }).element() as HTMLElement).click();
  expect(open).toHaveBeenCalledTimes(2);
});

const drawn = new Set<number>();

function Tabs() {
  const [tab, setTab] = useState(0);
  return (
    <div style={{ display: 'flex', flexDirection: 'column', height: 600 }}>
      <TabPages
        titles={['待处理', '处理中', '已处理', '已退回']}
        selected={tab}
        onSelected={setTab}
        draw={(tab) => {
          drawn.add(tab);
          return <p>第{tab}页</p>;
        }}
      />
    </div>
  );
}

test('a swipe or a tap changes the tab, and each page is drawn once it is needed', async () => {
  await render(<Tabs />);
  expect([...drawn]).toEqual([0]);
  await drag([
    [320, 300],
    [40, 300],
  ]);
  const selected = page.getByRole('tab', { selected: true });
  await expect.element(selected).toHaveTextContent('处理中');
  await expect.element(page.getByText('第1页')).toBeVisible();
  await page.getByRole('tab', { name: '已退回' }).click();
  await expect.element(selected).toHaveTextContent('已退回');
  await vi.waitFor(() =>
    expect(page.getByText('第3页').element().getBoundingClientRect().x).toBe(0),
  );
  expect([...drawn]).toEqual([0, 1, 3]);
  // It stays when the user goes on.
  await page.getByRole('tab', { name: '待处理' }).click();
  await expect.element(selected).toHaveTextContent('待处理');
  await expect.element(page.getByText('第3页')).toBeInTheDocument();
});

test('only 查询 hands the filters on', async () => {
  await openMainPage();
  const owner = new ChangeNotifier();
  let name = '李华';
  const onQuery = vi.fn();
  const options = {
    onReset: () => {
      name = '';
      owner.notifyListeners();
    },
    onQuery,
  };
  showFilterSheet(owner, () => <p>{name || '全部'}</p>, options);
  await page.getByRole('button', { name: '重置' }).click();
  await expect.element(page.getByText('全部')).toBeVisible();
  await page.getByRole('button', { name: '查询' }).click();
  await vi.waitFor(() => expect(onQuery).toHaveBeenCalledOnce());
});
