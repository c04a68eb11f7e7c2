import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { CustomDialogView } from '@/widgets/pickers/custom_dialog_view';
import { turn } from '../../packages/datetime_wheel_picker/turn';
import { confirmed, heard, openForm, tap } from './picker';

const risks = ['水稻', '小麦', '玉米', '大豆', '棉花', '水稻制种', '花生', '油菜'].map(
  (riskcname, i) => ({ riskcode: `310${i + 1}`, riskcname, templatecode: 'T01' }),
);
const wheel = page.getByRole('listbox');
const chosen = wheel.getByRole('option', { selected: true });
const field = page.getByRole('textbox', { name: '请输入险种名称或代码' });

/** The on-screen keyboard takes its room from the page. */
const openKeyboard = () => page.viewport(375, 367);
const closeKeyboard = () => page.viewport(375, 667);

beforeEach(openForm);

test.for<[count: number, initCode: string, riskcname: string]>([
  [3, '9999', '水稻'],
  [5, '', '水稻'],
  [8, '', '玉米'],
  [8, '3105', '棉花'],
])('of %i risks and with the code "%s" the wheel starts at %s', async ([count, code, name]) => {
  CustomDialogView.showRiskDialog(heard, risks.slice(0, count), code);
  expect(await confirmed()).toMatchObject({ riskcname: name });
});

test('a search by name or code shows its rows when it is asked for', async () => {
  const rows = () =>
    page
      .getByRole('option')
      .elements()
      .map(({ textContent }) => textContent);
  CustomDialogView.showRiskDialog(heard, risks, '3106');
  await field.fill('水稻');
  expect(rows()).toHaveLength(8);
  await tap('搜索');
  expect(rows()).toEqual(['水稻\u20033101', '水稻制种\u20033106']);
  await expect.element(chosen).toHaveTextContent('水稻制种');
  await field.fill('08');
  await userEvent.keyboard('{Enter}');
  expect(rows()).toEqual(['油菜\u20033108']);

  await openKeyboard();
  await field.fill('');
  await closeKeyboard();
  await expect.poll(rows).toHaveLength(8);
  expect(await confirmed()).toEqual({
    riskcode: '3106',
    riskcname: '水稻制种',
    templatecode: 'T01',
  });
});

test('"确定" after typing shows what was typed for before it takes anything', async () => {
  CustomDialogView.showRiskDialog(heard, risks, '');
  await field.fill('小麦');
  await tap('确定');
  await expect.element(chosen).toHaveTextContent('小麦');
  expect(heard).not.toHaveBeenCalled();
  expect(await confirmed()).toMatchObject({ riskcname: '小麦' });
});

test('the choice outlives the keyboard and a search that finds nothing', async () => {
  CustomDialogView.showRiskDialog(heard, risks, '');
  await turn(wheel, -40);
  await expect.element(chosen).toHaveTextContent('大豆');
  await openKeyboard();
  await closeKeyboard();
  await expect.element(chosen).toHaveTextContent('大豆');
  await field.fill('葡萄');
  await tap('搜索');
  await expect.element(wheel).not.toBeInTheDocument();
  expect(await confirmed()).toMatchObject({ riskcname: '大豆' });
});

test('a risk without a name is not reported', async () => {
  const risk = { riskcode: '3101', riskcname: null, templatecode: null };
  CustomDialogView.showRiskDialog(heard, [risk], '');
  await tap('确定');
  CustomDialogView.showRiskDialog(heard, [{ ...risk, riskcname: '水稻' }], '');
  expect(await confirmed()).toEqual({ riskcode: '3101', riskcname: '水稻', templatecode: '' });
  expect(heard).toHaveBeenCalledOnce();
});

test('"确定" is whole on a narrow screen', async () => {
  await page.viewport(300, 667);
  CustomDialogView.showRiskDialog(heard, risks, '');
  const button = page.getByRole('button', { name: '确定' });
  await expect.element(button).toBeInViewport({ ratio: 1 });
});
