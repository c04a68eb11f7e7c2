// The news and banners of the home page, which are read before anyone has signed in.
import { type Endpoints, open } from './endpoint';

const notices = [
  {
    title: '关于做好春节前后农业保险服务工作的通知',
    picture: 'spring',
    operator: '农险业务部',
    content: `<p>各支公司、服务站：</p>
<p>春节临近，外出务工人员集中返乡，是核对农户信息、签署投保单的好时机。请各地提前安排人员，做好以下工作：</p>
<ol><li>核对农户证件、银行卡和联系电话，缺失的当面补全；</li><li>对大棚、畜禽圈舍开展一次风险排查，拍照留存；</li><li>低温雨雪期间保持报案电话畅通，接报后 24 小时内到现场查勘。</li></ol>
<p>有关要求见<a href="/app/proposal/fieldline-web/apps/#/clause">服务协议</a>。</p>`,
  },
  {
    title: '小麦返青期田间管理与防灾提示',
    picture: 'wheat',
    operator: '防灾减损中心',
    content: `<p>据气象部门预报，未来十天我省气温起伏较大，部分地区有霜冻。</p>
<p>请协保员提醒参保农户：<b>及时清沟理墒</b>，受冻田块在天气转暖后追施速效氮肥。发现成片受灾，请用水印相机拍摄全景和近景各两张，并记录地块位置。</p>`,
  },
  {
    title: '禾穗通新增离线模式使用说明',
    picture: 'offline',
    operator: '信息技术部',
    content: `<p>在没有信号的村组，也可以采集投保信息和照片。出发前请在有网络的地方下载所在县的地图数据。</p>
<ul><li>打开“工作台”，点击右上角“离线模式”；</li><li>进入“数据下载”，选择区县和乡镇；</li><li>回到有网络的地方后，逐条上传离线数据。</li></ul>`,
  },
];

const towns = ['稻香镇', '新圩镇', '前进镇', '荷花镇', '柳堰镇', '双沟镇', '石桥镇'];
/** Shorter ones from the weeks before, so that the list has more than one page. */
const older = Array.from({ length: 22 }, (_, index) => ({
  title: `${towns[index % towns.length]}${index % 2 ? '水稻' : '小麦'}保险承保信息公示`,
  picture: '',
  operator: '泽安支公司',
  content: '<p>公示期为三天。农户对承保面积、险种有异议的，请与村协保员或服务站联系。</p>',
}));

const published = [...notices, ...older].map(({ title, picture, operator, content }, index) => {
  const day = new Date(Date.UTC(2026, 11, 28) - index * 2 * 86_400_000);
  return {
    id: `N${1000 - index}`,
    noticeTitle: title,
    sendStartDate: `${day.toISOString().slice(0, 10)} 09:00:00`,
    sendContent: content,
    sendDestination: 'APP',
    sendStatus: '1',
    noticeEnclosure: picture,
    operator,
  };
});

/** A picture of fields: sky, hills and rows of a crop, with a line of text on the banners. */
const fields = (sky: string, crop: string, line = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 335 130" width="1005" height="390"
  preserveAspectRatio="xMidYMid slice">
<path fill="${sky}" d="M0 0h335v130H0z"/><circle cx="270" cy="38" r="16" fill="#fff" opacity=".7"/>
<path fill="#fff" opacity=".35" d="M0 74q60-30 130-8t205-18v82H0z"/>
<path fill="${crop}" d="M0 90q90-22 180-6t155-10v56H0z"/>
<path stroke="#fff" opacity=".4" fill="none" d="M0 104q90-22 180-6t155-10M0 118q90-22 180-6t155-10"/>
<text x="20" y="52" font-family="sans-serif" font-size="20" font-weight="700" fill="#fff">${line}</text></svg>`;

const picture = (svg: string) =>
  new Response(svg, { headers: { 'Content-Type': 'image/svg+xml' } });

const banners: Record<string, string> = {
  'bannerA.jpg': fields('#31c08a', '#1f9d6b', '守护每一季收成'),
  'bannerB.jpg': fields('#5b8def', '#3f6fd0', '出险早报案，理赔更省心'),
  'bannerC.jpg': fields('#f0a63a', '#d98a1f', '离线也能采集投保信息'),
};

/** The notices' pictures, as the file store keeps them. */
export const newsPictures = {
  spring: fields('#e9776b', '#c95a4e'),
  wheat: fields('#8fc7ee', '#6fb24c'),
  offline: fields('#7d8ff0', '#5467cf'),
};

export const newsEndpoints: Endpoints = {
  'POST /api/v1/insurance/public/general/notification/queryNoticeByNowDate': open(
    ({ body: { pageNo, pageSize } }) => ({
      result: { content: published.slice(pageNo * pageSize, (pageNo + 1) * pageSize) },
    }),
  ),

  'GET /temp/api/v1/insurance/public/trace/': open(({ id }) => ({
    data: published
      .filter((notice) => notice.id === id)
      .map(({ operator }) => ({ operatorName: operator })),
  })),

  'GET /cms/uploads/15/product/banner/img/app-list-def-v1/': open(({ id }) =>
    banners[id] ? picture(banners[id]) : new Response(null, { status: 404 }),
  ),
};
