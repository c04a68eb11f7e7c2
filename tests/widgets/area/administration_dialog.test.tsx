import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { AdministrationModel } from '@/model/common/administration_model';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import type { AdministrationSettings } from '@/widgets/area/administration_dialog_state';
import { doubleTap } from '../../support/fingers';
import { answerRequests, useSignedInGateway } from '../../support/gateway';
import { recordToasts } from '../../support/toasts';
import { expectSheet, startAnew, tap } from './sheet';

const retry = page.getByRole('button', { name: '加载失败，点击重试' });

beforeEach(startAnew);

/** Codes and names from the province down, each as "320000 江苏省". */
function area(...levels: string[]): AdministrationModel {
  const json = levels.flatMap((level, index) => {
    const [code, name] = level.split(' ');
    return [
      [`administration${index + 1}`, code],
      [`administrationname${index + 1}`, name],
    ];
  });
  return AdministrationModel.formJson(Object.fromEntries(json));
}

function open(start: AdministrationModel, settings?: AdministrationSettings) {
  const callback = vi.fn<(area: AdministrationModel) => void>();
  AdministrationDialog.show(callback, start, settings);
  return callback;
}

const village = area(
  '320000000000 江苏省',
  '320800000000 淮安市',
  '320832000000 泽安县',
  '320832101000 稻香镇',
  '320832101201 新圩村',
);

test('each tap leads on, down to the village, and later without a network', async () => {
  const { requests } = await useSignedInGateway();
  const choose = async () => {
    const callback = open(new AdministrationModel());
    await expectSheet('[请选择] 请选择 请选择 请选择 请选择', '江苏省 内蒙古自治区 北京市');
    await tap('江苏省');
    await expectSheet('江苏省 [请选择] 请选择 请选择 请选择', '南京市 无锡市');
    await tap('淮安市', '泽安县', '稻香镇');
    await expectSheet('江苏省 淮安市 泽安县 稻香镇 [请选择]', '稻香社区 新圩村');
    await tap('新圩村');
    await expectSheet('江苏省 淮安市 泽安县 稻香镇 [新圩村]', '');
    callback.mockImplementation(() => expect(navigator.top?.topOverlay).toBeUndefined());
    await tap('确定');
    expect(callback.mock.calls).toEqual([[village]]);
    await expect.poll(() => document.querySelector('dialog')).toBeNull();
  };
  await choose();
  expect(requests).toHaveLength(3);
  answerRequests(() => Response.error());
  await choose();
});

test.each<[string, AdministrationModel, AdministrationSettings, string, string]>([
  ['a village', village, {}, '江苏省 淮安市 泽安县 稻香镇 [新圩村]', ''],
  [
    'a city',
    area('320000 江苏省', '320800 淮安市'),
    {},
    '江苏省 淮安市 [请选择] 请选择 请选择',
    '淮安区 淮阴区',
  ],
  [
    'a city that has lost its code',
    area('320000 江苏省', ' 淮安市'),
    {},
    '江苏省 [请选择] 请选择 请选择 请选择',
    '南京市 无锡市',
  ],
  [
    'a province of the dictionary',
    area('150000 内蒙古自治区'),
    { isZBX: false, maxLevel: 3 },
    '内蒙古自治区 [请选择] 请选择',
    '呼和浩特市 包头市',
  ],
  [
    'codes without names',
    area('320000', '320800', '320832', '320832101000', '320832101201'),
    {},
    '江苏省 淮安市 泽安县 稻香镇 [新圩村]',
    '',
  ],
  [
    'a county that is no more, and a village that no list has',
    area('320000 江苏省', '320800 淮安市', '320899', '320832101000 稻香镇', '320832101999'),
    { isZBX: false },
    '江苏省 淮安市 [请选择] 稻香镇 请选择',
    '淮安区 淮阴区',
  ],
])('opens at %s', async (_, start, settings, levels, areas) => {
  await useSignedInGateway();
  open(start, settings);
  await expectSheet(levels, areas);
});

