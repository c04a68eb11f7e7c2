import { expect, test, vi } from 'vitest';
import { ChipDto } from '@/model/common/chip_dto';
import {
  DataDictionaryType,
  getChipDtoWithSourceList,
} from '@/services/common/data_dictionary_type';
import { answerRequests, useSignedInGateway } from '../../support/gateway';
import { recordToasts } from '../../support/toasts';

const brief = (list: ChipDto[]) => list.map(({ chipCode, chipName }) => `${chipCode} ${chipName}`);

test('every dictionary offers something, the fixed ones without a request', async () => {
  const { requests } = await useSignedInGateway();
  const dictionaries = Object.entries(DataDictionaryType);
  const lists = await Promise.all(dictionaries.map(([, type]) => type.pickSoruceList()));
  const empty = dictionaries.filter((_, index) => brief(lists[index]!).length < 2);
  expect(empty.map(([name]) => name)).toEqual([]);
  expect(dictionaries).toHaveLength(57);
  expect(requests).toHaveLength(50);
});

test('a list is narrowed by its risk or its parent', async () => {
  await useSignedInGateway();
  const units = await DataDictionaryType.unitcode.pickSoruceList({ riskCode: '3201' });
  expect(brief(units)).toContain('2 头');
  expect(brief(units)).not.toContain('1 亩');
  const cities = await DataDictionaryType.administration2.pickSoruceList({ upperCode: '320000' });
  expect(brief(cities)).toContain('320800 淮安市');
  expect(cities).toHaveLength(13);
  const anywhere = await DataDictionaryType.administration2.getChipDtoWithDictionary({
    chipCode: '320800',
  });
  expect(anywhere.chipName).toBe('淮安市');
});

test.for(['unitcode', 'identityType', 'currency'] as const)(
  'a refused list of the kind of %s is told, empty, and not kept',
  async (name) => {
    const toasts = recordToasts();
    const list = () => DataDictionaryType[name].pickSoruceList();
    answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '系统繁忙', result: [] }));
    for (const _ of [1, 2]) expect(await list()).toEqual([]);
    await vi.waitFor(() => expect(toasts).toEqual(['系统繁忙', '系统繁忙']));
  },
);

const awards = [
  ['00', '否'],
  ['01', '是'],
  ['02', '不确定'],
].map(([code, name]) => ChipDto.of(code!, name!));

test.each([
  { chipCode: ' 01 ', chipName: '否', found: '01 是' },
  { chipCode: '7', chipName: ' 是\n', found: '01 是' },
  { chipCode: null, chipName: '不确定', found: '02 不确定' },
  { chipCode: '7', chipName: undefined, found: ' ' },
  { chipCode: '', chipName: '', found: ' ' },
])(
  'the code "$chipCode" and the name "$chipName" find "$found"',
  ({ chipCode, chipName, found }) => {
    const item = getChipDtoWithSourceList(chipCode, awards, { chipName });
    expect(brief([item])).toEqual([found]);
    expect(getChipDtoWithSourceList(chipCode, null, { chipName }).toJson()).toEqual({
      chipCode: '',
      chipName: '',
      chipNewCode: null,
      level: 1,
      flag: null,
      serialnum: null,
    });
  },
);
