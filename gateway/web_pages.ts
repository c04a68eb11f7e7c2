// The insurer's own web pages, which the application opens in a frame.
import { type Endpoints, open, refuse, succeeded } from './endpoint';
import { writePdf } from './pdf';

/** A tip about illegal business, with photographs as Base64. */
export interface Complaint {
  content: string;
  photos: string[];
  /** Nobody when it came without a sign-in. */
  userCode?: string;
}

const style = `
  body { margin: 0 auto; padding: 20px; max-width: 640px; color: #333; background: #fff;
    font: 15px/1.8 system-ui, sans-serif; overflow-wrap: anywhere; }
  h1 { margin: 0 0 4px; font-size: 20px; line-height: 1.4; }
  h2 { margin: 24px 0 4px; padding-left: 10px; border-left: 4px solid #31d493; font-size: 16px; }
  p, ul { margin: 8px 0; }
  ul { padding-left: 20px; }
  table { width: 100%; margin: 12px 0; border-collapse: collapse; font-size: 14px; line-height: 1.5; }
  th, td { padding: 10px 8px; border-bottom: 1px solid #e5e5e5; text-align: left; vertical-align: top; }
  th { background: #f7f6f9; font-weight: 500; }
  .number { text-align: right; white-space: nowrap; font-variant-numeric: tabular-nums; }
  .note { color: #767676; font-size: 13px; word-break: keep-all; }
  a { color: #0b8a5a; }
  textarea { box-sizing: border-box; width: 100%; height: 96px; padding: 10px; border: 1px solid #ddd;
    border-radius: 6px; font: inherit; resize: none; }
  button { width: 100%; height: 44px; border: 1px solid #31d493; border-radius: 22px; color: #0b8a5a;
    background: #fff; font: inherit; }
  button:disabled { opacity: 0.5; }
  button.main { margin-top: 12px; color: #fff; background: #31d493; }
  button.link { width: auto; height: auto; padding: 4px 0; border: 0; }
  .photos { display: flex; flex-wrap: wrap; gap: 8px; margin: 8px 0; }
  .photos img { width: 72px; height: 72px; border-radius: 6px; object-fit: cover; }
`;

// The address names a page's section behind "#/", as in "#/clause"; without a name the first one shows.
const showSection = `
  const sections = [...document.querySelectorAll('section')];
  function show() {
    const name = location.hash.match(/^#\\/(\\w*)/)?.[1];
    const shown = sections.find(({ id }) => id === name) ?? sections[0];
    for (const section of sections) section.hidden = section !== shown;
    document.title = shown.querySelector('h1').textContent;
  }
  addEventListener('hashchange', show);
  show();
`;

/**
 * The application's channels, as the pages know them: `GetToken.postMessage('useToken')` asks, and the
 * answer is a call of the page's own function `useToken`.
 */
const channels = `
  const answer = ({ data }) => window[data?.function]?.(data.argument);
  addEventListener('message', (event) => event.source === parent && answer(event));
  // A page at the application's own address has no origin in its sandbox. It is given a port instead.
  const application = origin !== 'null' ? parent : new Promise((resolve) => {
    addEventListener('message', ({ ports: [port] }) => {
      port.onmessage = answer;
      resolve(port);
    }, { once: true });
  });
  for (const channel of ['PickImage', 'GetDeviceInfo', 'previewPDF', 'ShowShareBtn', 'NavigateTo',
    'NavigateToWeb', 'GetToken', 'NavigatorPop', 'alert']) {
    window[channel] = {
      postMessage: async (message) =>
        (await application).postMessage({ channel, message }, { targetOrigin: '*' }),
    };
  }
`;

/** The sandbox gives the page an origin of its own, so that it never reaches the application's storage. */
const page = (sections: string, script = showSection) =>
  open(
    () =>
      new Response(
        `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>青岚财险</title>
<style>${style}</style>
${sections}
<script>${script}</script>
</html>`,
        {
          headers: {
            'Content-Type': 'text/html; charset=utf-8',
            'Content-Security-Policy':
              'sandbox allow-scripts allow-forms allow-top-navigation-to-custom-protocols',
          },
        },
      ),
  );