test('the second tap of a double one chooses nothing that nobody has read', async () => {
  await useSignedInGateway();
  open(new AdministrationModel());
  await expectSheet('[请选择] 请选择 请选择 请选择 请选择', '江苏省 内蒙古自治区 北京市');
  const province = page.getByRole('button', { name: '江苏省', exact: true }).element();
  const { x, y } = province.getBoundingClientRect();
  await doubleTap(x + 10, y + 10);
  await expectSheet('江苏省 [请选择] 请选择 请选择 请选择', '南京市 无锡市');
});

test('going back shows what is chosen, and another choice clears what lies below', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const callback = open(village, { minLevel: 4 });
  await expect.element(page.getByRole('dialog', { name: '行政区划' })).toBeVisible();
  await tap('市 淮安市');
  await expectSheet('江苏省 [淮安市] 泽安县 稻香镇 新圩村', '南京市 无锡市');
  const list = page.getByRole('list', { name: '市' });
  await expect.element(list).toHaveFocus();
  expect(list.element().scrollTop).toBeGreaterThan(0);
  await expect.element(page.getByRole('button', { name: '淮安市', exact: true })).toBeInViewport();

  await tap('扬州市');
  await expectSheet('江苏省 扬州市 [请选择] 请选择 请选择', '广陵区 邗江区');
  expect(page.getByRole('list', { name: '区/县' }).element().scrollTop).toBe(0);
  await tap('省 江苏省', '区/县 请选择');
  await expectSheet('江苏省 扬州市 [请选择] 请选择 请选择', '广陵区 邗江区');
  await tap('宝应县', '确定');
  await tap('村 请选择');
  await expectSheet('江苏省 扬州市 宝应县 [请选择] 请选择', '清河镇 石桥镇');
  expect(toasts).toEqual(['请选择至第4级']);
  expect(callback).not.toHaveBeenCalled();
});

test.each<[AdministrationSettings, string[]]>([
  [{}, ['320000000000', '320800000000', '320832000000', '320832101000', '320832101201']],
  [{ maxLevel: 3, isZBX: false }, ['320000', '320800', '320832', '', '']],
])('short codes are told as the caller needs them: %o', async (settings, codes) => {
  const start = area(
    '320000 江苏省',
    '320800 淮安市',
    '320832 泽安县',
    '320832101000 稻香镇',
    '320832101201 新圩村',
  );
  const callback = open(start, settings);
  await tap('确定');
  const [[told]] = callback.mock.calls;
  expect([1, 2, 3, 4, 5].map((level) => told[`administration${level as 1}`])).toEqual(codes);
  expect(told.administrationname4).toBe(codes[3] && '稻香镇');
});

test('an answer that comes too late changes nothing, a failed load can be repeated', async () => {
  await useSignedInGateway();
  open(area('320000 江苏省', '320800 淮安市'));
  await expectSheet('江苏省 淮安市 [请选择] 请选择 请选择', '淮安区');

  let answer = (_: Response) => {};
  answerRequests(() => new Promise((resolve) => (answer = resolve)));
  await tap('泽安县');
  await expect.element(page.getByRole('status')).toHaveTextContent('加载中…');
  await tap('省 江苏省');
  answer(Response.json([{ codeCode: '320832101000', codecname: '稻香镇' }]));
  await new Promise((resolve) => setTimeout(resolve, 100));
  await expectSheet('[江苏省] 淮安市 泽安县 请选择 请选择', '[江苏省] 内蒙古自治区');

  answerRequests(() => Response.error());
  await tap('区/县 泽安县', '盱眙县');
  await expect.element(retry).toBeVisible();
  await useSignedInGateway();
  await retry.click();
  await expectSheet('江苏省 淮安市 盱眙县 [请选择] 请选择', '太平镇');
});

test('codes whose names could not be loaded are not forgotten', async () => {
  answerRequests(() => Response.error());
  open(area('320000', '320800', '320832'));
  await expect.element(retry).toBeVisible();
  await useSignedInGateway();
  await retry.click();
  await expectSheet('江苏省 淮安市 泽安县 [请选择] 请选择', '泽城街道');
});
