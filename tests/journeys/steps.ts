// What a person does in more than one journey.
import type { Locator, Page } from 'playwright/test';
import { expect } from './application';

export const tab = (page: Page, name: string) => page.locator('nav').getByRole('button', { name });

/** A button with just this name. */
export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

export async function agree(page: Page) {
  await page.goto('/');
  await button(page, '同意').tap();
  await expect(tab(page, '首页')).toBeVisible();
}

/** Types into a password field on the secure keyboard. */
export async function typePassword(page: Page, field: string, password: string) {
  await page.getByLabel(field, { exact: true }).tap();
  for (const character of password) {
    if (/[A-Z]/.test(character)) {
      await button(page, '大写').tap();
      await button(page, character).tap();
      await button(page, '大写').tap();
    } else if (/\w/.test(character)) {
      await button(page, character).tap();
    } else {
      await button(page, '#+=').tap();
      await button(page, character).tap();
      await button(page, 'ABC/123').tap();
    }
  }
  await button(page, '完成').tap();
}

/** Signs in on the open sign-in page. */
export async function signIn(page: Page, account: string, password: string) {
  await page.getByLabel('账户').fill(account);
  await typePassword(page, '请输入密码', password);
  const agreement = page.getByRole('checkbox', { name: '我已阅读并同意' });
  if (!(await agreement.isChecked())) await agreement.tap();
  await button(page, '登录').tap();
}

/** Opens the workbench on a phone that has just got the application. */
export async function startWork(page: Page, account: string) {
  await agree(page);
  await tab(page, '我的').tap();
  await signIn(page, account, 'Hesui@2026');
  await tab(page, '工作台').tap();
}

/** The screen on top. */
export const screen = (page: Page) => page.locator('.page').last();

/** What leads on from the screen on top: a row of a form, a tile of the workbench. */
export const row = (page: Page, title: string) => screen(page).getByRole('button', { name: title });

/**
 * No request covers the screen on top, and it has slid to its place. To tap a button that is still on
 * its way, the browser would scroll to it, and with that change the tab beneath.
 */
export async function atRest(page: Page) {
  await expect(page.getByRole('status', { name: '加载中' })).toHaveCount(0);
  await expect(page.locator('section:not([inert], section *)')).toBeInViewport({ ratio: 1 });
}

/** Whether the guards against the second of two quick taps have gone. */
const takesTaps = () =>
  document
    .getAnimations()
    .every(({ effect }) =>
      (effect as KeyframeEffect).getKeyframes().every(({ pointerEvents }) => !pointerEvents),
    );

/** Until a frame has shown its first picture, a tap in it goes to the screen around it. */
const isPainted = () =>
  new Promise<void>((resolve) => {
    new PerformanceObserver(() => resolve()).observe({ type: 'paint', buffered: true });
  });

/** Taps something once it is there, in a frame too, and the screen has come to rest. */
export async function tap(page: Page, target: Locator) {
  await target.waitFor();
  await target.evaluate(isPainted);
  await atRest(page);
  await page.waitForFunction(takesTaps);
  await target.tap();
}

/** Taps the first button of this name that no other screen or dialog covers. */
export const press = (page: Page, name: string) =>
  tap(page, button(page, name).and(page.locator(':not([inert] *)')).first());

/** Opens a tile of the workbench, whatever stands below its name. */
export async function openTile(page: Page, name: string) {
  await tap(page, row(page, name));
  await expect(page.locator('section:not([inert]) h1')).not.toHaveText('工作台');
}

/** Goes to one of the lists that lie side by side under their tabs. */
export async function openTab(page: Page, name: string): Promise<Locator> {
  await tap(page, page.getByRole('tab', { name }));
  const list = page.getByRole('tabpanel', { name });
  await expect(list).toBeInViewport({ ratio: 0.99 });
  return list;
}

/** Goes on to the step that has this heading. */
export async function goOn(page: Page, heading: string) {
  await press(page, '下一步');
  await expect(screen(page).getByRole('heading', { name: heading })).toBeVisible();
}

/** Leaves a screen for the one with this title. */
export async function back(page: Page, title: string) {
  await press(page, '返回');
  await expect(page.locator('section:not([inert]) h1')).toHaveText(title);
}

/** Opens a picker and takes this entry, or the one that it begins with. */
export async function choose(page: Page, title: string, entry?: string) {
  await tap(page, row(page, title));
  if (entry) {
    const option = page.getByRole('option', { name: entry });
    await option.tap();
    // The wheel turns until the entry is under its band.
    await expect(option).toHaveAttribute('aria-selected', 'true');
  }
  await confirm(page);
}

