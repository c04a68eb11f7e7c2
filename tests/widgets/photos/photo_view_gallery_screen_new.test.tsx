import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { isLoading } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { FadeRoute } from '@/controller/router/screen_route';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { documents } from '@/platform/folders';
import { fileToBase64 } from '@/utils/base64';
import type { ImgModel, Photo } from '@/widgets/photos/img_model';
import { PhotoViewGalleryScreenNew } from '@/widgets/photos/photo_view_gallery_screen_new';
import { doubleTap, drag } from '../../support/fingers';
import { answerRequests } from '../../support/gateway';
import { drawPicture } from '../../support/pictures';
import { openMainPage } from '../../support/screens';
import { recordToasts } from '../../support/toasts';

const picture = await drawPicture(60, 40);
const base64 = await fileToBase64(picture);

const record = (fields: Partial<ResponseMaterialDto>) =>
  ResponseMaterialDto.with({ fileId: '', base64Image: '', ...fields });
const group = (title: string, imgList: Photo[], index = 0): ImgModel => ({
  tag: title,
  title,
  imgList,
  index,
});

const caption = page.getByRole('heading');
const shown = (name: string) => page.getByRole('img', { name }).element() as HTMLImageElement;

beforeEach(openMainPage);

function push(groups: ImgModel[], title = groups[0].title) {
  const current = group(title, []);
  RouterUtil.push(
    new FadeRoute(() => <PhotoViewGalleryScreenNew groups={groups} current={current} />),
  );
}

function open(groups: ImgModel[], title = groups[0].title) {
  push(groups, title);
  return vi.waitFor(() => expect(shown(`${title} 1`).naturalWidth).toBe(60));
}

/** The names under which pictures arrive in the album. */
function watchAlbum(): string[] {
  const names: string[] = [];
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
    this: HTMLAnchorElement,
  ) {
    names.push(this.download);
  });
  return names;
}

test('opens on the tapped photo, and a finger turns to its neighbours across groups', async () => {
  const photos = (count: number) => Array.from({ length: count }, () => base64);
  await open(
    [group('水稻', photos(3)), group('身份证', photos(2)), group('合同', photos(4))],
    '身份证',
  );
  await expect.element(caption).toHaveTextContent('身份证 1/2');
  expect(
    page
      .getByRole('img')
      .elements()
      .map((image) => (image as HTMLImageElement).alt),
  ).toEqual(['水稻 3/3', '身份证 1/2', '身份证 2/2']);

  await drag([
    [60, 300],
    [330, 300],
  ]);
  await expect.element(caption).toHaveTextContent('水稻 3/3');
  await drag([
    [330, 300],
    [30, 300],
  ]);
  await expect.element(caption).toHaveTextContent('身份证 1/2');
});

test('two fingers enlarge a photo, one finger moves it, and a double tap ends that', async () => {
  await open([group('水稻', [base64, base64])]);
  const image = shown('水稻 1/2');
  const box = () => image.getBoundingClientRect();
  await vi.waitFor(() => expect(box().width).toBe(375));
  await drag(
    [
      [150, 333],
      [100, 333],
    ],
    [
      [225, 333],
      [275, 333],
    ],
  );
  await vi.waitFor(() => expect(box().width).toBeCloseTo(875, -1));

  // What was between the fingers still is.
  const middle = box().left + box().width / 2;
  expect(middle).toBeCloseTo(187, -1);
  await drag([
    [200, 333],
    [100, 333],
  ]);
  await vi.waitFor(() => expect(box().left + box().width / 2).toBeLessThan(middle - 60));
  await expect.element(caption).toHaveTextContent('水稻 1/2');

  await doubleTap(200, 333);
  await vi.waitFor(() => expect(box().width).toBe(375));
});

test('shows and saves a photo wherever it lies', async () => {
  await documents.write('gis/images/a.jpg', picture);
  const toasts = recordToasts();
  const saved = watchAlbum();
  await open([
    group('本地', [
      base64,
      record({ base64Image: base64, filePath: 'none.jpg', fileName: '记录.jpg' }),
      record({ filePath: 'gis/images/a.jpg', fileName: '文件.jpg' }),
    ]),
  ]);
  for (const number of [1, 2, 3]) {
    await expect.element(caption).toHaveTextContent(`本地 ${number}/3`);
    await vi.waitFor(() => expect(shown(`本地 ${number}`).naturalWidth).toBe(60));
    await page.getByRole('button', { name: '保存图片' }).click();
    await vi.waitFor(() => expect(saved).toHaveLength(number));
    await drag([
      [330, 300],
      [30, 300],
    ]);
  }
  expect(saved).toEqual(['照片', '记录.jpg', '文件.jpg']);
  await vi.waitFor(() => expect(toasts).toEqual(Array(3).fill('成功保存到相册中')));
});

test('a photo in the file store is saved from there, and nothing else passes for it', async () => {
  const toasts = recordToasts();
  const saved = watchAlbum();
  const requests: Request[] = [];
  const answers = [
    () => new Response(picture),
    () => new Response(null, { status: 404 }),
    () => Response.json({ rtnCode: '9999', rtnMsg: '文件不存在' }),
    () => Promise.reject(new TypeError('Failed to fetch')),
  ];
  answerRequests((request) => {
    requests.push(request);
    return answers[requests.length - 1]();
  });
  push([group('水稻', [record({ fileId: 'F1', base64Image: base64 })])]);
  for (const count of [1, 2, 3, 4]) {
    await page.getByRole('button', { name: '保存图片' }).click();
    await vi.waitFor(() => expect(toasts).toHaveLength(count));
  }
  expect(requests[0].url).toMatch(/\/temp\/api\/v1\/insurance\/public\/file\/view\/F1$/);
  expect(requests[0].headers.has('Authorization')).toBe(false);
  expect(saved).toEqual(['照片']);
  expect(toasts).toEqual(['成功保存到相册中', '保存失败', '保存失败', '保存失败']);
  expect(isLoading()).toBe(false);
});

test('an iPhone needs a new tap for a photo that was long on its way', async () => {
  const toasts = recordToasts();
  const share = vi.fn(async () => {});
  Object.assign(navigator, { standalone: true, share });
  const activation = vi.spyOn(navigator.userActivation, 'isActive', 'get').mockReturnValue(false);
  try {
    answerRequests(() => new Response(picture));
    push([group('水稻', [record({ fileId: 'F1' })])]);
    await page.getByRole('button', { name: '保存图片' }).click();
    const yes = page.getByRole('button', { name: '确定' });
    await expect.element(yes).toBeVisible();
    expect(share).not.toHaveBeenCalled();
    await yes.click();
    await vi.waitFor(() => expect(toasts).toEqual(['成功保存到相册中']));
    expect(share).toHaveBeenCalledOnce();
  } finally {
    activation.mockRestore();
    for (const name of ['standalone', 'share']) Reflect.deleteProperty(navigator, name);
  }
});
