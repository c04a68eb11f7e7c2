import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { PrpTplan, PrpTsubsidy } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { InsuranceSubsidyPage } from '@/pages/workBench/policyTasks/insurance/steps/insurance_subsidy_page';
import { InsuranceSubsidyPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_subsidy_page_state';
import { ProposalEditor } from '@/pages/workBench/policyTasks/insurance/steps/proposal_editor';
import { Api } from '@/services/api/api';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerAt, useSignedInGateway } from '../../../../../support/gateway';
import { recordToasts } from '../../../../../support/toasts';
import { choose, open, wheatEditor } from './step';

const tooLargeShares = '所有补贴类型的补贴比例之和要大于0或小于等于100！';
const tooLargeAmounts = '所有补贴类型的补贴金额之和要大于0并且小于等于总保费！';

/** The editor of a proposal that costs so much, with subsidies: rate and amount of each. */
function pricedEditor(sumpremium: number, ...subsidies: [rate: string, amount: string][]) {
  const { proposal } = wheatEditor();
  Object.assign(proposal.tmainQueryDetailRespDto!, { sumpremium });
  proposal.tsubsidyQueryDetailRespDtos = subsidies.map(([subsidyrate, subsidypremium]) =>
    PrpTsubsidy.with({
      subsidycode: '03',
      subsidyname: '中央财政补贴',
      subsidydepartment: '财政部',
      subsidytype: subsidyrate ? '01' : '02',
      subsidytypename: subsidyrate ? '比例补贴' : '定额补贴',
      subsidyrate,
      subsidypremium,
    }),
  );
  return new ProposalEditor(proposal, []);
}

const fees = ({ proposal }: ProposalEditor) =>
  proposal.tplanQueryDetailRespDtos?.map(({ planfee }) => planfee);

test('the subsidies of the risk are asked for until they are known, and planned', async () => {
  await useSignedInGateway();
  // Whoever leaves the question has decided nothing.
  const question = vi.spyOn(ShowDialogPage, 'alert').mockResolvedValue();
  const editor = pricedEditor(332.5);
  const { proposal } = editor;
  const relent = answerAt(Api.QUERY_SUBSITY, () => new Response(null, { status: 204 }));
  await render(<InsuranceSubsidyPage editor={editor} />);
  await vi.waitFor(() => expect(question.mock.calls[0]?.[0]).toContain('补贴配置：服务异常!'));
  expect(await editor.step!.check()).toBe(false);
  expect(proposal.tplanQueryDetailRespDtos).toBeNull();

  relent();
  expect(await editor.step!.check()).toBe(true);
  expect(fees(editor)).toEqual([66.49, 116.38, 83.13, 66.5]);
  expect(proposal.tsubsidyQueryDetailRespDtos?.[0]).toMatchObject({
    subsidyname: '中央财政补贴',
    subsidydepartment: '财政部',
    subsidyrate: '35',
    comcode: '32083200',
  });
});

test('what is typed stays in its field, and changes the plan', async () => {
  await useSignedInGateway();
  const editor = pricedEditor(800, ['40', ''], ['', '100']);
  await render(<InsuranceSubsidyPage editor={editor} />);
  const amount = page.getByRole('textbox', { name: '补贴金额' }).first();
  await expect.element(amount).toHaveValue('320.00');
  expect(fees(editor)).toEqual([380, 320, 100]);

  await amount.fill('320.02');
  expect(fees(editor)).toEqual([379.98, 320.02, 100]);
  await amount.fill('320.05');
  expect(fees(editor)).toEqual([380, 320, 100]);
  await expect.element(amount).toHaveValue('320.05');
  await page.getByRole('textbox', { name: '补贴单位' }).first().click();
  await expect.element(amount).toHaveValue('320.00');

  await page.getByRole('button', { name: '删除' }).first().click();
  expect(fees(editor)).toEqual([700, 100]);
});

test('a plan that adds up stays as it was made', async () => {
  await useSignedInGateway();
  const editor = pricedEditor(800, ['40', '320.00']);
  const show = (...planfees: number[]) => {
    editor.proposal.tplanQueryDetailRespDtos = planfees.map((planfee, index) =>
      PrpTplan.with({ payno: index + 1, payreason: index === 2 ? 'RS3' : 'R10', planfee }),
    );
    open(InsuranceSubsidyPageState, editor);
    return fees(editor);
  };
  expect(show(240, 240, 320)).toEqual([240, 240, 320]);
  expect(show(240, 240, 300)).toEqual([480, 320]);
});

test.each<[string, number, [string, string][], (number | null)[]]>([
  [
    tooLargeShares,
    800,
    [
      ['60', ''],
      ['50', ''],
    ],
    [800, 480, 400],
  ],
  [tooLargeAmounts, 800, [['', '900']], [0, 900]],
  [
    tooLargeAmounts,
    800,
    [
      ['90', ''],
      ['', '100'],
    ],
    [0, 720, 100],
  ],
  [tooLargeAmounts, 800, [['', '-100']], [800, -100]],
])('"%s" keeps the user from going on', async (problem, premium, subsidies, plan) => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const editor = pricedEditor(premium, ...subsidies);
  const state = open(InsuranceSubsidyPageState, editor);
  expect(await state.check()).toBe(false);
  await expect.poll(() => toasts).toContain(problem);
  expect(fees(editor)).toEqual(plan);
});

test('subsidies are added after the last one is complete, all of one mode', async () => {
  await useSignedInGateway();
  await AuthService.saveUserInfo(UserInfo.with({ usercode: 'lihua', comCode: '32083200' }));
  const toasts = recordToasts();
  const editor = pricedEditor(800, ['40', '320.00']);
  await render(<InsuranceSubsidyPage editor={editor} />);
  const add = page.getByRole('button', { name: '增加一条' });
  await add.click();
  await expect.element(page.getByRole('button', { name: '删除' }).nth(1)).toBeVisible();
  await add.click();
  await expect.poll(() => toasts).toEqual(['请选择补贴类型']);
  await choose('08', () => page.getByRole('button', { name: '补贴类型' }).last().click());
  await choose('02', () => page.getByRole('button', { name: '补贴方式' }).last().click());
  await expect.poll(() => toasts).toContain('不能有相同的补贴类型，请重新选择！');
  expect(editor.proposal.tsubsidyQueryDetailRespDtos?.[1]).toMatchObject({
    subsidytypename: '比例补贴',
    comcode: '32083200',
  });
  expect(editor.proposal.tplanQueryDetailRespDtos?.at(-1)).toMatchObject({ payreason: 'RS5' });

  await page.getByRole('button', { name: '删除' }).last().click();
  await choose('02', () => page.getByRole('button', { name: '补贴方式' }).click());
  await expect.element(page.getByText('补贴比例')).not.toBeInTheDocument();
  expect(fees(editor)).toEqual([800, 0]);
});
