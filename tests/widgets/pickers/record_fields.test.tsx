import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ChipDto } from '@/model/common/chip_dto';
import { useNotifier } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { ChangeNotifier } from '@/utils/change_notifier';
import { DateUtil } from '@/utils/date_util';
import { CommonLabel } from '@/widgets/controls/common_label';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { openScreen } from '../../support/screens';
import { recordToasts } from '../../support/toasts';

const newPerson = () => ({
  name: '李华' as string | null,
  households: 0.5 as number | null,
  area: '6.5' as string | null,
  identifyType: '01' as string | null,
  identifyTypeName: '居民身份证' as string | null,
  bank: null as ChipDto | null,
  from: '' as string | null,
  to: '' as string | null,
});

let person = newPerson();
const screen = new ChangeNotifier();
const fields = new RecordFields(
  () => person,
  () => screen.notifyListeners(),
);

function Form() {
  useNotifier(screen);
  const [from, to] = fields.daysInOrder('from', 'to', '开始时间不能大于结束时间！');
  return (
    <>
      <CommonLabel title="名称" {...fields.text('name')} />
      <CommonLabel title="户次" {...fields.number('households')} />
      <CommonLabel title="面积" {...fields.typedNumber('area')} />
      <CommonLabel
        title="证件"
        {...fields.choice('identifyType', 'identifyTypeName', DataDictionaryType.identityType)}
      />
      <CommonLabel title="银行" {...fields.chip('bank', DataDictionaryType.accBankCode)} />
      <CommonLabel title="开始时间" {...from} />
      <CommonLabel title="结束时间" {...to} />
    </>
  );
}

beforeEach(async () => {
  person = newPerson();
  await openScreen(Form);
});

test('a number is stored with each key and takes its final form when the field is left', async () => {
  const field = page.getByRole('textbox', { name: '户次' });
  await userEvent.clear(field);
  expect(person.households).toBeNull();
  for (const [key, stored] of [
    ['0', 0],
    ['.', 0],
    ['0', 0],
    ['5', 0.05],
    ['0', 0.05],
  ] as const) {
    await userEvent.keyboard(key);
    // Whatever else redraws the screen meanwhile leaves the field alone.
    screen.notifyListeners();
    expect(person.households).toBe(stored);
  }
  await expect.element(field).toHaveValue('0.050');
  await page.getByRole('textbox', { name: '名称' }).click();
  await expect.element(field).toHaveValue('0.05');
});

test('a number held as text is stored in its shortest form, and without a sign', async () => {
  const field = page.getByRole('textbox', { name: '面积' });
  for (const [typed, stored] of [
    ['12.50', '12.5'],
    ['.5', '0.5'],
    ['-5', '5'],
    ['十', ''],
  ] as const) {
    await field.fill(typed);
    expect(person.area).toBe(stored);
    await page.getByRole('textbox', { name: '名称' }).click();
    await expect.element(field).toHaveValue(stored);
  }
});

test('a record that arrives later fills the rows', async () => {
  person = { ...newPerson(), name: '王芳', households: 12 };
  screen.notifyListeners();
  await expect.element(page.getByRole('textbox', { name: '名称' })).toHaveValue('王芳');
  await expect.element(page.getByRole('textbox', { name: '户次' })).toHaveValue('12');
});

test('a choice opens at what is stored, and stores code and name or the entry itself', async () => {
  const pick = (type: typeof DataDictionaryType.identityType, entry: ChipDto) =>
    vi.spyOn(type, 'pickSoruceList').mockResolvedValue([ChipDto.of('00', '其他'), entry]);
  pick(DataDictionaryType.identityType, ChipDto.of('01', '居民身份证'));
  await page.getByText('居民身份证').click();
  const option = page.getByRole('option', { name: '居民身份证' });
  await expect.element(option).toHaveAttribute('aria-selected', 'true');
  (page.getByRole('listbox').element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.element(page.getByRole('option', { selected: true })).toHaveTextContent('其他');
  await page.getByRole('button', { name: '确定' }).click();
  await vi.waitFor(() =>
    expect(person).toMatchObject({ identifyType: '00', identifyTypeName: '其他' }),
  );

  const bank = ChipDto.of('104', '中国农村银行');
  pick(DataDictionaryType.accBankCode, bank);
  await page.getByText('银行').click();
  (page.getByRole('listbox').element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(page.getByRole('option', { selected: true })).toHaveTextContent('中国');
  await page.getByRole('button', { name: '确定' }).click();
  await vi.waitFor(() => expect(person.bank).toBe(bank));
  await expect.element(page.getByText('中国农村银行')).toBeVisible();
});

test('a day that would put two out of order is refused, the same day is not', async () => {
  const toasts = recordToasts();
  const today = DateUtil.getNowDateStr();
  const choose = async (row: string) => {
    await page.getByText(row, { exact: true }).click();
    await page.getByRole('button', { name: '确认' }).click();
  };
  await choose('开始时间');
  await choose('结束时间');
  expect(person).toMatchObject({ from: today, to: today });
  person.to = '2020-01-01';
  await choose('开始时间');
  expect(person).toMatchObject({ from: '', to: '2020-01-01' });
  person.from = '2099-01-01';
  await choose('结束时间');
  expect(person).toMatchObject({ from: '2099-01-01', to: '' });
  await vi.waitFor(() => expect(toasts).toContain('开始时间不能大于结束时间！'));
});
