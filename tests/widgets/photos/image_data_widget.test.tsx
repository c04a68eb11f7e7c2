import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { isLoading } from '@/controller/event/loading_event';
import { navigator } from '@/controller/router/navigator';
import { ImageDataModel } from '@/model/common/image_data_model';
import { Result } from '@/model/common/query_dictionary_resp';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { documents } from '@/platform/folders';
import { settings } from '@/platform/settings';
import { fileToBase64 } from '@/utils/base64';
import { EncryptUtils } from '@/utils/encrypt_utils';
import type { DataModel } from '@/widgets/photos/added_photos';
import { ImageDataWidget } from '@/widgets/photos/image_data_widget';
import { UploadStatus } from '@/widgets/photos/upload_status';
import { WatermarkPhotos } from '@/widgets/pickers/watermark_photos';
import { drag } from '../../support/fingers';
import { answerRequests } from '../../support/gateway';
import { drawPicture, paintNoise } from '../../support/pictures';
import { drawCodes } from '../../support/qr_codes';
import { openScreen } from '../../support/screens';
import { recordToasts } from '../../support/toasts';

settings.aesKey = '0123456789abcdef';

const picture = await drawPicture(1200, 900);
const base64Image = await fileToBase64(picture);

const photo = (fields: Partial<ResponseMaterialDto>) => ResponseMaterialDto.with(fields);

const group = (codecname: string, imageList: ResponseMaterialDto[], canEdit = true) =>
  ImageDataModel.with({
    itemResult: Result.with({ codecname, codeCode: codecname }),
    canEdit,
    imageList,
  });

/** Shows the grid as a screen that scrolls. */
const show = (props: Parameters<typeof ImageDataWidget>[0]) =>
  openScreen(() => (
    <main style={{ height: '100%', overflow: 'auto' }}>
      <ImageDataWidget {...props} />
    </main>
  ));

const button = (name: string) => page.getByRole('button', { name, exact: true });
const thumbnail = (name: string) => button(name).element().querySelector('img');

/** A finger that comes down on a button and leaves it again. */
async function tap(...names: string[]): Promise<void> {
  for (const name of names) {
    await expect.element(button(name)).toBeVisible();
    const target = button(name).element();
    // A sheet moves in, and takes no taps at first.
    const middle = await vi.waitFor((): [number, number] => {
      const { x, y, width, height } = target.getBoundingClientRect();
      const [left, top] = [x + width / 2, y + height / 2];
      expect(target.contains(document.elementFromPoint(left, top))).toBe(true);
      return [left, top];
    });
    await drag([middle, middle]);
  }
}

beforeEach(() => {
  answerRequests(() => new Response(null, { status: 404 }));
});

test('shows each photo from where it lies, as small as its tile', async () => {
  await documents.write('gis/images/a.jpg', await drawPicture(900, 1200));
  const asked: string[] = [];
  answerRequests(({ url }) => {
    asked.push(url.slice(url.lastIndexOf('/')));
    return url.endsWith('F1') ? new Response(picture) : new Response(null, { status: 404 });
  });
  const photos = [
    photo({ fileId: 'F1', base64Image: 'broken', filePath: 'missing.jpg' }),
    photo({ base64Image, filePath: 'missing.jpg' }),
    photo({ filePath: 'gis/images/a.jpg' }),
    photo({ fileId: 'F404' }),
    photo({ base64Image: 'AAAA' }),
    photo({ filePath: 'missing.jpg' }),
  ];
  await show({ dataList: [group('水稻', photos)] });
  const sizes = () =>
    photos.map((_, i) => {
      const { naturalWidth, naturalHeight } = thumbnail(`水稻 ${i + 1}/6`)!;
      return [naturalWidth, naturalHeight];
    });
  const failure = [107, 70];
  const expected = [[143, 107], [143, 107], [107, 143], failure, failure, failure];
  await vi.waitFor(() => expect(sizes()).toEqual(expected));
  expect(asked.sort()).toEqual(['/F1', '/F404']);
});

test('a photo that could not be fetched comes when there is a network again', async () => {
  await show({ dataList: [group('水稻', [photo({ fileId: 'F3' })])] });
  const shown = (address: string) =>
    vi.waitFor(() => expect(thumbnail('水稻 1/1')?.src).toMatch(address));
  await shown('jiazaitupianshibai');
  answerRequests(() => new Response(picture));
  dispatchEvent(new Event('online'));
  await shown('blob:');
});

test('makes photos small once, and again only when another lies in their place', async () => {
  const path = 'gis/images/b.jpg';
  const asked = vi.fn(() => new Response(picture));
  answerRequests(asked);
  const shown = async (number: number) => {
    await vi.waitFor(() => expect(thumbnail(`水稻 ${number}/2`)?.src).toMatch('blob:'));
    return thumbnail(`水稻 ${number}/2`)!;
  };
  for (const [width, height] of [
    [400, 300],
    [400, 300],
    [300, 400],
  ] as const) {
    await documents.write(path, await drawPicture(width, height));
    await show({
      dataList: [group('水稻', [photo({ fileId: 'F2' }), photo({ filePath: path })])],
    });
    await shown(1);
    const local = await shown(2);
    await local.decode();
    expect(local.naturalWidth > local.naturalHeight).toBe(width > height);
  }
  expect(asked).toHaveBeenCalledTimes(1);
});

