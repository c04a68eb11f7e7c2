import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CommonTools } from '@/controller/event/common_tools';
import { ChipDto } from '@/model/common/chip_dto';
import { Result } from '@/model/common/query_dictionary_resp';
import { documents } from '@/platform/folders';
import { CupertinoPick, OVKCupertinoPick, PickerType } from '@/widgets/pickers/cupertino_pick';
import { WatermarkPhotos } from '@/widgets/pickers/watermark_photos';
import { turn, underBand } from '../../packages/datetime_wheel_picker/turn';
import { useSignedInGateway } from '../../support/gateway';
import { recordToasts } from '../../support/toasts';
import { button, confirmed, heard, openForm, tap } from './picker';

const units = [
  ['1', '亩'],
  ['2', '头'],
  ['3', '只'],
  ['2', '匹'],
  ['', '全部'],
  [null, '其他'],
] as const;
const chips = units.map(([chipCode, chipName]) => ChipDto.with({ chipCode, chipName }));
const results = units.map(([codeCode, codecname]) => Result.with({ codeCode, codecname }));
const wheel = page.getByRole('listbox');

beforeEach(openForm);

test.for<[initCode: string | null | undefined, place: number]>([
  [undefined, 0],
  [null, 0],
  ['9', 0],
  ['3', 2],
  // The last one of those with the code.
  ['2', 3],
  ['', 4],
])('a wheel that is given the code %o starts at item %i', async ([initCode, place]) => {
  OVKCupertinoPick.dropSingleSelect(heard, chips, { initCode });
  expect(await confirmed()).toBe(chips[place]);
  CupertinoPick.dropSingleSelect(heard, { sourceList: results, initCode });
  expect(await confirmed()).toBe(results[place]);
});

test('what stands under the band is chosen', async () => {
  OVKCupertinoPick.dropSingleSelect(heard, chips);
  await turn(wheel, -80);
  await expect.poll(() => underBand(wheel).textContent).toBe('只');
  expect(await confirmed()).toBe(chips[2]);
});

test('nothing is reported without a choice', async () => {
  OVKCupertinoPick.dropSingleSelect(heard, chips);
  await tap('取消');
  const toasts = recordToasts();
  await OVKCupertinoPick.dropSingleSelect(heard, []);
  await CupertinoPick.dropSingleSelect(heard, { sourceList: [] });
  await CupertinoPick.selectInsitutionsWidget(heard, []);
  expect(toasts).toEqual(Array(3).fill('未查询到可选项'));
  expect(heard).not.toHaveBeenCalled();
});

test('the dictionary is asked for only when no list is given', async () => {
  const { requests } = await useSignedInGateway();
  CupertinoPick.dropSingleSelect(heard, { codeType: 'UnitCode', sourceList: results });
  expect(await confirmed()).toBe(results[0]);
  expect(requests).toEqual([]);
  CupertinoPick.dropSingleSelect(heard, {
    codeType: 'UnitCode',
    riskCode: '3201',
    sourceList: [],
    initCode: '3',
  });
  expect(await confirmed()).toMatchObject({ codeCode: '3', codecname: '只' });
});

test('an institution is reported with its place in the list', async () => {
  CupertinoPick.selectInsitutionsWidget(heard, ['泽安支公司', '盱眙支公司']);
  await turn(wheel, -40);
  await expect.poll(() => underBand(wheel).textContent).toBe('盱眙支公司');
  expect(await confirmed()).toEqual(['盱眙支公司', 1]);
  CupertinoPick.selectInsitutionsWidget(heard, ['泽安支公司', '盱眙支公司'], 1);
  expect(await confirmed()).toEqual(['盱眙支公司', 1]);
});

/** Answers the browser's file chooser with one photo, and records what it was asked for. */
function answerChooser(): string[] {
  const asked: string[] = [];
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (
    this: HTMLInputElement,
  ) {
    asked.push(this.capture ? 'camera' : this.multiple ? 'several' : 'one');
    const chosen = new DataTransfer();
    chosen.items.add(new File(['GIF89a'], 'a.jpg'));
    this.files = chosen.files;
    this.dispatchEvent(new Event('change'));
  });
  return asked;
}

test('photos come from the phone’s camera or its album', async () => {
  const asked = answerChooser();
  CupertinoPick.pickImage(heard);
  await expect.element(button('拍照')).toBeVisible();
  await expect.element(button('水印相册')).not.toBeInTheDocument();
  await tap('拍照');
  CupertinoPick.pickImage(heard);
  await tap('手机相册');
  CupertinoPick.pickImage(heard, { multipleFlag: true });
  await tap('手机相册');
  await vi.waitFor(() => expect(heard).toHaveBeenCalledTimes(3));
  expect(heard).toHaveBeenCalledWith([expect.objectContaining({ name: 'a.jpg' })]);
  expect(asked).toEqual(['camera', 'one', 'several']);

  CupertinoPick.pickImage(heard);
  await tap('取消');
  expect(heard).toHaveBeenCalledTimes(3);
});

test('photos with a watermark come from the watermark camera and its album', async () => {
  const pickType = PickerType.watermark;
  const path = 'cameraimages/camera/lihua1.jpg';
  const photo = expect.objectContaining({ name: 'lihua1.jpg', size: 5 });
  await documents.write(path, 'photo');
  CommonTools.offlineAddress = '江苏省淮安市泽安县';
  const position = { lat: '33.01', lng: '118.52', directionangle: '88.0' };
  WatermarkPhotos.take = vi.fn(async () => ({ path, ...position }));
  WatermarkPhotos.choose = async () => [path, 'cameraimages/camera/deleted.jpg'];

  CupertinoPick.pickImage(heard, { pickType });
  await tap('拍照');
  await vi.waitFor(() => expect(heard).toHaveBeenLastCalledWith([photo]));
  expect(WatermarkPhotos.take).toHaveBeenCalledWith('江苏省淮安市泽安县');

  const latlngCallback = vi.fn();
  CupertinoPick.pickImage(heard, { pickType, latlngCallback });
  await tap('拍照');
  await vi.waitFor(() => expect(latlngCallback).toHaveBeenCalled());
  expect(latlngCallback).toHaveBeenCalledWith(photo, '33.01', '118.52', '88.0');

  CupertinoPick.pickImage(heard, { pickType, latlngCallback });
  await tap('水印相册');
  await vi.waitFor(() => expect(heard).toHaveBeenCalledTimes(2));
  expect(heard).toHaveBeenLastCalledWith([photo]);
});

test('a watermark camera left without a photo delivers nothing', async () => {
  WatermarkPhotos.take = async () => undefined;
  await CupertinoPick.pushToWatermarkCamera(heard);
  expect(heard).not.toHaveBeenCalled();
});
