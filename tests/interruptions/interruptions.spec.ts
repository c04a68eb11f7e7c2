// Every change that the application makes at the gateway, cut off in each way that a weak signal or an
// ended page can: whatever happens, in the end it is there once and whole.
import type { Locator, Page } from 'playwright/test';
import type { State } from '../../gateway';
import { expect } from '../journeys/application';
import {
  atRest,
  choose,
  chooseArea,
  choosePhoto,
  confirm,
  fill,
  goOn,
  inTheField,
  openTab,
  openTile,
  press,
  row,
  screen,
  startWork,
  tab,
  tap,
} from '../journeys/steps';
import { test, type WeakSignal } from './weak_signal';

test.use(inTheField);

interface Road {
  /** How the address of the call ends that makes the change. */
  call: string;
  /** From the workbench to where it is made. */
  open: (page: Page) => Promise<void>;
  /** What the user enters, which outlives the page. */
  enter?: (page: Page) => Promise<void>;
  /** Whether nothing is left to do once the gateway has done it. */
  isFinal?: boolean;
  /** Whether the application asks before it brings back what was entered. */
  asks?: boolean;
  /** From what was entered, or has come back, to the button. */
  reach?: (page: Page) => Promise<void>;
  /** What a user does before each tap on the button. */
  prepare?: (page: Page) => Promise<void>;
  /** What is tapped to make it, as long as it can be made. */
  button: (page: Page) => Locator;
}

/** The card of a list that has this text. */
const card = (page: Page, text: string | RegExp) =>
  screen(page).locator('[class*=_card_]').filter({ hasText: text }).first();

const onCard = (text: string, name: string) => (page: Page) =>
  card(page, text).getByRole('button', { name, exact: true });

const onScreen = (name: string) => (page: Page) =>
  screen(page).getByRole('button', { name, exact: true }).first();

const map = (page: Page) => page.frameLocator('iframe');

const onMap = (name: string) => (page: Page) =>
  map(page).getByRole('button', { name, exact: true });

const findProposals = async (page: Page) => {
  await openTile(page, '投保管理');
  await press(page, '投保单查询');
  await press(page, '筛选');
  await press(page, '查询');
};

const openInspection = async (page: Page) => {
  await openTile(page, '标的查验');
  await press(page, '验标');
};

const openSurvey = async (page: Page) => {
  await openTile(page, '查勘');
  await tap(page, page.getByRole('tab', { name: '处理中' }));
  await press(page, '查勘');
};

const openCase = (tile: string) => async (page: Page) => {
  await openTile(page, tile);
  await openTab(page, '处理中');
  await press(page, '编辑');
};

