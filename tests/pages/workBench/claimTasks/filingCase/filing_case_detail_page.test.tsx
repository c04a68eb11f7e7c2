import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CommonTools } from '@/controller/event/common_tools';
import { navigator } from '@/controller/router/navigator';
import { ClaimSwflogReqDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import type { HouseholdinfoDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_resp_dto';
import { FilingCaseDetailPageState } from '@/pages/workBench/claimTasks/filingCase/filing_case_detail_page_state';
import { requestOf } from '@/pages/workBench/claimTasks/filingCase/registration';
import { Api } from '@/services/api/api';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerAt, loseAnswers, useSignedInGateway } from '../../../../support/gateway';
import { judgeRefusals } from '../../../../support/questions';
import { newRoute, openRoute } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const tab = (name: string) => page.getByRole('tab', { name });

/** The editor of a task with this status: "0" is untouched, "2" has a claim. */
async function editorOf(claimstatus: string, { canEdit = true, riskcode = '' } = {}) {
  const request = ClaimSwflogReqDto.with({ pageNum: 1, claimstatus });
  const { content } = (await FilingCaseService.queryClaimList(request))!;
  const task = content!.find((row) => row.riskcode!.startsWith(riskcode))!;
  return new FilingCaseDetailPageState(newRoute({ ...task.toJson(), canEdit }), undefined);
}

const complete = (line: HouseholdinfoDto) =>
  Object.assign(line, {
    familyname: '朱立军',
    disasterarea: 0,
    affectedarea: 0,
    noproductionarea: 0,
    lossquantity: 0,
    lossamount: 0,
  });

test('a loss is registered, read again and submitted', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  await openRoute('/filing_case/');
  await button('编辑').first().click();
  await tab('出险信息').click();
  await button('暂存').click();
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['请选择序列1的被保人']));

  const field = (name: string) => page.getByRole('textbox', { name, exact: false });
  const choose = async (name: string) => {
    await page.getByRole('region').getByRole('button', { name }).click();
    await button('确定').last().click();
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  };
  await choose('被保人');
  const losses = { 受灾面积: 12.5, 成灾面积: 10, 绝产面积: 0, 赔付数量: 10, 赔付金额: 1200.5 };
  for (const [name, value] of Object.entries(losses)) await field(name).fill(String(value));
  await tab('估损信息').click();
  for (const name of ['险别', '标的名称', '类别']) await choose(name);
  await field('预计给付金额').fill('1200.5');
  await field('备注（理赔联系记录）').fill('已告知所需资料');
  await button('生成立案').click();
  await expect.element(button('提交')).toBeVisible();

  const claim = state.claims.find(({ messages }) => messages[0]?.context === '已告知所需资料')!;
  expect(claim.households).toMatchObject([{ serialno: 1, disasterarea: 12.5, lossquantity: 10 }]);
  expect(claim.losses).toMatchObject([{ currency: 'CNY', lossfeetype: '0', sumclaim: 1200.5 }]);
  expect(claim.record).toMatchObject({ registno: claim.registno, disasterunitname: '亩' });
  await expect.element(page.getByText(claim.claimno)).toBeVisible();

  // Beneath, the task has gone to the other tab already.
  await button('返回').last().click();
  await expect.element(button('提交')).not.toBeInTheDocument();
  await expect.element(page.getByText(claim.registno)).not.toBeInTheDocument();
  await tab('处理中').click();
  // It may have been loaded before, when a finger moved the tabs a little.
  CommonTools.refreshStream.add(true);
  const task = page.getByRole('tabpanel', { name: '处理中' });
  await expect.element(task.getByText(claim.registno)).toBeVisible();
  await task.getByRole('button', { name: '编辑' }).first().click();
  await expect.element(page.getByRole('region', { name: '估损信息' })).toBeInTheDocument();
  await button('生成立案').click();
  await expect.element(button('提交')).toBeVisible();
  await button('提交').click();
  await vi.waitFor(() =>
    expect([toasts, claim.tasks.slice(2).map(({ node, status }) => [node, status])]).toEqual([
      [],
      [
        ['claim', '4'],
        ['compe', '0'],
      ],
    ]),
  );
  expect(toasts).toEqual([]);
});