export async function confirm(page: Page) {
  await press(page, '确定');
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

export async function chooseArea(page: Page, title: string, village = '新圩村') {
  await tap(page, row(page, title));
  const areas = page.getByRole('dialog', { name: '行政区划' });
  for (const name of ['江苏省', '淮安市', '泽安县', '稻香镇', village]) {
    await areas.getByRole('list').last().getByRole('button', { name }).tap();
  }
  await confirm(page);
}

/** Types into the fields with these titles: of several cards, into those of the one at `place`. */
export async function fill(page: Page, texts: Record<string, string>, place = 0) {
  for (const [title, text] of Object.entries(texts)) {
    await screen(page).getByLabel(title).nth(place).fill(text);
  }
}

export async function choosePhoto(page: Page, file = 'assets/icon-192.png') {
  const chooser = page.waitForEvent('filechooser');
  await press(page, '手机相册');
  await (await chooser).setFiles(file);
}

/** For `test.use`, where the journey takes photographs. */
export const inTheField = {
  geolocation: { latitude: 33.02, longitude: 119.04 },
  permissions: ['geolocation'],
};

/** Takes a picture with the camera that is opening, in the field. */
export async function photograph(page: Page) {
  await expect(page.getByText('纬度:33.02')).toBeVisible();
  await expect(page.getByText('正在初始化相机')).toBeHidden();
  await press(page, '拍照');
  await press(page, '保存');
}

/** Fills the gaps of the report on how a loss came about. */
export async function writeReport(page: Page, insured: string) {
  for (const gap of ['标的物状态', '区分保险标的', '足额投保', '重复投保']) await choose(page, gap);
  await fill(page, { 生长时期: '抽穗', 投保数量: insured, 实际可保数量: insured });
}

/** Ends the page once the phone has kept this text, and starts the application at the workbench again. */
export async function restart(page: Page, entered: string) {
  const readBoxes = () =>
    new Promise<string>((resolve) => {
      indexedDB.open('boxes').onsuccess = ({ target }) => {
        const { result: boxes } = target as IDBOpenDBRequest;
        boxes.transaction('entries').objectStore('entries').getAll().onsuccess = (event) => {
          boxes.close();
          resolve(JSON.stringify((event.target as IDBRequest).result));
        };
      };
    });
  await expect.poll(() => page.evaluate(readBoxes)).toContain(entered);
  await page.reload();
  await tap(page, tab(page, '工作台'));
}

/** Takes back what was entered before the restart. */
export async function takeBack(page: Page) {
  await expect(page.getByRole('dialog', { name: '是否恢复上次未保存的内容？' })).toBeVisible();
  await press(page, '恢复');
}

/** Opens what is there for work without a signal. */
export async function openOffline(page: Page) {
  await tap(page, tab(page, '工作台'));
  await press(page, '离线模式 需提前下载区域数据');
  await expect(page.locator('section:not([inert]) h1')).toHaveText('离线模式');
}

/** Chooses a village to work in, and brings all that is needed there onto the phone. */
export async function prepareOffline(page: Page) {
  await press(page, '请选择行政区划');
  const dialog = page.getByRole('dialog');
  for (const name of ['江苏省', '淮安市', '泽安县', '稻香镇', '前庄村']) {
    await dialog.getByRole('button', { name, exact: true }).last().tap();
  }
  await press(page, '确定');
  for (const message of ['险种数据下载成功', '影像资料数据下载成功']) {
    await press(page, '点击下载');
    await expect(page.getByText(message)).toBeVisible();
  }
  await press(page, '点击下载');
  await dialog.getByRole('button', { name: '稻香镇' }).tap();
  await press(page, '已选: 1, 确定下载');
  await expect(page.getByText('已通过')).toBeVisible();
}

/** Begins a proposal that stays on the phone until it is uploaded. */
export async function collectOffline(page: Page) {
  await tap(page, row(page, '新增投保信息'));
  await tap(page, row(page, '险种大类'));
  await press(page, '确定');
  await tap(page, row(page, '险种 请选择'));
  await press(page, '确定');
  await expect(row(page, '险种 水稻')).toBeVisible();
  await page.getByRole('textbox', { name: '投保人' }).fill('沈桂芳');
  await press(page, '下一步');
  await expect(page.getByText('暂无地块信息')).toBeVisible();
}
