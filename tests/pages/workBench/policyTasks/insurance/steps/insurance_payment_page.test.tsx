import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { PrpTexpense, PrpTplan } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { InsurancePaymentPage } from '@/pages/workBench/policyTasks/insurance/steps/insurance_payment_page';
import { useSignedInGateway } from '../../../../../support/gateway';
import { recordToasts } from '../../../../../support/toasts';
import { choose, wheatEditor } from './step';

const plan = (...fees: [payno: number, payreason: string, planfee: number][]) =>
  fees.map(([payno, payreason, planfee]) =>
    PrpTplan.with({ payno, payreason, planfee, payreasonname: '自缴保费', plandate: '2024-03-03' }),
  );

test('a premium that is collected for others needs a reason, if the insured pay any', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const editor = wheatEditor();
  const { proposal } = editor;
  // As a copy has it: without the name.
  proposal.spcflag = '1';
  proposal.tplanQueryDetailRespDtos = plan([2, 'RS3', 20], [1, 'R10', 66.5]);
  await render(<InsurancePaymentPage editor={editor} />);
  await expect.element(page.getByText('期次：').first()).toHaveTextContent('期次：2');
  await expect.element(page.getByRole('table').last()).toHaveTextContent('2024-03-0366.5');

  const way = page.getByRole('button', { name: '缴费方式' });
  await expect.element(way).toHaveTextContent('正常缴费');
  expect(await editor.step!.check()).toBe(true);
  await choose('2', () => way.click());
  expect(await editor.step!.check()).toBe(false);
  await expect.poll(() => toasts).toEqual(['请输入申请理由']);
  await page.getByPlaceholder('请输入申请理由').fill('村委会统一收取');
  expect(await editor.step!.check()).toBe(true);
  expect(proposal).toMatchObject({ spcflag: '2', reason: '村委会统一收取' });

  proposal.reason = '';
  proposal.tplanQueryDetailRespDtos = plan([1, 'R10', 0]);
  editor.step!.setState();
  await expect.element(way).not.toBeInTheDocument();
  expect(await editor.step!.check()).toBe(true);
});

test('expenses are shares of the premium without tax, which the insurer may have closed', async () => {
  await useSignedInGateway();
  const editor = wheatEditor();
  const { proposal } = editor;
  proposal.tmainQueryDetailRespDto!.sumnotaxpremium = 800;
  await render(<InsurancePaymentPage editor={editor} />);
  const rate = page.getByRole('textbox', { name: '手续费/经纪费比例(%)' });
  await rate.fill('1.5');
  await expect.element(page.getByText('12.00')).toBeVisible();
  await rate.fill('');
  await page.getByRole('textbox', { name: '其他销售类支持比例(%)' }).fill('1');
  await expect.element(rate).toHaveValue('0');
  await expect.element(page.getByRole('textbox', { name: '绩效' })).not.toBeInTheDocument();
  expect(proposal.texpenseQueryDetailRespDtos).toEqual([
    PrpTexpense.with({ feetype: '6', feetypename: '手续费/经纪费', feerate: '0', fee: '0.00' }),
    PrpTexpense.with({ feetype: '4', feetypename: '绩效', feerate: '0', fee: '0.00' }),
    PrpTexpense.with({ feetype: '2', feetypename: '其他销售类支持', feerate: '1', fee: '8.00' }),
  ]);
});
