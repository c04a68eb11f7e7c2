import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { ImageDataModel } from '@/model/common/image_data_model';
import { fileToBase64 } from '@/utils/base64';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { drawPicture } from '../../support/pictures';
import { openMainPage, openScreen } from '../../support/screens';
import { recordToasts } from '../../support/toasts';

const dialog = page.getByRole('dialog');
/** A closed dialog stays visible for a moment. */
const settled = () => vi.waitFor(() => expect(document.querySelector('[data-leaving]')).toBeNull());

async function tap(name: string) {
  await settled();
  await page.getByRole('button', { name, exact: true }).last().click();
}

async function tapOutside() {
  await settled();
  await page
    .getByRole('button', { name: '关闭' })
    .first()
    .click({ position: { x: 5, y: 5 } });
}

/** Hears the answer, and whether a dialog was still open then. */
const heard = vi.fn();
const answer = (...values: unknown[]) =>
  heard(...values, navigator.top?.topOverlay ? 'open' : 'closed');

beforeEach(async () => {
  await openMainPage();
});

test('caches are cleared after a second question', async () => {
  const closed = ShowDialogPage.clearCache('12MB', '3MB', answer);
  const warning = page.getByText('若使用离线功能需重新');
  await expect
    .element(page.getByRole('checkbox', { name: '页面图片、数据缓存（12MB)' }))
    .toBeChecked();
  await expect.element(warning).not.toBeInTheDocument();
  await page.getByText('离线数据缓存（3MB)').click();
  await expect.element(warning).toBeVisible();

  await tap('确定');
  await expect.element(page.getByRole('dialog', { name: '确定删除吗？' })).toHaveFocus();
  await tap('取消');
  await page.getByText('页面图片').click();
  await tap('确定');
  await tap('确定');
  await closed;
  expect(heard.mock.calls).toEqual([[false, true, 'closed']]);
});

test('without a choice nothing is asked and nothing cleared', async () => {
  const closed = ShowDialogPage.clearCache('12MB', '3MB', answer);
  await page.getByText('页面图片').click();
  await tap('确定');
  await closed;
  expect(heard).not.toHaveBeenCalled();
});

test('a further action is known by its place', async () => {
  ShowDialogPage.moreFunction(answer);
  await tap('单证上传');
  ShowDialogPage.moreFunction(answer, { titles: ['绘制地块', '影像资料'] });
  await tap('绘制地块');
  await settled();
  const closed = ShowDialogPage.moreFunction(answer);
  await tapOutside();
  await closed;
  expect(heard.mock.calls).toEqual([
    [2, 'closed'],
    [0, 'closed'],
  ]);
});

test('selected photos go to a type that may be changed', async () => {
  const toasts = recordToasts();
  const group = (codeCode: string, codecname: string, canEdit: boolean) =>
    ImageDataModel.fromJson({ canEdit, itemResult: { codeCode, codecname } });
  const groups = [group('01', '水稻', true), group('02', '合同', false), group('03', '公示', true)];
  const closed = ShowDialogPage.showBatchDialog('水稻: 3张, ', groups, answer);
  await expect.element(page.getByText('水稻: 3张, ')).toBeVisible();
  expect(page.getByRole('radio').elements()).toHaveLength(2);
  await tap('确定');
  expect(toasts).toEqual(['请选择影像资料类型']);
  await page.getByText('公示').click();
  await tap('确定');
  await closed;
  expect(heard.mock.calls).toEqual([['03', 'closed']]);
});

test('a QR code can be saved as a picture while it stays on the screen', async () => {
  const pictures: Blob[] = [];
  ShowDialogPage.showQRCodeDialog((picture) => pictures.push(picture), 'https://example.com/face');
  await tap('下载二维码');
  await vi.waitFor(() => expect(pictures).toHaveLength(1));
  const { width, height } = await createImageBitmap(pictures[0]);
  expect([width, height]).toEqual([600, 600]);
  await expect.element(page.getByRole('img', { name: '二维码' })).toBeVisible();
  await tapOutside();
  await expect.element(dialog).not.toBeInTheDocument();
});

test('a stored number is copied as often as the user likes', async () => {
  const toasts = recordToasts();
  const write = vi.spyOn(globalThis.navigator.clipboard, 'writeText').mockResolvedValue();
  ShowDialogPage.showCopyDialog('暂存单号 T1', 'T1');
  await tap('复制');
  await tap('复制');
  expect(write.mock.calls).toEqual([['T1'], ['T1']]);
  expect(toasts).toEqual(['复制成功', '复制成功']);
  await tap('确定');
  await expect.element(dialog).not.toBeInTheDocument();
});

test('who collects a premium for others gives a reason and is asked again', async () => {
  const toasts = recordToasts();
  const reason = page.getByRole('textbox');
  const open = () => ShowDialogPage.showSelectPayment(answer);
  let closed = open();
  await expect.element(page.getByRole('radio', { name: '正常缴费' })).toBeChecked();
  await page.getByText('自缴保费代收').click();
  await tap('确定');
  expect(toasts).toEqual(['请填写申请理由']);
  await userEvent.type(reason, '统收');
  await page.getByText('正常缴费').click();
  await expect.element(reason).not.toBeInTheDocument();
  await tap('确定');
  await closed;

  await settled();
  closed = open();
  await page.getByText('自缴保费代收').click();
  await userEvent.type(reason, ' ');
  for (const choice of ['取消', '确定']) {
    await tap('确定');
    await expect.element(page.getByRole('dialog', { name: '该单为自缴保费代收' })).toHaveFocus();
    await tap(choice);
  }
  await closed;
  expect(heard.mock.calls).toEqual([
    ['1', '统收', 'closed'],
    ['2', ' ', 'closed'],
  ]);
});

test('an enlarged picture fits the screen and closes when it is tapped, also a broken one', async () => {
  const picture = await fileToBase64(await drawPicture(40, 100));
  for (const base64 of [picture, 'no picture']) {
    ShowDialogPage.imgEnlarge(base64);
    if (base64 !== picture) await expect.element(page.getByText('图片加载失败')).toBeVisible();
    else await expect.poll(() => document.querySelector('dialog img')?.clientHeight).toBe(614);
    await tap('关闭图片');
    await expect.element(dialog).not.toBeInTheDocument();
  }
});

test('the button that opened a dialog has the focus again when it has closed', async () => {
  await openScreen(() => (
    <button type="button" onClick={() => ShowDialogPage.showCommonDialog('删除？', answer)}>
      删除
    </button>
  ));
  await tap('删除');
  await expect.element(page.getByRole('dialog', { name: '删除？' })).toHaveFocus();
  await tap('确定');
  await expect.element(page.getByRole('button', { name: '删除' })).toHaveFocus();
});
