// The start of a working day: a user is signed in, and the service worker sleeps.
import type { Bench } from '../driver/main';
import { shortestTimes } from '../driver/shortest_times';
import type { Row } from '../row';

export default async function measureStart(bench: Bench): Promise<Row[]> {
  const { phone, application, barePage } = bench;
  const start = async (url: string, text: string) => {
    const visit = await phone.visit(url, text);
    const times = await visit.start();
    await visit.close();
    return times;
  };
  const times = await shortestTimes(7, async () => {
    const bare = await start(barePage, '第一页');
    const everyday = await start(application.url, '首页');
    application.lateMs = 3000;
    const weak = await start(application.url, '首页');
    application.lateMs = 0;
    return {
      barePicture: bare.picture,
      bareScreen: bare.screen,
      picture: everyday.picture,
      screen: everyday.screen,
      weak: weak.screen,
    };
  });
  const atMost = 300 + 2 * times.bareScreen;
  const beside = times.bareScreen;
  return [
    {
      what: 'start: first picture',
      measured: times.picture,
      beside: times.barePicture,
      atMost: 1.1 * times.barePicture,
    },
    { what: 'start: home page', measured: times.screen, beside, atMost },
    {
      what: 'start: home page, every answer 3 s late',
      measured: times.weak,
      beside,
      atMost: 1.1 * atMost,
    },
  ];
}