const privacyPolicy = `<section>
<h1>禾穗通隐私政策</h1>
<p class="note">更新日期：2026年1月5日　生效日期：2026年1月12日</p>
<p>禾穗通是青岚财产保险股份有限公司（以下简称“我们”）提供给农业保险业务员和协保员的移动作业应用。本政策说明我们在您使用禾穗通时如何收集、使用、保存和保护个人信息，以及您享有的权利。请您在使用前仔细阅读。</p>
<h2>一、我们收集哪些信息</h2>
<p>我们只收集完成承保、查勘、理赔等工作所必需的信息：</p>
<ul>
<li>账号信息：您的工号、姓名、手机号和所属机构，用于登录和确认业务权限。</li>
<li>位置信息：在您拍摄水印照片、查看地图或测量地块时获取，用于证明作业地点。</li>
<li>照片：在您拍摄或选择照片后获取，用于标的查验、查勘取证和证件识别。</li>
<li>农户信息：您录入的农户姓名、证件号码、联系方式、银行账户和种养殖情况，用于办理农业保险。</li>
<li>设备信息：设备型号、系统版本和运行异常记录，用于排查故障。</li>
</ul>
<p>位置和相机权限在您使用相应功能时才会申请。拒绝授权不影响您使用其他功能。</p>
<h2>二、我们如何使用信息</h2>
<p>上述信息仅用于办理保险业务、保障账号安全和改进应用质量。我们不会将其用于广告推送，也不会用于与保险业务无关的用途。</p>
<h2>三、我们如何保存信息</h2>
<p>信息保存在中华人民共和国境内。业务资料按照保险监管要求的期限保存，期满后删除或作匿名化处理。您离线录入的内容先保存在本机，联网上传后由我们的业务系统保存。</p>
<h2>四、我们如何共享信息</h2>
<p>除法律法规要求或取得单独同意外，我们不向其他机构提供个人信息。为实现短信验证、地图展示等功能而委托处理的情况，请查看《第三方信息共享清单》。</p>
<h2>五、您的权利</h2>
<p>您可以在“我的”页面查看个人资料、修改密码、清除缓存或撤销隐私政策授权。需要更正、删除个人信息或注销账号时，请联系所属机构的系统管理员，我们将在15个工作日内答复。</p>
<h2>六、政策更新</h2>
<p>本政策发生重大变化时，我们会在应用内提示您重新阅读并确认。</p>
</section>`;

const dataCollection = `<section>
<h1>个人信息收集清单</h1>
<p>以下是禾穗通收集的个人信息、使用场景和目的。未使用相应功能时，我们不会收集该项信息。</p>
<table>
<tr><th>信息</th><th>使用场景</th><th>目的</th></tr>
<tr><td>工号、姓名、手机号、所属机构</td><td>登录、找回密码</td><td>确认身份和业务权限</td></tr>
<tr><td>位置</td><td>水印相机、地图、测亩仪</td><td>记录作业地点、测量地块面积</td></tr>
<tr><td>照片</td><td>标的查验、查勘、证件识别</td><td>留存业务影像资料</td></tr>
<tr><td>农户姓名、证件号码、手机号、住址</td><td>农户信息管理、投保</td><td>订立和履行保险合同</td></tr>
<tr><td>农户银行账户</td><td>投保、理算</td><td>支付赔款</td></tr>
<tr><td>设备型号、系统版本、异常记录</td><td>应用运行期间</td><td>统计使用情况、排查故障</td></tr>
</table>
<p class="note">更新日期：2026年1月5日</p>
</section>`;

const dataSharing = `<section>
<h1>第三方信息共享清单</h1>
<p>为实现下列功能，我们委托专业机构处理必要的信息，并通过协议要求其采取保密和安全措施，不得用于其他用途。</p>
<table>
<tr><th>接收方</th><th>信息</th><th>目的</th></tr>
<tr><td>地图数据服务机构</td><td>查询的行政区划、地块位置</td><td>提供地图和影像</td></tr>
<tr><td>短信服务机构</td><td>手机号</td><td>发送验证码和承保核实短信</td></tr>
<tr><td>证件识别服务机构</td><td>身份证照片</td><td>识别证件上的文字</td></tr>
<tr><td>异常监测服务机构</td><td>设备型号、系统版本、异常记录</td><td>分析应用故障</td></tr>
<tr><td>农业保险监管信息平台</td><td>保单和赔案信息</td><td>履行法定报送义务</td></tr>
</table>
<p class="note">更新日期：2026年1月5日</p>
</section>`;

