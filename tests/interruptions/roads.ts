// Where each change is made that the application makes at the gateway.
import type { Locator, Page } from 'playwright/test';
import type { State } from '../../gateway';
import { calls } from '../../map/gateway_calls';
import { type Change, pathOf } from '../../src/services/api/api';
import { expect } from '../journeys/application';
import {
  atRest,
  button,
  choose,
  chooseArea,
  choosePhoto,
  collectOffline,
  confirm,
  fill,
  goOn,
  openOffline,
  openTab,
  openTile,
  prepareOffline,
  press,
  row,
  screen,
  tap,
} from '../journeys/steps';

export interface Road {
  /** Where the gateway takes the change. */
  path: string;
  /** What is otherwise at the gateway than in the sample data. */
  arrange?: (state: State) => void;
  /** From the workbench to where it is made. */
  open: (page: Page) => Promise<void>;
  /** What the user enters, which outlives the page. */
  enter?: (page: Page) => Promise<void>;
  /** Whether the application asks before it brings back what was entered. */
  asks?: boolean;
  /** From what was entered, or has come back, to the button. */
  reach?: (page: Page) => Promise<void>;
  /** What a user does before each tap on the button. */
  prepare?: (page: Page) => Promise<void>;
  /** What is tapped to make it, as long as it can be made. */
  button: (page: Page) => Locator;
  /** What is tapped after that, besides agreeing to what is asked. */
  afterwards?: (page: Page) => Promise<void>;
  /** Where the button still is once the gateway has done it: everywhere, unless said otherwise. */
  remains?: 'on the open screen' | 'nowhere';
}

