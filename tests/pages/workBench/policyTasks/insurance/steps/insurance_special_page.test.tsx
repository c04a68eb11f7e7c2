import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { InsuranceSpecialPage } from '@/pages/workBench/policyTasks/insurance/steps/insurance_special_page';
import { InsuranceSpecialPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_special_page_state';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerRequests, useSignedInGateway } from '../../../../../support/gateway';
import { recordToasts } from '../../../../../support/toasts';
import { choose, open, wheatEditor } from './step';

const button = (name: string) => page.getByRole('button', { name });
const names = page.getByRole('textbox', { name: '名称' });

test('agreements are changed and brought back, however often, except the fixed one', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const editor = wheatEditor();
  vi.spyOn(ShowDialogPage, 'alert').mockImplementation(async (_, confirm) => confirm());
  const screen = await render(<InsuranceSpecialPage editor={editor} />);
  await expect.element(names.first()).toHaveValue('分户清单');
  expect(names.elements()).toHaveLength(2);
  await page.getByText('出险通知').click();
  await expect.poll(() => toasts).toEqual(['该特约为固定特约，不允许修改']);

  for (const name of ['甲', '乙']) {
    await names.first().fill(name);
    await button('删除').last().click();
    expect(names.elements()).toHaveLength(1);
    // The step is made anew each time that it is shown.
    await screen.rerender(<InsuranceSpecialPage key={name} editor={editor} />);
    await expect.element(names.first()).toHaveValue(name);
    await button('重置').click();
    await expect.element(names.first()).toHaveValue('分户清单');
    expect(names.elements()).toHaveLength(2);
  }
  expect(editor.proposal.tengageQueryDetailRespDtos?.[1]).toMatchObject({
    clausecode: 'T0002',
    riskcode: '3102',
    fixedflag: '0',
  });

  const board = page.getByText('仲裁机构');
  await choose('2', () => button('合同争议解决方式').click());
  await expect.element(board).toBeVisible();
  await choose('1', () => button('合同争议解决方式').click());
  await expect.element(board).not.toBeInTheDocument();
});

test('nothing is saved before an answer about the agreements, which may be a refusal', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  let reply: object | null = null;
  answerRequests(() => Response.json(reply));
  const state = open(InsuranceSpecialPageState, wheatEditor());
  await expect.poll(() => toasts.splice(0)).toContain('特约信息获取失败！');
  expect(await state.check()).toBe(false);
  reply = { rtnCode: '0000', clauseBaseDtos: [{ clausecode: 'T0002', context: '分户清单' }] };
  expect(await state.check()).toBe(true);
  expect(state.agreements).toMatchObject([{ clauses: '分户清单' }]);

  reply = { rtnCode: '9999' };
  const refused = open(InsuranceSpecialPageState, wheatEditor());
  expect(await refused.check()).toBe(true);
  expect(refused.agreements).toEqual([]);
});