test('a photo that has just been uploaded is not fetched back', async () => {
  const asked = vi.fn(() => new Response(picture));
  answerRequests(asked);
  const taken = photo({ base64Image });
  const dataList = [group('水稻', [taken])];
  for (const fileId of ['', 'F9']) {
    taken.fileId = fileId;
    await show({ dataList });
    await vi.waitFor(() => expect(thumbnail('水稻 1/1')?.src).toMatch('blob:'));
  }
  expect(asked).not.toHaveBeenCalled();
});

test('a photo that leaves the phone while its tile is drawn is fetched from the file store', async () => {
  answerRequests(() => new Response(picture));
  const filePath = 'gis/images/c.jpg';
  await documents.write(filePath, picture);
  const file = await documents.read(filePath);
  const taken = photo({ filePath });
  vi.spyOn(documents, 'read').mockImplementationOnce(async () => {
    await documents.delete(filePath);
    taken.fileId = 'F10';
    return file;
  });
  await show({ dataList: [group('水稻', [taken])] });
  await vi.waitFor(() => expect(thumbnail('水稻 1/1')?.naturalWidth).toBe(143));
});

test('of many photos, only those that are looked at are fetched', async () => {
  const asked = vi.fn(() => new Response(picture));
  answerRequests(asked);
  const photos = Array.from({ length: 300 }, (_, i) => photo({ fileId: `F300-${i}` }));
  await show({ dataList: [group('水稻', photos)] });
  await vi.waitFor(() => expect(thumbnail('水稻 1/300')?.src).toMatch('blob:'));
  expect(page.getByRole('button').elements().length).toBeLessThan(100);
  page.getByRole('listitem').last().element().scrollIntoView();
  await vi.waitFor(() => expect(thumbnail('水稻 300/300')?.src).toMatch('blob:'));
  expect(asked.mock.calls.length).toBeLessThan(100);
});

test('a tap opens the gallery on that photo, among those of all groups', async () => {
  const photos = (count: number) => Array.from({ length: count }, () => photo({ base64Image }));
  const dataList = [group('水稻', photos(2)), group('合同', []), group('身份证', photos(3), false)];
  await show({ dataList });
  await tap('身份证 1/3');
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('身份证 1/3');
  await expect.element(page.getByRole('img', { name: '水稻 2/2' })).toBeInTheDocument();
});

/** Answers the browser's file chooser. */
function choose(files: File[]): void {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (
    this: HTMLInputElement,
  ) {
    const chosen = new DataTransfer();
    for (const file of files) chosen.items.add(file);
    this.files = chosen.files;
    this.dispatchEvent(new Event('change'));
  });
}

test('photos from the album keep a position only when their QR code proves it', async () => {
  const [lat, lng] = ['33.024817', '119.036254'];
  const sc = EncryptUtils.aesEncrypt(lat);
  const tag = { tag: '320832100004567' };
  const cases: [about: string, position: string, ...codes: object[]][] = [
    ['of the watermark camera', `${lat},${lng}`, { lat, lng, sc }],
    ['of an older one', `${lat},${lng}`, { latitude: lat, longitude: lng, secrect: sc }],
    ['with another code above', `${lat},${lng}`, tag, { lat, lng, sc }],
    ['with another code below', ',', { lat, lng, sc }, tag],
    ['moved to another latitude', ',', { lat: '33.9', lng, sc }],
    ['whose latitude is its own proof', ',', { lat, lng, sc: lat }],
    ['without a latitude', ',', { lng }],
    ['without a code', ','],
  ];
  const photos = cases.map(
    async ([about, , ...codes]) =>
      new File([await drawCodes(...codes.map((code) => JSON.stringify(code)))], about),
  );
  choose([
    ...(await Promise.all(photos)),
    new File([new Uint8Array([0xff, 0xd8, 0xff])], 'damaged'),
  ]);

  const saveCallback = vi.fn<(photos: DataModel[]) => void>();
  const rice = group('水稻', []);
  await show({ dataList: [rice], saveCallback });
  await tap('添加 水稻', '手机相册');
  await vi.waitFor(() => expect(saveCallback).toHaveBeenCalledOnce());
  const [added] = saveCallback.mock.lastCall!;
  expect(added.map((one) => [one.file.name, `${one.latitude},${one.longitude}`])).toEqual([
    ...cases.map(([about, position]) => [about, position]),
    ['damaged', ','],
  ]);
  expect(added[0]).toMatchObject({ imageDataModel: rice, directionangle: '' });
  expect(isLoading()).toBe(false);
});