const roads: Record<string, Road> = {
  'a new farmer': {
    call: 'saveAppCustomerInfo',
    open: async (page) => {
      await openTile(page, '农户信息管理');
      await press(page, '新增个人农户');
    },
    enter: async (page) => {
      for (const title of ['证件类型', '性别', '职业', '是否建档立卡户', '是否贫困户'])
        await choose(page, title);
      await fill(page, {
        姓名: '沈桂芳',
        证件号码: '320832196805123427',
        手机号码: '13852310946',
        详细地址: '三组12号',
      });
      await chooseArea(page, '通讯地址');
      await press(page, '下一步');
      await choose(page, '银行大类');
      const account = { 收款人户名: '沈桂芳', '收款人账号/卡号': '6230662034512345678' };
      await fill(page, { 开户银行: '泽安农商银行', ...account });
      await press(page, '下一步');
      await press(page, '新增');
      await chooseArea(page, '投保行政区划');
      const plot = { 地块编号: 'XW-031', 地块名称: '北圩田', 地块投保面积: '6.5', 组别: '三组' };
      await fill(page, plot);
      await choose(page, '计量单位');
    },
    reach: (page) => press(page, '3 标的信息'),
    button: onScreen('保存'),
  },
  'a corrected farmer': {
    call: 'saveAppCustomerInfo',
    open: async (page) => {
      await openTile(page, '农户信息管理');
      await press(page, '修改');
    },
    enter: (page) => fill(page, { 手机号码: '13951230007' }),
    reach: (page) => press(page, '3 标的信息'),
    button: onScreen('保存'),
  },
  'a deleted farmer': {
    call: 'deleteAppCustomerInfo',
    open: (page) => openTile(page, '农户信息管理'),
    button: onCard('周德贵', '删除'),
  },
  'a new temporary record': {
    call: 'certificateOfCertificateSave',
    open: async (page) => {
      await openTile(page, '暂存单管理');
      await press(page, '新增');
    },
    enter: async (page) => {
      await tap(page, row(page, '投保行政区划'));
      for (const name of ['江苏省', '淮安市', '泽安县', '稻香镇', '新圩村']) {
        await page.getByRole('dialog').getByRole('button', { name }).last().tap();
      }
      await confirm(page);
      for (const title of ['险种大类', '险种 请选择']) await choose(page, title);
      await fill(page, { 投保人: '沈桂芳' });
    },
    button: onScreen('暂存'),
  },
  'a corrected temporary record': {
    call: 'certificateOfCertificateSave',
    open: async (page) => {
      await openTile(page, '暂存单管理');
      await tap(page, onCard('T3208322026000092', '编辑')(page));
    },
    enter: (page) => fill(page, { 投保人: '王宝森' }),
    button: onScreen('暂存'),
  },
  'a deleted temporary record': {
    call: 'findProposalDelete',
    open: (page) => openTile(page, '暂存单管理'),
    button: onCard('胡建国', '删除'),
  },
  'a corrected draft of a proposal': {
    call: 'saveProposal',
    open: async (page) => {
      await findProposals(page);
      await tap(page, screen(page).getByText('T3208322026000118'));
    },
    enter: (page) => fill(page, { 请输入数据采集依据: '按确权面积' }),
    button: onScreen('暂存'),
  },
  'a renewed policy': {
    isFinal: true,
    call: 'saveProposal',
    open: async (page) => {
      await openTile(page, '投保管理');
      await press(page, '一键续保');
      await tap(page, screen(page).getByRole('button', { name: '一键续保' }).first());
    },
    enter: async (page) => {
      await tap(page, row(page, '分户信息'));
      await fill(page, { 请输入客户姓名: '徐兰英' });
      await press(page, '搜索');
      await expect(row(page, '投保标的')).toHaveCount(1);
      await tap(page, row(page, '投保标的'));
      await tap(page, page.getByText('DT-0031'));
      await press(page, '确定');
      await tap(page, screen(page).getByRole('heading', { name: '徐兰英' }));
      await press(page, '确定');
      await press(page, '开始录单');
      await fill(page, { 请输入数据采集依据: '实地测量' });
    },
    reach: async (page) => {
      await goOn(page, '投保人');
      await press(page, '下一步');
      await press(page, '计算');
      await expect(screen(page)).toContainText(/总保险费\(元\)[1-9]/);
    },
    button: onScreen('暂存'),
  },
  'a proposal handed in': {
    call: 'submitUnderwrittenQuery',
    open: findProposals,
    button: onCard('1313208322026000121', '提交核保'),
  },
  'a proposal taken back': {
    call: 'findBeUnderwrittenCancel',
    open: findProposals,
    button: onCard('1313208322026000124', '撤回'),
  },
  'a deleted proposal': {
    call: 'findProposalDelete',
    open: findProposals,
    button: onCard('1313208322026000121', '删除'),
  },
  'an underwriting decision': {
    isFinal: true,
    call: 'newUnderWritingSubmit',
    open: async (page) => {
      await openTile(page, '核保管理');
      await tap(page, screen(page).getByText('1313208322026000128'));
      await screen(page).getByLabel('请输入备注').last().fill('同意承保');
    },
    button: onScreen('审核通过'),
  },
  'a proposal sent back by the underwriters': {
    isFinal: true,
    call: 'newUnderWritingSubmit',
    open: async (page) => {
      await openTile(page, '核保管理');
      await tap(page, screen(page).getByText('1313208322026000128'));
      await screen(page).getByLabel('请输入备注').last().fill('请填写数据采集依据');
    },
    button: onScreen('下发修改'),
  },
  'a text message to farmers': {
    call: 'getIssueCode',
    open: async (page) => {
      await openTile(page, '投保管理');
      await press(page, '短信验证');
    },
    prepare: async (page) => {
      const household = page.getByRole('checkbox', { name: '1313208322026000120' });
      await page.getByRole('checkbox').first().waitFor();
      if ((await household.isVisible()) && !(await household.isChecked())) await household.tap();
    },
    button: onScreen('发送短信'),
  },
  'a publicity': {
    call: 'getInsurePublicity',
    open: (page) => openTile(page, '公示查询'),
    button: (page) =>
      card(page, /1313208322026000120.*未发起/).getByRole('button', { name: '发起公示' }),
  },
  'a closed premium order': {
    call: 'closeWaitPayInfo',
    open: (page) => openTile(page, '自缴单管理'),
    button: onCard('1313208322026000129', '关闭'),
  },
  'a photo of what is insured': {
    call: 'savePrpmaterial',
    open: openInspection,
    enter: async (page) => {
      await press(page, '添加 标的全景照片');
      await choosePhoto(page);
    },
    asks: false,
    // The outcome of a run is shown for two seconds.
    prepare: (page) => page.waitForTimeout(2100),
    button: onScreen('上传'),
  },
  'a deleted photo of what is insured': {
    call: 'savePrpmaterial',
    open: openInspection,
    prepare: (page) => page.waitForTimeout(500),
    button: (page) => page.getByRole('button', { name: '删除 标的全景照片' }),
  },
  'a survey': {
    call: 'saveCheckInfoToApp',
    open: openSurvey,
    enter: (page) => fill(page, { 预估金额: '14000' }),
    button: onScreen('暂存'),
  },
  'a registration': {
    call: 'saveClaimInfo',
    open: openCase('立案'),
    enter: (page) => fill(page, { 预计给付金额: '2718.28' }),
    button: onScreen('暂存'),
  },
  'a registration taken back': {
    call: 'submitCancel',
    open: async (page) => {
      await openTile(page, '立案');
      await openTab(page, '已处理');
    },
    button: onCard('43208322026000014', '撤回'),
  },
  'an adjustment': {
    call: 'saveAdjustment',
    open: openCase('理算'),
    enter: (page) => fill(page, { 损失程度: '37.25' }),
    button: onScreen('暂存'),
  },
  'an adjustment taken back': {
    call: 'cancelAjustment',
    open: async (page) => {
      await openTile(page, '理算');
      await openTab(page, '已处理');
    },
    button: onCard('43208322026000009', '撤回'),
  },
  'an approved compensation': {
    isFinal: true,
    call: 'actualCompensate/save',
    open: async (page) => {
      await openTile(page, '核赔');
      await tap(page, screen(page).getByText('63208322026000009'));
      await fill(page, { 请输入备注: '同意赔付' });
    },
    button: onScreen('审核通过'),
  },
  'an application for another approver': {
    call: 'saveApplication',
    open: async (page) => {
      await openTile(page, '核赔');
      // Who opens a task has taken it.
      const task = screen(page).getByText('63208322026000009');
      await atRest(page);
      if (!(await task.isVisible())) await tap(page, page.getByRole('tab', { name: '处理中' }));
      await tap(page, task);
      await press(page, '申请改派');
    },
    enter: (page) => fill(page, { 请输入申请改派原因: '外出参加培训' }),
    button: onScreen('确认'),
  },
  'a plot': {
    call: 'save-plot',
    open: async (page) => {
      await openTile(page, '标的查验');
      await tap(page, onCard('T3208322026000119', '绘制地块')(page));
      await map(page)
        .getByText(/共\d+块|是否继续/)
        .first()
        .waitFor();
      const yes = onMap('确定')(page);
      if (await yes.isVisible()) await yes.tap();
    },
    enter: async (page) => {
      await onMap('绘制地块')(page).tap();
      for (const [x, y] of [
        [156, 208],
        [216, 208],
        [216, 334],
      ] as const) {
        await map(page).locator('.ol-viewport').tap({ position: { x, y } });
      }
    },
    asks: false,
    reach: async (page) => {
      const done = onMap('完成')(page);
      if (await done.isVisible()) await done.tap();
    },
    button: onMap('保存'),
  },
  'a photo of a loss': {
    call: 'savePrplcertifyImgList',
    open: openSurvey,
    enter: async (page) => {
      await press(page, '添加 现场查勘照片');
      await choosePhoto(page);
    },
    asks: false,
    prepare: (page) => page.waitForTimeout(2100),
    button: onScreen('上传'),
  },
  'a quick claim': {
    call: 'saveQuickClaim',
    open: async (page) => {
      await openTile(page, '小额快赔');
      await tap(page, onCard('43208312026000005', '编辑')(page));
    },
    enter: (page) => fill(page, { 预估金额: '1500' }),
    button: onScreen('暂存'),
  },
  'a quick claim given up': {
    call: 'updateValidStatus',
    open: (page) => openTile(page, '小额快赔'),
    button: onCard('43208312026000005', '放弃'),
  },
};