const clause = `<section id="clause">
<h1>禾穗通用户服务协议</h1>
<p class="note">更新日期：2026年1月5日</p>
<p>欢迎使用禾穗通。本协议由您与青岚财产保险股份有限公司（以下简称“我们”）订立。您勾选同意并登录，即表示已阅读并接受本协议的全部内容。</p>
<h2>一、服务内容</h2>
<p>禾穗通为我们的业务员和协保员提供投保录入、标的查验、保单查询、现场查勘、理算和核赔等移动作业功能。您可使用的功能由所属机构授予的权限决定。</p>
<h2>二、账号使用</h2>
<p>账号仅限本人使用，不得出借、转让或与他人共用。请妥善保管密码并定期修改。发现账号被他人使用时，请立即修改密码并告知所属机构。</p>
<h2>三、作业要求</h2>
<ul>
<li>录入的农户、标的和损失信息应当真实、完整，并经农户本人确认。</li>
<li>查验和查勘照片应当在现场拍摄，不得翻拍、拼接或修改水印。</li>
<li>离线录入的资料应当在恢复网络后及时上传。上传前请勿清除离线缓存。</li>
</ul>
<h2>四、信息保密</h2>
<p>您在作业中接触到的农户个人信息和业务资料，仅可用于办理保险业务。离职或调岗后，您仍负有保密义务。</p>
<h2>五、责任说明</h2>
<p>因网络中断、设备故障或不可抗力造成服务暂停时，我们会尽快恢复。因提供虚假资料或违规使用账号造成的损失，由行为人依法承担责任。</p>
<h2>六、协议变更</h2>
<p>我们可能根据业务需要修改本协议，并在应用内公布。您不同意修改内容的，可以停止使用并申请注销账号。</p>
</section>`;

const operationSummary = `<section id="operationSummary">
<h1>经营概况</h1>
<p class="note">泽安支公司　截至2026年6月30日</p>
<h2>承保</h2>
<table>
<tr><th>险种</th><th class="number">承保数量</th><th class="number">保费（万元）</th></tr>
<tr><td>水稻完全成本保险</td><td class="number">38.62万亩</td><td class="number">1,544.80</td></tr>
<tr><td>小麦完全成本保险</td><td class="number">35.17万亩</td><td class="number">1,055.10</td></tr>
<tr><td>能繁母猪养殖保险</td><td class="number">1.24万头</td><td class="number">111.60</td></tr>
<tr><td>大棚蔬菜种植保险</td><td class="number">0.86万亩</td><td class="number">172.00</td></tr>
<tr><th>合计</th><th></th><th class="number">2,883.50</th></tr>
</table>
<h2>理赔</h2>
<table>
<tr><th>指标</th><th class="number">本年累计</th></tr>
<tr><td>报案件数</td><td class="number">1,286件</td></tr>
<tr><td>已决件数</td><td class="number">1,173件</td></tr>
<tr><td>已决赔款</td><td class="number">1,022.46万元</td></tr>
<tr><td>受益农户</td><td class="number">9,418户次</td></tr>
<tr><td>件数结案率</td><td class="number">91.21%</td></tr>
</table>
</section>`;

const face = `<section id="face">
<h1>人脸识别</h1>
<p>报案号 <span id="registno"></span></p>
<p>请被保险人本人正对手机屏幕，保持面部光线充足，确认赔款信息后开始识别。</p>
<button class="main" id="recognise">开始人脸识别</button>
<p id="result" role="status"></p>
<p class="note">样例环境不拍摄人脸，点击后直接通过。</p>
</section>`;

const recogniseFace = `
  const [button, result] = ['recognise', 'result'].map((id) => document.getElementById(id));
  const registno = new URLSearchParams(location.hash.split('?')[1]).get('registno');
  document.getElementById('registno').textContent = registno;
  button.addEventListener('click', async () => {
    button.disabled = true;
    try {
      const reply = await (await fetch('face', { method: 'POST', body: JSON.stringify({ registno }) })).json();
      result.textContent = reply.rtnMsg;
    } catch {
      result.textContent = '识别失败，请稍后重试';
      button.disabled = false;
    }
  });
`;

