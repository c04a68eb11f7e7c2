import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { isLoading } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { PdfView } from '@/widgets/base/pdf_view';
import { writePdf } from '../../../gateway/pdf';
import { openScreen } from '../../support/screens';
import { recordToasts } from '../../support/toasts';

const address = (...texts: string[]) => URL.createObjectURL(writePdf(texts));
const pages = page.getByRole('img');
const drawing = (number: number) => pages.elements()[number - 1].querySelector('canvas');

beforeEach(() => openScreen(() => <h1>保单</h1>));

test('keeps the page when the screen cannot be opened', async () => {
  const toasts = recordToasts();
  vi.spyOn(RouterUtil, 'push').mockImplementationOnce(() => {
    throw new Error('Failed to fetch dynamically imported module');
  });
  await PdfView(address('保单'));
  expect(toasts).toEqual(['暂不支持预览该电子保单']);
  expect(isLoading()).toBe(false);
  await expect.element(page.getByRole('heading', { name: '保单' })).toBeVisible();
});

test('draws Chinese text whose font is not in the file, for the pages near the screen', async () => {
  await PdfView(address('农业保险电子保单', '条款', '清单', '特约', '附页'));
  expect(isLoading()).toBe(true);
  await expect.element(page.getByRole('img', { name: '第1页，共5页 农业保险' })).toBeVisible();
  expect(isLoading()).toBe(false);
  await vi.waitFor(() => expect(inkOf(drawing(1)!)).toBeGreaterThan(300));
  expect(drawing(1)!.width).toBe(Math.floor(innerWidth * devicePixelRatio));
  expect(drawing(5)).toBeNull();

  pages.elements()[4].scrollIntoView();
  await vi.waitFor(() => expect(drawing(5)).not.toBeNull());
  expect(drawing(1)).toBeNull();
});

test('a document that cannot be read says so and can be left', async () => {
  await PdfView(URL.createObjectURL(new Blob(['<html>'])));
  await expect.element(page.getByText('文档加载失败')).toBeVisible();
  expect(isLoading()).toBe(false);
  await page.getByRole('button', { name: '返回' }).click();
  await expect.element(page.getByRole('heading', { name: '保单' })).toBeVisible();
});

/** The dark pixels of the first line of text. */
function inkOf(canvas: HTMLCanvasElement): number {
  const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height / 6);
  let ink = 0;
  for (let i = 0; i < data.length; i += 4) if (data[i + 3] > 0 && data[i] < 100) ink++;
  return ink;
}
