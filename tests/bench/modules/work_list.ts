// Ten more rows for a work list that has a thousand.
import '@/theme/base.css';
import { createElement, Fragment } from 'react';
import { createRoot } from 'react-dom/client';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ListCard } from '@/widgets/controls/list_card';
import { PagedList } from '@/widgets/controls/paged_list';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import type { Row } from '../row';
import { shortest } from '../shortest';

interface Task {
  no: string;
  name: string;
}

const label = (title: string, value: string) =>
  createElement(CommonLabel.common_14_333, { key: title, title, value });

const draw = ({ no, name }: Task) =>
  createElement(ListCard, {
    onTap() {},
    actions: createElement(PrimaryButton, { small: true, text: '提交', onPressed() {} }),
    // biome-ignore lint/correctness/noChildrenProp: the card's type asks for them
    children: createElement(
      Fragment,
      null,
      label('投保单号', no),
      label('被保人', name),
      label('承保险种', '水稻完全成本保险'),
      label('承保地区', '江苏省淮安市泽安县稻香镇'),
    ),
  });

/** Ends when what has changed is on the screen. */
const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

export default async function measureWorkList(): Promise<Row[]> {
  const list = new PagedRows({
    fetch: async (page) => ({
      rows: Array.from(
        { length: 10 },
        (_, row): Task => ({ no: `13${page}${row}`, name: '张桂兰' }),
      ),
    }),
    loadsAtOnce: false,
  });
  const place = document.body.appendChild(document.createElement('div'));
  place.style.cssText = 'display: flex; flex-direction: column; height: 667px';
  const root = createRoot(place);
  root.render(createElement(PagedList<Task>, { list, draw }));
  await painted();
  await list.refresh();
  for (let page = 1; page < 100; page++) await list.more();
  await painted();

  const cards = place.querySelectorAll.bind(place, '[class*=card]');
  const measured = await shortest(5, async () => {
    await list.more();
    [...cards()].at(-1)!.scrollIntoView();
    await painted();
  });
  if (cards().length < 1000) throw new Error(`The list has ${cards().length} rows only`);
  root.unmount();
  place.remove();
  return [{ what: 'ten more rows in a list of 1000', measured, atMost: 100 }];
}