/** Agrees to whatever is asked. */
export async function agree(page: Page) {
  const yes = page.getByRole('dialog').getByRole('button', { name: /^(确定|恢复|是同一份)$/ });
  do {
    await page.waitForTimeout(300);
    await atRest(page);
    if (await yes.last().isVisible()) await yes.last().tap();
  } while (await page.getByRole('dialog').last().isVisible());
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

const underwrite = (remark: string) => async (page: Page) => {
  await openTile(page, '核保管理');
  await tap(page, screen(page).getByText('1313208322026000128'));
  await screen(page).getByLabel('请输入备注').last().fill(remark);
};

/** Opens a task of the approvers of claims, and says something about it. */
const openTask = (number: string) => async (page: Page) => {
  await openTile(page, '核赔');
  await tap(page, screen(page).getByText(number));
  await fill(page, { 请输入备注: '已核实' });
};

/** Leaves only this claim at the gateway, so that its task is on the first page. */
const keepClaim = (state: State, number: string) => {
  state.claims = state.claims.filter(({ registno }) => registno.slice(1) === number.slice(1));
  return state.claims[0]!;
};

/** A decision of theirs. */
const decision = (change: Change, number: string, name = '审核通过'): Road => ({
  path: pathOf(change),
  arrange: (state) => void keepClaim(state, number),
  open: openTask(number),
  button: onScreen(name),
  remains: 'on the open screen',
});

/** Leaves a task that has opened for the list, which alone has tabs. */
const returnToList = async (page: Page) => {
  await atRest(page);
  if (!(await screen(page).getByRole('tab').first().isVisible())) await press(page, '返回');
};

/** Selects photos, to do something with all of them. */
const selectPhotos = async (page: Page) => {
  await atRest(page);
  if (await button(page, '批量操作').isVisible()) await press(page, '批量操作');
};

const fileAs = (type: string) => async (page: Page) => {
  await press(page, '批量调整类型');
  await tap(page, page.getByRole('dialog').getByText(type));
};

const openQuickClaim = async (page: Page) => {
  await openTile(page, '小额快赔');
  await tap(page, onCard('43208312026000005', '编辑')(page));
};

const openQuickPhotos = async (page: Page) => {
  await openQuickClaim(page);
  await press(page, '影像资料');
};

/** Files a photo of the loss whose survey is open. */
const filePhoto = ({ photos }: State) => {
  const businessno = '43208322026000026';
  photos.push({ ...photos[0]!, businessno, fileId: 'F1', typecode: 'Z092', serialno: 1 });
};

const openCase = (tile: string) => async (page: Page) => {
  await openTile(page, tile);
  await openTab(page, '处理中');
  await press(page, '编辑');
};

export const roads: Record<string, Road> = {
  'a new farmer': {
    path: pathOf('SAVE_CUSTOMER'),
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
    path: pathOf('SAVE_CUSTOMER'),
    open: async (page) => {
      await openTile(page, '农户信息管理');
      await press(page, '修改');
    },
    enter: (page) => fill(page, { 手机号码: '13951230007' }),
    reach: (page) => press(page, '3 标的信息'),
    button: onScreen('保存'),
  },
  'a deleted farmer': {
    path: pathOf('DELETE_CUSTOMER'),
    open: (page) => openTile(page, '农户信息管理'),
    button: onCard('周德贵', '删除'),
    remains: 'nowhere',
  },
  'a proposal collected offline': {
    path: pathOf('SAVE_OFFLINE'),
    open: async (page) => {
      await openOffline(page);
      await atRest(page);
      if (await row(page, '请选择行政区划').isVisible()) await prepareOffline(page);
    },
    enter: async (page) => {
      await collectOffline(page);
      await page.reload();
      await openOffline(page);
    },
    asks: false,
    reach: (page) => tap(page, row(page, '承保数据上传')),
    button: (page) =>
      page.getByRole('region', { name: '上传' }).getByRole('button', { name: '上传' }),
  },
  'a new temporary record': {
    path: pathOf('TEMPORARY_SAVE'),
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
    path: pathOf('TEMPORARY_SAVE'),
    open: async (page) => {
      await openTile(page, '暂存单管理');
      await tap(page, onCard('T3208322026000092', '编辑')(page));
    },
    enter: (page) => fill(page, { 投保人: '王宝森' }),
    button: onScreen('暂存'),
  },
  'a deleted temporary record': {
    path: pathOf('TEMPORARY_DELETE'),
    open: (page) => openTile(page, '暂存单管理'),
    button: onCard('胡建国', '删除'),
    remains: 'nowhere',
  },
  'a corrected draft of a proposal': {
    path: pathOf('SAVE_PROPOSAL'),
    open: async (page) => {
      await findProposals(page);
      await tap(page, screen(page).getByText('T3208322026000118'));
    },
    enter: (page) => fill(page, { 请输入数据采集依据: '按确权面积' }),
    button: onScreen('暂存'),
  },
  'a renewed policy': {
    remains: 'on the open screen',
    path: pathOf('SAVE_PROPOSAL'),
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
    path: pathOf('SUBMIT_UNDERWRITTEN'),
    open: findProposals,
    button: onCard('1313208322026000121', '提交核保'),
    remains: 'nowhere',
  },
  'a proposal taken back': {
    path: pathOf('CANCEL_PROPOSAL'),
    open: findProposals,
    button: onCard('1313208322026000124', '撤回'),
    remains: 'nowhere',
  },
  'a deleted proposal': {
    path: pathOf('DELETEPROPOSAL'),
    open: findProposals,
    button: onCard('1313208322026000121', '删除'),
    remains: 'nowhere',
  },
  'a taken proposal': {
    path: pathOf('RECEIVE_ORABANDONTASK'),
    open: (page) => openTile(page, '核保管理'),
    prepare: returnToList,
    button: (page) => screen(page).getByText('1313208322026000128'),
    remains: 'nowhere',
  },
  'an underwriting decision': {
    path: pathOf('SUBMIT_UNDERWRITING_TREATMENT_NEW'),
    open: underwrite('同意承保'),
    button: onScreen('审核通过'),
    remains: 'on the open screen',
  },
  'a proposal sent back by the underwriters': {
    path: pathOf('SUBMIT_UNDERWRITING_TREATMENT'),
    arrange: ({ switches }) => {
      switches['AgriUnderWriteSwitch PCApp'] = '0';
    },
    open: underwrite('请填写数据采集依据'),
    button: onScreen('下发修改'),
    remains: 'on the open screen',
  },
  'a text message to farmers': {
    path: pathOf('GET_ISSUE_CODE'),
    open: async (page) => {
      await openTile(page, '投保管理');
      await press(page, '短信验证');
    },
    button: (page) => page.getByRole('checkbox', { name: '1313208322026000120' }),
    afterwards: (page) => press(page, '发送短信'),
    remains: 'nowhere',
  },
  'a confirmation by text message': {
    path: pathOf('SAVE_ISSUE_CODE'),
    open: async (page) => {
      await openTile(page, '投保管理');
      await press(page, '短信验证');
      await tap(page, page.getByRole('tab', { name: '已发送' }));
      await card(page, '1313208322026000126').getByLabel('验证码').fill('246810');
    },
    button: onCard('1313208322026000126', '验证'),
  },
  'a publicity': {
    path: pathOf('PUBLICITY_PROCESSING'),
    open: (page) => openTile(page, '公示查询'),
    button: (page) =>
      card(page, /1313208322026000120.*未发起/).getByRole('button', { name: '发起公示' }),
    remains: 'nowhere',
  },
  'a closed premium order': {
    path: pathOf('CLOSE_PREMIUM'),
    open: (page) => openTile(page, '自缴单管理'),
    button: onCard('1313208322026000129', '关闭'),
    remains: 'nowhere',
  },
  'a photo of what is insured': {
    path: pathOf('FILE_SAVE'),
    open: openInspection,
    enter: async (page) => {
      await press(page, '添加 标的全景照片');
      await choosePhoto(page);
    },
    asks: false,
    // The outcome of a run is shown for two seconds.
    prepare: (page) => page.waitForTimeout(2100),
    button: onScreen('上传'),
    remains: 'nowhere',
  },
  'a deleted photo of what is insured': {
    path: pathOf('FILE_SAVE'),
    open: openInspection,
    prepare: (page) => page.waitForTimeout(500),
    button: (page) => page.getByRole('button', { name: '删除 标的全景照片' }),
    remains: 'nowhere',
  },
  'a photo of what is insured, filed as another': {
    path: pathOf('CHANGEMATERIATYPE'),
    open: openInspection,
    prepare: selectPhotos,
    button: (page) => button(page, '标的全景照片 1/1'),
    afterwards: fileAs('标的近景照片'),
    remains: 'nowhere',
  },
  'a survey': {
    path: pathOf('SAVE_CHECK_INFO'),
    open: openSurvey,
    enter: (page) => fill(page, { 预估金额: '14000' }),
    button: onScreen('暂存'),
  },
  'a registration': {
    path: pathOf('SAVECLAIMINFO'),
    open: openCase('立案'),
    enter: (page) => fill(page, { 预计给付金额: '2718.28' }),
    button: onScreen('暂存'),
  },
  'a registration taken back': {
    path: pathOf('FILINGCASE_CANCEL'),
    open: async (page) => {
      await openTile(page, '立案');
      await openTab(page, '已处理');
    },
    button: onCard('43208322026000014', '撤回'),
    remains: 'nowhere',
  },
  'an adjustment': {
    path: pathOf('SAVEAJUSTMENT'),
    open: openCase('理算'),
    enter: (page) => fill(page, { 损失程度: '37.25' }),
    button: onScreen('暂存'),
  },
  'an adjustment taken up': {
    path: pathOf('TAKEUPADJUST'),
    open: (page) => openTile(page, '理算'),
    prepare: returnToList,
    button: onCard('53208002026000010', '编辑'),
    remains: 'nowhere',
  },
  'an adjustment that pays otherwise': {
    path: pathOf('SAVEPAYMENT'),
    open: openCase('理算'),
    enter: async (page) => {
      await fill(page, { 损失程度: '37.25' });
      await goOn(page, '我方赔付标的信息');
      await goOn(page, '支付对象信息');
      await press(page, '合并支付');
    },
    button: onScreen('暂存'),
  },
  'an adjustment up for public notice': {
    path: pathOf('UPLOADCLAIMPUB'),
    arrange: ({ claims }) => {
      claims.find(({ compensateno }) => compensateno === '63208322026000010')!.publicity = 'due';
    },
    open: async (page) => {
      await openTile(page, '理算');
      await openTab(page, '已退回');
      await press(page, '编辑');
      for (const step of ['我方赔付标的信息', '支付对象信息', '理算报告', '赔款计算过程']) {
        await goOn(page, step);
      }
    },
    button: onScreen('提交'),
    afterwards: (page) => press(page, '理赔公示'),
    remains: 'on the open screen',
  },
  'an adjustment taken back': {
    path: pathOf('CANCELADJUST'),
    open: async (page) => {
      await openTile(page, '理算');
      await openTab(page, '已处理');
    },
    button: onCard('43208322026000009', '撤回'),
    remains: 'nowhere',
  },
  'a taken claim': {
    path: pathOf('CLAIM_SEIZE'),
    open: (page) => openTile(page, '核赔'),
    prepare: returnToList,
    button: (page) => screen(page).getByText('63208322026000009'),
    remains: 'nowhere',
  },
  'an approved compensation': decision('SAVE_CLAIM_INFO', '63208322026000009'),
  'an approved registration': decision('SAVE_APPROVAL_INFO', '53208322026000014'),
  'an approved cancellation of a claim': {
    ...decision('CLAIM_LOSSAVE', '53208322026000014'),
    arrange: (state) => {
      keepClaim(state, '53208322026000014').requests[0]!.approval!.type = 'Z';
    },
  },
  'an approved cancellation of a report': decision('REGIST_CANCLE_SAVE', '43208302026000002'),
  'an approved reopening': decision('REOPEN_CHECK_SAVE', '53208322026000005'),
  'a compensation sent up': decision('SAVE_SUBMIT_INFO', '63208322026000009', '提交上级'),
  'a compensation sent back': decision('SAVE_MODIFICATION_INFO', '63208322026000009', '下发修改'),
  'a claim handed back': decision('ABANDON_MISSION', '63208322026000009', '放弃任务'),
  'an application for another approver': {
    path: pathOf('SAVE_APPLICATION_INFO'),
    open: async (page) => {
      await openTile(page, '核赔');
      await tap(page, page.getByRole('tab', { name: '处理中' }));
      await tap(page, screen(page).getByText('63208322026000006'));
      await press(page, '申请改派');
    },
    enter: (page) => fill(page, { 请输入申请改派原因: '外出参加培训' }),
    button: onScreen('确认'),
  },
  'a plot': {
    path: calls.savePlot,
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
    // A map that opens with the plot doesn't ask for it again.
    remains: 'on the open screen',
  },
  'a photo of a loss': {
    path: pathOf('SAVEIMGLIST'),
    open: openSurvey,
    enter: async (page) => {
      await press(page, '添加 现场查勘照片');
      await choosePhoto(page);
    },
    asks: false,
    prepare: (page) => page.waitForTimeout(2100),
    button: onScreen('上传'),
    remains: 'nowhere',
  },
  'a deleted photo of a loss': {
    path: pathOf('QUERY_DELETE_FILE'),
    arrange: filePhoto,
    open: openSurvey,
    button: (page) => page.getByRole('button', { name: '删除 现场查勘照片' }),
    remains: 'nowhere',
  },
  'a photo of a loss, filed as another': {
    path: pathOf('CHANGEPRPLIMG'),
    arrange: filePhoto,
    open: openSurvey,
    prepare: selectPhotos,
    button: (page) => button(page, '现场查勘照片 1/1'),
    afterwards: fileAs('受损标的照片'),
    remains: 'nowhere',
  },
  'a quick claim': {
    path: pathOf('QUICK_SAVE'),
    open: openQuickClaim,
    enter: (page) => fill(page, { 预估金额: '1500' }),
    button: onScreen('暂存'),
  },
  'a quick claim that goes on': {
    path: pathOf('QUICK_WORKFLOW'),
    open: openQuickClaim,
    enter: (page) => fill(page, { 预估金额: '1500' }),
    button: onScreen('暂存'),
  },
  'a photo of a quick claim': {
    path: pathOf('QUICK_SAVE_IMAGES'),
    open: openQuickPhotos,
    enter: async (page) => {
      await press(page, '添加 损失清单');
      await choosePhoto(page);
    },
    asks: false,
    prepare: (page) => page.waitForTimeout(2100),
    button: onScreen('上传'),
    remains: 'nowhere',
  },
  'a deleted photo of a quick claim': {
    path: pathOf('QUICK_DELETE_IMAGES'),
    open: openQuickPhotos,
    button: (page) => page.getByRole('button', { name: '删除 现场查勘照片' }),
    remains: 'nowhere',
  },
  'a quick claim given up': {
    path: pathOf('QUICK_GIVEUP'),
    open: (page) => openTile(page, '小额快赔'),
    button: onCard('43208312026000005', '放弃'),
    remains: 'nowhere',
  },
};
