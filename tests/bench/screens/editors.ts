// The heaviest screens: each step of a proposal, and a key typed into the longest form.
import type { Bench } from '../driver/main';
import type { Visit } from '../driver/phone';
import { shortestTimes } from '../driver/shortest_times';
import type { Row } from '../row';

/** Each step's button, and what is to be read there alone. */
const steps = {
  '2人员信息': '投保人',
  '3主险信息': '险别',
  '4补贴信息': '补贴类型',
  '5缴费计划': '缴费类型',
  '6特约信息': '自定义信息',
  '1基础信息': '分户信息',
};

const back = `[...document.querySelectorAll('[aria-label=返回]')].at(-1)`;

export default async function measureEditors({ phone, application, barePage }: Bench) {
  const bare = await shortestTimes(5, async () => {
    const page = await phone.visit(barePage, '第一页');
    const tap = await page.tap('第一页', '第二页');
    await page.close();
    return { tap };
  });
  const visit = await phone.visit(application.url, '首页');
  await visit.tap('工作台', '承保任务');
  const rows = [...(await measureSteps(visit, bare.tap)), await measureKey(visit)];
  await visit.close();
  return rows;
}

async function measureSteps(visit: Visit, bare: number): Promise<Row[]> {
  await visit.tap('保单查询', '保险期间');
  await visit.tapOn(`document.querySelector('[class*=card]')`, '分户信息');
  const times = await shortestTimes(3, async () => {
    const times: Record<string, number> = {};
    for (const [step, text] of Object.entries(steps)) times[step] = await visit.tap(step, text);
    return times;
  });
  const [step, measured] = Object.entries(times).toSorted(([, a], [, b]) => b - a)[0]!;
  await visit.tapOn(back, '保险期间');
  await visit.tapOn(back, '承保任务');
  return [
    {
      what: `heaviest step of a proposal (${step.slice(1)})`,
      measured,
      beside: bare,
      atMost: bare + 100,
    },
  ];
}

async function measureKey(visit: Visit): Promise<Row> {
  await visit.tap('理算自动生成报告', '未处理');
  await visit.tap('编辑', '损失信息');
  // The last of its many fields; a key changes the whole form.
  await visit.evaluate(`[...document.querySelectorAll('input:not([readonly])')].at(-1).focus()`);
  const { key } = await shortestTimes(10, async () => ({ key: await visit.type('1') }));
  return { what: 'a key typed into the longest form', measured: key, atMost: 50 };
}
