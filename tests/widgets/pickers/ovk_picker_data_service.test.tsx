import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { useSignedInGateway } from '../../support/gateway';
import { confirmed, heard, openForm, tap } from './picker';

const { identityType, sex } = DataDictionaryType;

beforeEach(openForm);

test('the dictionary opens at the present code, and the keyboard goes', async () => {
  const field = page.getByRole('textbox', { name: '备注' });
  await field.click();
  OVKPickerDataService.pickSingleData(heard, sex, { initCode: '2' });
  await expect.element(field).not.toHaveFocus();
  expect(await confirmed()).toMatchObject({ chipCode: '2', chipName: '女' });
});

test('people and units are offered their own kinds of identity papers', async () => {
  await useSignedInGateway();
  const offered = async (type: DataDictionaryType, customerType?: string) => {
    OVKPickerDataService.pickSingleData(heard, type, { customerType });
    const options = page.getByRole('option');
    await expect.element(options.first()).toBeVisible();
    const names = options.elements().map(({ textContent }) => textContent);
    await tap('取消');
    return names;
  };
  const units = ['组织机构代码证', '统一社会信用代码证书'];
  const all = await offered(identityType);
  expect(all).toEqual(expect.arrayContaining(['居民身份证', ...units]));
  expect(await offered(identityType, '1')).toEqual(all.filter((name) => !units.includes(name)));
  expect(await offered(identityType, '2')).toEqual(units);
  expect(await offered(identityType, '3')).toEqual(all);
  expect(await offered(sex, '2')).toEqual(['男', '女', '未说明']);
});