const complaint = `<section id="vlqComplaint">
<h1>非法金融活动举报</h1>
<p>非法集资、非法放贷、冒用保险公司名义销售理财产品等行为，严重损害农户利益。如果您在工作中发现相关线索，请及时举报。</p>
<h2>哪些情形可以举报</h2>
<ul>
<li>以“保本高息”“内部额度”为名，向农户募集资金。</li>
<li>冒充我公司工作人员收取保费，或者出具虚假保单。</li>
<li>以代办理赔、代理退保为名，收取手续费或者索要银行卡和密码。</li>
<li>以提供惠农补贴为名，诱导农户办理贷款。</li>
</ul>
<h2>在线举报</h2>
<p>请写明事情发生的时间、地点和经过，以及涉及的单位或人员。合同、收据、转账记录等材料可以拍照上传。</p>
<form id="complaint">
<textarea id="content" aria-label="举报内容" placeholder="请输入举报内容"></textarea>
<div class="photos" id="photos"></div>
<button type="button" id="pick">添加照片</button>
<button class="main">提交举报</button>
</form>
<p class="note">我们对举报人的身份和举报内容严格保密。未登录时提交的举报为匿名举报。</p>
<h2>更多帮助</h2>
<ul>
<li><button type="button" class="link" id="leaflet">《防范非法集资须知》</button></li>
<li><button type="button" class="link" id="service">联系公司客服</button></li>
<li><button type="button" class="link" id="authority">国家金融监督管理总局网站</button></li>
<li>银行保险消费者投诉维权热线 <a href="tel:12378">12378</a></li>
</ul>
</section>`;

const sendComplaint = `
  GetDeviceInfo.postMessage('');
  ShowShareBtn.postMessage('0');
  const byId = (id) => document.getElementById(id);
  const photos = [];
  const onTap = (id, action) => byId(id).addEventListener('click', action);

  onTap('pick', () => PickImage.postMessage('addPhoto'));
  function addPhoto(base64) {
    photos.push(base64);
    const image = new Image();
    image.src = 'data:;base64,' + base64;
    image.alt = '照片' + photos.length;
    byId('photos').append(image);
  }

  byId('complaint').addEventListener('submit', (event) => {
    event.preventDefault();
    GetToken.postMessage('send');
  });
  async function send(token) {
    const body = JSON.stringify({ token, content: byId('content').value.trim(), photos });
    try {
      const reply = await (await fetch('complaint', { method: 'POST', body })).json();
      alert.postMessage(reply.rtnMsg);
      if (reply.rtnCode === '0000') NavigatorPop.postMessage('');
    } catch {
      alert.postMessage('提交失败，请稍后重试');
    }
  }

  onTap('leaflet', () => previewPDF.postMessage(JSON.stringify({ url: new URL('leaflet.pdf', location.href).href })));
  onTap('service', () => NavigateTo.postMessage(JSON.stringify({ url: '/about_us/' })));
  onTap('authority', () => NavigateToWeb.postMessage('https://www.nfra.gov.cn/'));
`;

const leaflet = `防范非法集资须知

一、不轻信“保本高息”“内部额度”等宣传。
二、不向个人账户转账购买理财产品。
三、投保时核对保险公司名称，索取正式保单。
四、不向他人提供银行卡、密码和短信验证码。
五、发现可疑线索，及时向公司或公安机关举报。

青岚财产保险股份有限公司`;

const measuring = `<section>
<h1>测亩仪</h1>
<h2>当前位置</h2>
<p id="position"></p>
<p class="note">样例环境没有地图影像，暂不能测量。</p>
</section>`;

const showPosition = `
  document.title = '测亩仪';
  const position = new URLSearchParams(location.hash.split('?')[1]);
  const latitude = position.get('latitude');
  const longitude = position.get('longitude');
  document.getElementById('position').textContent =
    latitude && longitude ? '北纬 ' + latitude + '，东经 ' + longitude : '未获取到位置，请检查定位是否开启。';
`;

const documents = '/cms/uploads/15/internet-static/wyx-ovk/html';

export const webPages: Endpoints = {
  [`GET ${documents}/ovk_privacy_policy.html`]: page(privacyPolicy),
  [`GET ${documents}/ovk-privacy-data-collection.html`]: page(dataCollection),
  [`GET ${documents}/ovk-third-party-data-sharing.html`]: page(dataSharing),
  'GET /app/proposal/fieldline-web/apps/': page(
    clause + operationSummary + face,
    showSection + recogniseFace,
  ),
  'GET /app/common/activity/': page(complaint, channels + showSection + sendComplaint),
  'GET /app/common/activity/leaflet.pdf': open(() => new Response(writePdf([leaflet]))),
  'POST /app/common/activity/complaint': open(({ body, state }) => {
    const { token, content, photos } = body;
    if (content) state.complaints.push({ content, photos, userCode: state.tokens.get(token) });
    const reply = content ? { ...succeeded, rtnMsg: '举报已提交' } : refuse('请输入举报内容');
    // The page's sandbox makes it a stranger here.
    return Response.json(reply, { headers: { 'Access-Control-Allow-Origin': '*' } });
  }),
  'GET /app/agriculture/ovk-map/': page(measuring, showPosition),
};