test('a new household gets a free number, and there are five at most', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const editor = await editorOf('0');
  await editor.load();
  const { households } = editor.registration!;
  const add = (position: number) => {
    households.forEach(complete);
    editor.addHousehold(position);
  };
  add(0);
  households[1]!.serialno = 3;
  add(0);
  add(2);
  add(3);
  expect(households.map(({ serialno }) => serialno)).toEqual([1, 4, 3, 5, 6]);
  add(0);
  expect(households).toHaveLength(5);
  households[1]!.familyname = '';
  households[3]!.lossamount = null;
  editor.addHousehold(0);
  editor.addLoss(0);
  await vi.waitFor(() =>
    expect(toasts).toEqual([
      '更多信息请去PC端进行操作',
      '请选择序列2的被保人',
      '请输入序列4的赔付金额',
      '请选择序列1的险别',
    ]),
  );
});

test('nothing is edited while there is no answer about what a save would write over', async () => {
  await useSignedInGateway();
  const editor = await editorOf('2');
  const viewer = await editorOf('2', { canEdit: false });
  for (const lost of [Api.QUERYHOUSEINFO, Api.QUERYTEXT, Api.QUERYBYCLAIMNO, Api.QUERYLOSSLIST]) {
    const relent = answerAt(lost, () => new Response(null, { status: 204 }));
    await editor.load();
    expect(editor, lost).toMatchObject({ registration: null, hasFailed: true });
    await viewer.load();
    expect(viewer.registration, lost).not.toBeNull();
    relent();
  }
});

test('of what is refused, the user decides once whether it is empty', async () => {
  await useSignedInGateway();
  const editor = await editorOf('2');
  const refusals = {
    [Api.QUERYHOUSEINFO]: '系统繁忙，暂无法查询',
    [Api.QUERYTEXT]: '无数据权限',
    [Api.QUERYLOSSLIST]: '登录用户信息不存在',
    [Api.QUERYPRPLMESSAGE]: '未查询到数据源',
  };
  const repairs = Object.entries(refusals).map(([part, rtnMsg]) =>
    answerAt(part, { rtnCode: 'E1024', rtnMsg }),
  );
  const asked = judgeRefusals('重试', '继续');
  await editor.load();
  expect(asked).toHaveLength(2);
  for (const words of Object.values(refusals)) expect(asked[0]).toContain(`：${words}\n`);
  expect(editor.registration).toMatchObject({ remark: '', summary: '' });

  for (const repair of repairs) repair();
  await editor.load();
  expect(asked).toHaveLength(2);
  expect(editor.hasFailed).toBe(false);
  expect(editor.registration!.households).toHaveLength(7);
});

test('a risk without units can be registered', async () => {
  await useSignedInGateway();
  const editor = await editorOf('0');
  answerAt(Api.QUERY_DATA_DICTIONARY, { rtnCode: '0000', result: [] });
  await editor.load();
  expect(editor.hasFailed).toBe(false);
  expect(editor.registration!.unit.chipName).toBe('');
});

test('a claim has its own estimates, whatever number its task names', async () => {
  const { state } = await useSignedInGateway();
  const { task } = await editorOf('2');
  const other = state.claims.find(({ claimno, losses }) => claimno !== task.claimno && losses[0])!;
  for (const claimno of [task.claimno, task.registno, other.claimno, '']) {
    const route = newRoute({ ...task.toJson(), claimno, canEdit: true });
    const editor = new FilingCaseDetailPageState(route, undefined);
    await editor.load();
    const estimates = editor.registration!.losses.map(({ sumclaim }) => sumclaim);
    expect(estimates, `${claimno}`).toEqual([54_435, 200]);
  }
});

test('what nobody types is saved as the households and estimates are now', async () => {
  const { state, sent } = await useSignedInGateway();
  const editor = await editorOf('2');
  const claim = state.claims.find(({ registno }) => registno === editor.task.registno)!;
  claim.households.length = 1;
  Object.assign(claim.households[0]!, { lossquantity: 7.7, disasterarea: 9 });
  Object.assign(claim.record!, { damageinsured: 1, lossesnumber: 7.7, disasterarea: 10 });
  await editor.load();
  const { households, losses } = editor.registration!;
  Object.assign(households[0]!, { lossquantity: 3, disasterarea: 4 });
  Object.assign(losses[0]!, { sumclaim: 600 });
  await editor.saveDraft();
  const [saved] = await sent(Api.SAVECLAIMINFO);
  expect(saved).toMatchObject({
    // Somebody had entered another area than that of the households.
    prplclaimDto: { damageinsured: 1, lossesnumber: 3, disasterarea: 10, sumclaim: 800 },
  });
});