test('a photo of the watermark camera keeps its facts, and some types are made smaller', async () => {
  const path = 'cameraimages/camera/lihua1.jpg';
  await documents.write(path, await drawPicture(1600, 1600, paintNoise));
  const { size } = (await documents.read(path))!;
  WatermarkPhotos.take = async () => ({
    path,
    lat: '33.01',
    lng: '118.52',
    directionangle: '88.0',
  });
  const saveCallback = vi.fn<(photos: DataModel[]) => void>();
  const groups = [group('水稻', []), group('41', [])];
  await show({ dataList: groups, saveCallback });
  for (const imageDataModel of groups) {
    saveCallback.mockClear();
    await tap(`添加 ${imageDataModel.itemResult!.codecname}`, '拍照');
    await vi.waitFor(() => expect(saveCallback).toHaveBeenCalled());
    const [[photo]] = saveCallback.mock.lastCall!;
    expect(photo).toMatchObject({
      imageDataModel,
      latitude: '33.01',
      longitude: '118.52',
      directionangle: '88.0',
    });
    expect(photo.file.size < size).toBe(imageDataModel === groups[1]);
  }
});

test('deletes what the user confirms, but no photo of the map and none of a closed group', async () => {
  const deleteCallback = vi.fn();
  const photos = [photo({ fileName: 'GIS_1.jpg' }), photo({ fileName: 'a.jpg' })];
  await show({
    dataList: [group('水稻', photos), group('身份证', [photo({})], false)],
    deleteCallback,
  });
  const names = page
    .getByRole('button', { name: /删除|添加/ })
    .elements()
    .map(({ ariaLabel }) => ariaLabel);
  expect(names).toEqual(['删除 水稻 2/2', '添加 水稻']);
  await tap('删除 水稻 2/2', '取消', '删除 水稻 2/2');
  await expect.element(page.getByText('是否删除图片？')).toBeVisible();
  expect(deleteCallback).not.toHaveBeenCalled();
  await tap('确定');
  await vi.waitFor(() => expect(deleteCallback).toHaveBeenCalledExactlyOnceWith(photos[1]));
});

test('while photos are uploaded, none is added or deleted', async () => {
  const toasts = recordToasts();
  await show({ dataList: [group('水稻', [photo({})])], uploadStatus: UploadStatus.running });
  await tap('添加 水稻', '删除 水稻 1/1');
  await vi.waitFor(() => expect(toasts).toEqual(Array(2).fill('正在上传图片中，请稍后操作！')));
  expect(navigator.top?.topOverlay).toBeUndefined();
});

test('only photos that are not in the file store are marked, and only when asked for', async () => {
  const dataList = [group('水稻', [photo({ fileId: 'F1' }), photo({})])];
  const marked = () =>
    page
      .getByRole('listitem')
      .elements()
      .map(({ textContent }) => textContent);
  await show({ dataList, showUploadMark: true });
  expect(marked()).toEqual(['', '待上传', '']);
  await show({ dataList });
  expect(marked()).toEqual(['', '', '']);
});

test('selects photos by type, in the list of their screen', async () => {
  const ofMap = photo({ fileName: 'GIS_1.jpg' });
  const [one, two, three] = [photo({}), photo({}), photo({})];
  const selectList: ImageDataModel[] = [];
  await show({
    dataList: [
      group('水稻', [one, ofMap, two]),
      group('合同', []),
      group('身份证', [photo({})], false),
      group('地图', [ofMap]),
      group('受灾', [three]),
    ],
    isBatch: true,
    selectList,
  });
  const names = page
    .getByRole('heading')
    .elements()
    .map(({ textContent }) => textContent);
  expect(names).toEqual(['水稻', '地图', '受灾']);
  expect(page.getByRole('listitem').elements()).toHaveLength(3);

  const selected = () =>
    selectList.map(({ itemResult, imageList }) => [itemResult!.codeCode, imageList]);
  await tap('水稻 3/3', '水稻 1/3', '受灾 1/1');
  expect(selected()).toEqual([
    ['水稻', [two, one]],
    ['受灾', [three]],
  ]);
  await expect.element(button('水稻 3/3')).toHaveAttribute('aria-pressed', 'true');
  await tap('水稻 3/3', '受灾 1/1');
  expect(selected()).toEqual([['水稻', [one]]]);
  await expect.element(button('水稻 3/3')).toHaveAttribute('aria-pressed', 'false');
});

test('a photo taken off the selection of a whole group stays in the group', async () => {
  const photos = [photo({}), photo({})];
  const rice = group('水稻', photos);
  const selectList = [ImageDataModel.with({ ...rice })];
  await show({ dataList: [rice], isBatch: true, selectList });
  await tap('水稻 1/2');
  await expect.element(button('水稻 1/2')).toHaveAttribute('aria-pressed', 'false');
  expect(selectList[0].imageList).toEqual([photos[1]]);
  expect(rice.imageList).toHaveLength(2);
});