const interruptions = [
  // Tells what the others have to lead to.
  'none',
  'call cut off',
  'answer lost',
  'answer lost, page ended',
  'page ended before',
] as const;
type Interruption = (typeof interruptions)[number];

/** What the gateway has, without what is new each time. */
function recordsOf(state: State): Record<string, unknown> {
  const { tokens, captchas, smsCodes, files, usageEvents, users, mapSignal, ...others } = state;
  // Those of proposals that aren't saved are asked for again.
  const { householdLists, ...records } = others;
  const text = JSON.stringify(records, (_, value) =>
    value instanceof Map ? [...value.values()] : value || undefined,
  );
  const plain = text
    .replace(/\d{4}-\d\d-\d\d[ T]\d\d:\d\d(:\d\d(\.\d+)?)?/g, 'a moment')
    .replace(/F?[0-9a-f]{32}|[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}/g, 'an id')
    .replace(/(?<=[\D])(17|18|20)\d{11,12}(?=\D)/g, 'a moment');
  return JSON.parse(plain);
}

/** Where two values differ, with what stands there. */
function differences(a: unknown, b: unknown, path = ''): string[] {
  if (JSON.stringify(a) === JSON.stringify(b)) return [];
  if (typeof a !== 'object' || typeof b !== 'object' || !a || !b) {
    return [`${path}: ${JSON.stringify(a)?.slice(0, 80)} / ${JSON.stringify(b)?.slice(0, 80)}`];
  }
  const names = new Set([...Object.keys(a), ...Object.keys(b)]);
  const fields = (value: object, name: string) => (value as Record<string, unknown>)[name];
  return [...names].flatMap((name) =>
    differences(fields(a, name), fields(b, name), `${path}.${name}`),
  );
}

