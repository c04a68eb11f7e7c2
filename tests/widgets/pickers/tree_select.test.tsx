import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { AgriculturalTreeRsp } from '@/model/common/agricultural_tree_rsp';
import { TreeSelect } from '@/widgets/pickers/tree_select';
import { confirmed, heard, openForm, tap } from './picker';

const company = (comCode: string, comName: string, comType: number, ...below: object[]) => ({
  comCode,
  comName,
  comType,
  agriculturalTeamTreeList: below,
});

const tree = AgriculturalTreeRsp.fromJson({
  data: company(
    '32',
    '江苏分公司',
    1,
    company(
      '3208',
      '淮安支公司',
      1,
      company('320801', '柳湾服务站', 2),
      company('320802', '稻香服务站', 2),
    ),
    company('3209', '盐城支公司', 2, company('320901', '射阳柳湾服务站', 2)),
  ),
});

/** The rows from top to bottom: an open branch with "-", a closed one with "+", the chosen one in brackets. */
const rows = () =>
  [...document.querySelectorAll('dialog [style*="depth"]')].map((row) => {
    const mark = { true: '-', false: '+' }[row.querySelector('button')?.ariaExpanded ?? ''] ?? '';
    return row.querySelector(':checked') ? `[${row.textContent}]` : mark + row.textContent;
  });
const expectRows = (...expected: string[]) => expect.poll(rows).toEqual(expected);
const choose = (name: string) => page.getByRole('radio', { name, exact: true }).click();

beforeEach(openForm);

test('the tree opens down to the institution that was chosen before', async () => {
  TreeSelect.multy(heard, ['320802'], tree);
  await expectRows('-江苏分公司', '-淮安支公司', '柳湾服务站', '[稻香服务站]', '+盐城支公司');
  expect(await confirmed()).toEqual([expect.objectContaining({ code: '320802' })]);
});

test('branches open and close, and one institution is chosen at a time', async () => {
  TreeSelect.multy(heard, [], tree);
  await expectRows('+江苏分公司');
  await tap('江苏分公司', '淮安支公司', '盐城支公司');
  await choose('柳湾服务站');
  await page.getByText('射阳柳湾服务站').click();
  await tap('淮安支公司');
  await expectRows('-江苏分公司', '+淮安支公司', '-盐城支公司', '[射阳柳湾服务站]');
  expect(await confirmed()).toEqual([
    expect.objectContaining({ code: '320901', name: '射阳柳湾服务站' }),
  ]);
});

test('only some institutions can be chosen, unless all can', async () => {
  const marks = () =>
    page
      .getByRole('radio')
      .elements()
      .map(({ ariaLabel }) => ariaLabel);
  TreeSelect.multy(heard, ['320801'], tree);
  await expect.poll(marks).toEqual(['柳湾服务站', '稻香服务站', '盐城支公司']);
  await tap('取消');
  TreeSelect.multy(heard, [], tree, { anyLevel: true });
  await expect.poll(marks).toEqual(['江苏分公司']);
});

test('a search answers while typing, and lets go of the choice', async () => {
  const field = page.getByRole('textbox', { name: '请输入机构名称' });
  TreeSelect.multy(heard, ['320802'], tree);
  await field.fill('柳湾');
  await expectRows('-江苏分公司', '-淮安支公司', '柳湾服务站', '-盐城支公司', '射阳柳湾服务站');
  // What is found itself shows nothing below it that isn't.
  await field.fill('盐城');
  await expectRows('-江苏分公司', '盐城支公司');
  await field.fill('');
  await expectRows('+江苏分公司');
  expect(await confirmed()).toEqual([expect.objectContaining({ name: null, code: null })]);
});

test('without a tree there are the given institutions, or none', async () => {
  const organ = { name: '总公司', code: '1', isExpanded: false, comType: 2 };
  const empty = AgriculturalTreeRsp.fromJson({ data: company('', '无', 1) });
  TreeSelect.multy(heard, ['1'], empty, { initialNodes: [organ] });
  await expectRows('[总公司]');
  expect(await confirmed()).toEqual([organ]);
  TreeSelect.multy(heard, [], new AgriculturalTreeRsp());
  await expect.element(page.getByRole('button', { name: '确定' })).toBeVisible();
  await expectRows();
});

test('of thousands of institutions only those in sight are drawn', async () => {
  const stations = Array.from({ length: 5000 }, (_, i) => company(`${i}`, `第${i}服务站`, 2));
  const large = AgriculturalTreeRsp.fromJson({ data: company('32', '江苏分公司', 1, ...stations) });
  const list = () =>
    document.querySelector('dialog [style*="depth"]')!.parentElement!.parentElement!;
  const inSight = (name: string) =>
    vi.waitFor(() => {
      const row = page.getByRole('radio', { name, exact: true }).element().getBoundingClientRect();
      const { top, bottom } = list().getBoundingClientRect();
      expect(row.top >= top - 1 && row.bottom <= bottom + 1).toBe(true);
    });
  TreeSelect.multy(heard, ['3456'], large);
  await inSight('第3456服务站');
  list().scrollTop = list().scrollHeight;
  await inSight('第4999服务站');
  list().scrollTop = 0;
  await inSight('第0服务站');
  expect(rows().length).toBeLessThan(200);
});
