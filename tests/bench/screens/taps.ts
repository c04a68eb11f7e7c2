// From a tap to the next screen.
import type { Bench } from '../driver/main';
import { shortestTimes } from '../driver/shortest_times';
import type { Row } from '../row';

export default async function measureTaps(bench: Bench): Promise<Row[]> {
  const { phone, application, barePage } = bench;
  const { bare, ...taps } = await shortestTimes(7, async () => {
    const page = await phone.visit(barePage, '第一页');
    const bare = await page.tap('第一页', '第二页');
    await page.close();
    const visit = await phone.visit(application.url, '首页');
    const times = {
      bare,
      工作台: await visit.tap('工作台', '承保任务'),
      我的: await visit.tap('我的', '登录密码修改'),
      首页: await visit.tap('首页', '资讯栏'),
    };
    await visit.close();
    return times;
  });
  return Object.entries(taps).map(([tab, measured]) => ({
    what: `tap on ${tab}`,
    measured,
    beside: bare,
    atMost: bare + 100,
  }));
}
