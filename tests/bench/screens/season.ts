// The screens that show what lies on the phone: with little of it, and after a season's work.
import type { Bench } from '../driver/main';
import { shortestTimes } from '../driver/shortest_times';
import type { Row } from '../row';

/** The last button whose text or name begins so. */
const button = (name: string) =>
  `[...document.querySelectorAll('button')]
    .findLast((button) => (button.ariaLabel ?? button.textContent).startsWith('${name}'))`;

export default async function measureSeason({ phone, application }: Bench): Promise<Row[]> {
  const fill = async (amount: 'little' | 'season') => {
    const visit = await phone.visit(`${application.url}/bench/season.html`, '这部手机');
    // Nobody measures this.
    await visit.send('Emulation.setCPUThrottlingRate', { rate: 1 });
    await visit.evaluate(`fill('${amount}')`);
    await visit.close();
  };
  const measure = () =>
    shortestTimes(3, async () => ({ ...(await measureProposals()), ...(await measureAlbum()) }));
  const measureProposals = async () => {
    const visit = await phone.visit(application.url, '首页');
    await visit.tap('我的', '登录密码修改');
    const workbench = await visit.tap('工作台', '承保任务');
    await visit.tapOn(button('离线模式'), '离线数据检查');
    await visit.evaluate(`${button('承保数据上传')}.scrollIntoView()`);
    const proposals = await visit.tapOn(button('承保数据上传'), '投保人');
    const editor = await visit.tap('编辑', '投保人信息');
    await visit.close();
    return {
      '工作台, right after 我的': workbench,
      承保数据: proposals,
      'editor of an offline proposal': editor,
    };
  };
  const measureAlbum = async () => {
    const visit = await phone.visit(application.url, '首页');
    await visit.tap('工作台', '承保任务');
    await visit.evaluate(`${button('水印相机')}.scrollIntoView()`);
    await visit.tapOn(button('水印相机'), '正在初始化相机...');
    const album = await visit.tapOn(button('水印照片'), '今天');
    await visit.tap('编辑', '取消');
    const selection = await visit.touch(button('今天 1'));
    await visit.close();
    return { album, 'selecting one picture': selection };
  };
  await fill('little');
  const before = await measure();
  await fill('season');
  const after = await measure();
  return Object.entries(after).map(([screen, measured]) => {
    const beside = before[screen as keyof typeof before];
    return { what: `${screen} after a season`, measured, beside, atMost: 2 * beside };
  });
}