test('a draft leaves what the office has entered into the claim meanwhile', async () => {
  const { state, sent } = await useSignedInGateway();
  const editor = await editorOf('2');
  await editor.load();
  const claim = state.claims.find(({ registno }) => registno === editor.task.registno)!;
  Object.assign(claim.record!, { damageaddress: '北湖村三组' });
  await editor.saveDraft();
  const [saved] = await sent(Api.SAVECLAIMINFO);
  expect(saved).toMatchObject({ prplclaimDto: { damageaddress: '北湖村三组' } });
});

test('who files another estimate than the households get is asked, where both can be corrected', async () => {
  const { state, sent } = await useSignedInGateway();
  const { route, task } = await editorOf('2');
  const claim = state.claims.find(({ registno }) => registno === task.registno)!;
  Object.assign(claim.losses[0]!, { sumclaim: 9000 });
  await openRoute('/filing_case_detail/', route.map);
  await button('生成立案').click();
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent('合计9000元，与分户赔付金额合计54435元不一致，确定生成立案吗？');
  await button('取消').click();
  expect(await sent(Api.SAVECLAIMINFO)).toEqual([]);
  await button('生成立案').click();
  await button('确定').click();
  // Not again for the same figures.
  await button('提交').click();
  await expect.poll(() => sent(Api.SAVECLAIMINFO)).toHaveLength(2);
});

test('after a save without an answer the tasks are read again', async () => {
  await useSignedInGateway();
  const editor = await editorOf('2');
  await editor.load();
  const refresh = vi.spyOn(CommonTools.refreshStream, 'add');
  loseAnswers(Api.SAVECLAIMINFO);
  await expect(editor.saveDraft()).rejects.toThrow();
  expect(refresh).not.toHaveBeenCalled();
  editor.dispose();
  expect(refresh).toHaveBeenCalledExactlyOnceWith(true);
});

test('a new claim that may have arrived isn’t filed again while the gateway is busy', async () => {
  const { state, sent } = await useSignedInGateway();
  const editor = await editorOf('0');
  await editor.load();
  editor.registration!.households.forEach(complete);
  editor.registration!.losses = [];
  const hearAnswers = loseAnswers(Api.SAVECLAIMINFO);
  await expect(editor.saveDraft()).rejects.toThrow();
  hearAnswers();
  const relent = answerAt(Api.QUERYBYCLAIMNO, { rtnCode: 'E1024', rtnMsg: '系统繁忙' });
  const question = vi.spyOn(ShowDialogPage, 'alert').mockImplementation(async (_, retry) => {
    relent();
    retry();
  });
  await editor.saveDraft();
  expect(question).toHaveBeenCalledOnce();
  const { claimno } = state.claims.find(({ registno }) => registno === editor.task.registno)!;
  const [, saved] = await sent(Api.SAVECLAIMINFO);
  expect(saved).toMatchObject({ prplclaimDto: { claimno } });
});

test.for([
  ['31', 'disasterunitname', 'deathunitname'],
  ['32', 'deathunitname', 'disasterunitname'],
] as const)('a claim of class %s counts in %s', async ([riskcode, counted, other]) => {
  await useSignedInGateway();
  const editor = await editorOf('0', { riskcode });
  await editor.load();
  const registration = editor.registration!;
  const { prplclaimDto: claim, prplvirturlitemDtoList: lines } = await requestOf(
    editor.task,
    registration,
  );
  const unit = registration.unit.chipName;
  expect(unit).not.toBe('');
  expect(claim).toMatchObject({ lossesunitname: unit, [counted]: unit });
  expect(claim![other]).not.toBe(unit);
  expect(claim).not.toBe(registration.claim);
  expect(lines).toMatchObject([{ serialno: 1, familyname: '' }]);
});

test('a claim is looked at without a way to change it', async () => {
  await useSignedInGateway();
  const { route } = await editorOf('2', { canEdit: false });
  await openRoute('/filing_case_detail/', route.map);
  await expect.element(page.getByText('剩余2条信息未展示，请在PC端查看及编辑')).toBeInTheDocument();
  expect(page.getByText('请选择', { exact: true }).elements()).toEqual([]);
  expect(button('新增').elements()).toEqual([]);
  await expect.element(page.getByRole('textbox')).toHaveAttribute('readonly');
  await button('查看汇总信息').click();
  await expect.element(page.getByText('54635.0')).toBeVisible();
  expect(button('提交').elements()).toEqual([]);
  await button('返回').last().click();
  await expect.element(button('查看汇总信息')).toBeVisible();
  expect(navigator.top!.name).toContain('/filing_case_detail/');
});