/** Starts the application anew, as after the phone needed its memory. */
async function restart(page: Page) {
  await page.reload();
  await tap(page, tab(page, '工作台'));
}

/** Agrees to whatever is asked. */
async function agree(page: Page) {
  const yes = page.getByRole('dialog').getByRole('button', { name: /^(确定|是同一份)$/ });
  do {
    await page.waitForTimeout(300);
    await atRest(page);
    if (await yes.last().isVisible()) await yes.last().tap();
  } while (await page.getByRole('dialog').last().isVisible());
}

async function travel(page: Page, signal: WeakSignal, road: Road, interruption: Interruption) {
  const reopen = async () => {
    // What was typed a moment ago lies on the phone by now.
    await page.waitForTimeout(1100);
    await restart(page);
    await road.open(page);
    const question = page.getByRole('dialog', { name: '是否恢复上次未保存的内容？' });
    if (interruption === 'page ended before' && road.asks !== false) await question.waitFor();
    await agree(page);
    await road.reach?.(page);
  };
  const send = async () => {
    await tap(page, road.button(page));
    await agree(page);
  };

  await road.open(page);
  await road.enter?.(page);
  await road.reach?.(page);
  await road.prepare?.(page);
  if (interruption === 'page ended before') await reopen();
  if (interruption === 'none' || interruption === 'page ended before') return send();

  const broken = signal.breakNext({ path: road.call, arrives: interruption !== 'call cut off' });
  await send();
  await broken;
  await agree(page);
  if (interruption === 'answer lost, page ended' && !road.isFinal) await reopen();
  await road.prepare?.(page);
  // If it isn't there any more, the user sees that nothing is left to do.
  if (await road.button(page).isVisible()) {
    await road
      .button(page)
      .tap({ timeout: 5000 })
      .catch(() => {});
  }
}

for (const [name, road] of Object.entries(roads)) {
  test(name, async ({ page, signal }) => {
    await startWork(page, 'lihua');
    let expected: unknown;
    for (const interruption of interruptions) {
      if (interruption === 'page ended before' && !road.enter) continue;
      await test.step(interruption, async () => {
        signal.reset();
        const before = recordsOf(signal.state);
        const changesSince = async (records: unknown) => {
          await agree(page);
          return differences(records, recordsOf(signal.state)).slice(0, 9);
        };
        await travel(page, signal, road, interruption);
        if (!expected) {
          await expect.poll(() => changesSince(before)).not.toEqual([]);
          expected = recordsOf(signal.state);
        }
        await expect.poll(() => changesSince(expected)).toEqual([]);
        await forgetEntries(page);
        await restart(page);
      });
    }
  });
}

/** Of a record that the user didn't open again. */
const forgetEntries = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        indexedDB.open('boxes').onsuccess = ({ target }) => {
          const { result: boxes } = target as IDBOpenDBRequest;
          const entries = boxes.transaction('entries', 'readwrite').objectStore('entries');
          entries.getAllKeys().onsuccess = (event) => {
            for (const key of (event.target as IDBRequest<IDBValidKey[]>).result) {
              if (String(key).includes('UNSAVED_')) entries.delete(key);
            }
            entries.transaction.oncomplete = () => {
              boxes.close();
              resolve();
            };
          };
        };
      }),
  );
