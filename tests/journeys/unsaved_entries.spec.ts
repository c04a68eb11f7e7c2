// Forms whose page ends before they are saved, as when the phone needs its memory for a call.
import type { Page } from 'playwright/test';
import { expect, test } from './application';
import {
  back,
  confirm,
  openTab,
  openTile,
  press,
  restart,
  screen,
  startWork,
  takeBack,
  tap,
} from './steps';

interface Form {
  open: (page: Page) => Promise<void>;
  field: string;
  entry: string;
  save: (page: Page) => Promise<void>;
}

const underWay = (tile: string) => async (page: Page) => {
  await openTile(page, tile);
  await openTab(page, '处理中');
  await press(page, '编辑');
};

const saveDraft = (page: Page) => press(page, '暂存');

const forms: Record<string, Form> = {
  farmer: {
    open: async (page) => {
      await openTile(page, '农户信息管理');
      await press(page, '修改');
    },
    field: '手机号码',
    entry: '13951230007',
    save: async (page) => {
      await press(page, '3 标的信息');
      await press(page, '保存');
    },
  },
  proposal: {
    open: async (page) => {
      await openTile(page, '投保管理');
      await press(page, '投保单查询');
      await press(page, '筛选');
      await press(page, '查询');
      await tap(page, screen(page).getByText('承保户数').first());
    },
    field: '请输入数据采集依据',
    entry: '按确权面积',
    save: async (page) => {
      await saveDraft(page);
      await confirm(page);
      await back(page, '投保管理');
    },
  },
  registration: {
    open: underWay('立案'),
    field: '预计给付金额',
    entry: '2718.28',
    save: saveDraft,
  },
  adjustment: {
    open: underWay('理算'),
    field: '损失程度',
    entry: '37.25',
    save: saveDraft,
  },
};

test('what was entered comes back after the page was ended, until it is saved', async ({
  page,
}) => {
  await startWork(page, 'lihua');
  for (const [name, { open, field, entry, save }] of Object.entries(forms)) {
    await test.step(name, async () => {
      const typed = screen(page).getByLabel(field).first();
      await open(page);
      await typed.fill(entry);
      await restart(page, entry);
      await open(page);
      await takeBack(page);
      await expect(typed).toHaveValue(entry);
      await save(page);
      await back(page, '工作台');
      await open(page);
      await expect(typed).toHaveValue(entry);
      await page.reload();
      await tap(page, page.locator('nav').getByRole('button', { name: '工作台' }));
    });
  }
});
