import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Content } from '@/model/workbench/claimTasks/claim_checking/claim_checking_list';
import {
  type FindRegistNo,
  taskBodies,
} from '@/pages/workBench/claimTasks/claimChecking/task_body';
import { Api } from '@/services/api/api';
import type { State } from '../../../../../gateway';
import type { Claim } from '../../../../../gateway/claims';
import type { Fields } from '../../../../../gateway/proposals';
import { answerAt, useSignedInGateway } from '../../../../support/gateway';
import { openScreen } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

let state: State;
let sent: (url: string) => Promise<Fields[]>;
let toasts: string[];

beforeEach(async () => {
  toasts = recordToasts();
  ({ state, sent } = await useSignedInGateway());
});

const claimAt = (node: string) => state.claims.find(({ tasks }) => tasks.at(-1)!.node === node)!;

/** Opens the body of a claim's task, and gives the way to the report's number that it names. */
async function open(type: string, claim: Claim, more: Partial<Content> = {}) {
  const Body = taskBodies[type]!;
  const task = Content.with({
    businesstype: type,
    businessno: type === 'A' ? claim.registno : claim.compensateno,
    claimNo: claim.claimno,
    policyno: claim.policyno,
    flowid: claim.flowid,
    logno: 7,
    ...more,
  });
  let find: FindRegistNo | undefined;
  const view = () => (
    <Body
      task={task}
      registNoCallback={(query) => {
        find = query;
      }}
    />
  );
  await openScreen(view);
  return find;
}

const titles = () =>
  page
    .getByRole('heading', { level: 2 })
    .elements()
    .map((title) => title.textContent);
const rowOf = (title: string) =>
  page.getByText(title, { exact: true }).element().nextElementSibling?.textContent;
const hasCome = (text: string) => expect.element(page.getByText(text).first()).toBeInTheDocument();

test('a compensation is read with its cents and its advance payment', async () => {
  const claim = claimAt('veric');
  const { registno, compensateno, claimno, flowid } = claim;
  claim.adjustment!.prpllossDtoList[0].sumrealpay = 1234.56;
  claim.adjustment!.saveSumPaidReqDto.sumprepaid = 300.5;
  const find = await open('C', claim);
  await hasCome('赔款合计');
  expect(await find!()).toBe(registno);
  await hasCome(compensateno);

  expect(titles()).toEqual(['保单信息', '出险信息', '赔付信息', '赔款计算过程', '重开赔案信息']);
  expect(['是否垫付', '垫付总金额', '赔款', '是否重开赔案', '重开次数'].map(rowOf)).toEqual([
    '是',
    '300.5',
    '1234.56',
    '否',
    '0',
  ]);
  await expect.element(page.getByRole('textbox')).toHaveAttribute('readonly');
  expect(await sent(Api.CLAIM_POLICY_INFO)).toContainEqual({
    claimNo: claimno,
    flowId: flowid,
    logNo: 7,
  });
  expect(await sent(Api.CLAIM_APPROVE_INFO)).toEqual([
    { businessNo: compensateno, flowId: flowid, logNo: 2, nodeStatus: '1' },
  ]);
  expect(await sent(Api.CLAIM_RECASEQUERY)).toEqual([]);
});

test('a prepayment has neither calculation nor reopening', async () => {
  await open('Y', claimAt('veric'));
  await hasCome('38133');
  expect(titles()).toEqual(['保单信息', '出险信息', '赔付信息']);
  expect(rowOf('是否垫付')).toBe('否');
  expect(page.getByText('垫付总金额').elements()).toEqual([]);
});

test("the report's number is unknown while the gateway doesn't tell it, and can be asked for again", async () => {
  const claim = claimAt('veric');
  let answer = () => new Response('', { status: 500 });
  answerAt(Api.CLAIM_POLICY_INFO, () => answer());
  const find = (await open('C', claim))!;
  // One question that breaks off takes no other with it.
  await hasCome('赔款合计');
  await expect(find()).rejects.toThrow();
  answer = () => Response.json({ rtnCode: '9999', rtnMsg: '保单查询失败' });
  expect(await find()).toBeNull();
  expect(toasts).toContain('保单查询失败');
  answer = () => Response.json({ rtnCode: '0000' });
  expect(await find()).toBe('');
  answer = () => Response.json({ rtnCode: '0000', registNo: claim.registno });
  expect(await find()).toBe(claim.registno);
  await hasCome(claim.registno);
});

test.for([
  ['L', ['保单信息', '出险信息', '估损信息']],
  ['Z', ['保单信息', '出险信息', '估损信息', '注销原因']],
] as const)('a filed claim of type %s shows the report that it names', async ([type, cards]) => {
  const claim = claimAt('compe');
  claim.record!.cancelreason = '被保险人放弃索赔';
  const find = (await open(type, claim))!;
  expect(await find()).toBe(claim.registno);
  await hasCome(claim.report.damageaddress);
  await hasCome(claim.policyno);
  expect(titles()).toEqual(cards);
  const [asked] = await sent(Api.QUERY_REPORT_DETAIL_INFO);
  expect(asked).toMatchObject({ registno: claim.registno });
  if (type === 'Z') await expect.element(page.getByRole('textbox')).toHaveValue('被保险人放弃索赔');
});

test('a report to be cancelled leads to the earlier losses of its policy', async () => {
  const claim = claimAt('check');
  // What else was reported by mistake doesn't count.
  const losses = state.claims.filter(
    ({ policyno, requests }) =>
      policyno === claim.policyno && !requests.some(({ approval }) => approval!.type === 'A'),
  );
  expect(await open('A', claim)).toBeUndefined();
  const count = page.getByRole('button', { name: `出险次数 ${losses.length}` });
  await expect.element(count).toBeVisible();
  await expect.element(page.getByRole('textbox', { name: '出险摘要' })).toHaveValue(claim.summary);
  expect(rowOf('报案人')).toBe(claim.report.reportorname);

  const repair = answerAt(Api.FINDDAMAGEHISTORY, () => new Response(null, { status: 204 }));
  await count.click();
  await hasCome('加载失败');
  repair();
  await page.getByRole('button', { name: '重试' }).click();
  await hasCome(losses.at(-1)!.registno);
  expect(page.getByText('加载失败').elements()).toEqual([]);
  const numbers = page
    .getByText(/^\d\d?$/)
    .elements()
    .map((badge) => badge.textContent);
  expect(numbers).toEqual(expect.arrayContaining(losses.map((_, index) => String(index + 1))));
});

test('a policy without losses says so once that is known', async () => {
  const claim = claimAt('check');
  await open('A', claim);
  state.claims = [];
  await page.getByRole('button', { name: /出险次数/ }).click();
  await hasCome('暂无数据');
});

test('a claim to be reopened tells why, unless the gateway refuses', async () => {
  const claim = claimAt('endca');
  claim.reopening = undefined;
  const find = (await open('R', claim))!;
  expect(await find()).toBeNull();
  expect(toasts).toEqual(['该赔案未重开']);
  claim.reopening = { recaseNumber: '2', reCaseReason: '漏报地块' };
  expect(await find()).toBe(claim.registno);
  await hasCome('漏报地块');
  expect(rowOf('重开次数')).toBe('2');
});
