import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { CommonTools } from '@/controller/event/common_tools';
import { RouterUtil } from '@/controller/router/router_util';
import type { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { ClaimListQueryReq } from '@/model/workbench/claimTasks/claim_list_query';
import SurveyDetailPage from '@/pages/workBench/claimTasks/surveyAssisant/survey_detail_page';
import { SurveyDetailPageState } from '@/pages/workBench/claimTasks/surveyAssisant/survey_detail_page_state';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { QueryClaimListService } from '@/services/workbench/claimTasks/query_claim_list_service';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import type { State } from '../../../../../gateway';
import type { Claim } from '../../../../../gateway/claims';
import { doubleTap } from '../../../../support/fingers';
import {
  answerAt,
  holdAnswers,
  loseAnswers,
  loseNetwork,
  refuseAt,
  useSignedInGateway,
} from '../../../../support/gateway';
import { missingKeys, surveyKeys } from '../../../../support/gateway_keys';
import { drawPicture } from '../../../../support/pictures';
import { newRoute, openScreen } from '../../../../support/screens';
import { chooseIn, typeKey } from '../../../../support/taps';
import { recordToasts } from '../../../../support/toasts';

const picture = new File([await drawPicture(60, 40)], 'IMG_1.jpg');

beforeEach(async () => {
  await OfflineService.creatTable();
  vi.spyOn(RouterUtil, 'popToPage').mockReturnValue();
  vi.spyOn(RouterUtil, 'popRefreshPage').mockReturnValue();
});

async function useGatewayAs(user: { userCode: string; userName: string; isAgent?: true }) {
  await AuthService.saveUserInfo(UserInfo.fromJson({ comCode: '32083200', ...user }));
  return useSignedInGateway(user.userCode);
}

const surveyor = { userCode: 'zhouping', userName: '周平' };

async function useSignedInAs(userCode: string, gateway: State) {
  gateway.tokens.set('T1', userCode);
  await AuthService.saveUserInfo(UserInfo.fromJson({ comCode: '32083200', userCode }));
}

/** The loss reported last that was of plants, or of animals. */
const claimOf = ({ claims }: State, isOfAnimals = false) =>
  claims.find(({ reported }) => reported.causeCode > '20' === isOfAnimals)!;

/** The survey as the list opens it. */
async function routeTo({ registno }: Claim, status = '0') {
  const query = Object.assign(new ClaimListQueryReq(), {
    pageNum: 0,
    nodestatus: status,
    participation: registno,
  });
  const reply = await QueryClaimListService.queryClaimListInfo(query);
  const task = reply!.appClaimShowBaseDtoPageInfo!.content![0]!;
  return newRoute({ ...task.toJson(), nodestatus: status });
}

async function open(claim: Claim) {
  const state = new SurveyDetailPageState(await routeTo(claim), undefined);
  await Promise.all([state.load(), state.photos.load()]);
  return state;
}

/** Fills in all that is required. */
function fillIn({ check, isOfAnimals, form }: SurveyDetailPageState) {
  Object.assign(check!, { checkdate: '2026-08-14', damageinsured: '2.0', estimateloss: 1500.5 });
  Object.assign(check!.gisinfolist![0]!, {
    latitude: '33.02',
    longitude: '119.03',
    checkaddress: '三组',
  });
  const numbers = isOfAnimals
    ? ({ lossesNumber: '3', deathQuantity: '3', killQuantity: '0' } as const)
    : ({ lossesNumber: '12.5', affectedArea: '12.5', disasterArea: '20' } as const);
  for (const [fact, text] of Object.entries(numbers)) {
    form!.number(fact as keyof typeof numbers).onChanged(text);
  }
}

/** Only the first photo has a position. */
async function take({ photos }: SurveyDetailPageState, amount = 1) {
  const place = { latitude: '33.02', longitude: '119.03', directionangle: '86' };
  const added = { imageDataModel: photos.groups[1]!, file: picture, ...place };
  const others = Array(amount - 1).fill({ ...added, latitude: '', longitude: '' });
  await photos.add([added, ...others]);
}

/** Taps "提交", and "确定" in the dialog. */
async function submit(state: SurveyDetailPageState) {
  const dialog = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
  await state.askToSubmit();
  const confirm = dialog.mock.lastCall?.[1];
  dialog.mockRestore();
  await confirm?.();
}

const log = ({ tasks }: Claim) => tasks.map(({ node, status }) => `${node} ${status}`);

test('a submitted survey corrects the report and goes on to the registration', async () => {
  const { state: gateway, sent } = await useGatewayAs(surveyor);
  const toasts = recordToasts();
  const claim = claimOf(gateway);
  const state = await open(claim);
  fillIn(state);
  Object.assign(state.check!, {
    newAdministration5: '',
    newCatastropheName: '',
    // A colleague has begun it.
    checker1: '李华',
  });
  Object.assign(state.form!.facts(), { damageName: '雹灾', damagedSubjectName: '玉米' });
  await submit(state);
  await vi.waitFor(() => expect(toasts).toEqual(['查勘照片不能为空']));
  await take(state, 2);
  await submit(state);
  await vi.waitFor(() => expect(toasts).toContain('提交成功！'));
  expect(RouterUtil.popToPage).toHaveBeenCalledWith('/surveyAssisant/', true);
  expect(log(claim)).toEqual(['regis 4', 'check 4', 'claim 0']);
  expect([claim.version, claim.found.areaCode]).toEqual([1, state.check!.newAdministration4]);

  const [saved] = await sent(Api.SAVE_CHECK_INFO);
  const { saveCheckReqDto: survey, saveDirectAndimgToAppReqDto: files, ...head } = saved;
  expect(head).toEqual({
    operateType: '4',
    type: 'App',
    coinsurercode: null,
    coinsurerflag: null,
    coinsurername: null,
    completestatus: null,
  });
  expect(survey.prplcheckDto).toMatchObject({
    damageinsured: 2,
    affectedarea: 12.5,
    checker1: '周平',
    checktype: 'L',
    repeatinsureflag: 'N',
    arrvitetime: null,
  });
  expect(missingKeys(survey.prplcheckDto, surveyKeys)).toEqual([]);
  expect(survey.prplvirturlitemSaveReqDto).toEqual({ prplvirturlitemDtos: [] });
  expect(survey.checkModifyRegistDto).toMatchObject({ modifyFlag: '0', version: 0 });
  const { riskname, insuredname } = state.task;
  expect(survey.context).toMatch(
    new RegExp(
      `^报案号:${claim.registno}\n保单号:${claim.policyno}\n被保险人:${insuredname}\n` +
        `\\[\\d{17}[\\dX]\\]\n联系方式:\\d{11}\n投保险种:${riskname}\n2026-08-14经查勘员周平查勘，` +
        `保险标的玉米（损失原因为:雹灾,估计损失金额为1500.5元。\\)$`,
    ),
  );
  expect(files.savePrplcertifyDirectReqDto.prplcertifydirectDtoList).toHaveLength(12);
  expect(files.savePrplcertifyimgReqDto.fileList).toMatchObject([
    { fileTypeCode: 'Z092', fileImgtypecode: '1', fileUrl: null, origin: 'APP' },
    { fileTypeCode: 'Z092', origin: 'APP' },
  ]);
  expect(gateway.photos.filter(({ businessno }) => businessno === claim.registno)).toHaveLength(2);
});

test('what an assistant submits finishes their own task alone', async () => {
  const assistant = { userCode: 'N3208001', userName: '吴秀英', isAgent: true } as const;
  const { state: gateway, sent } = await useGatewayAs(assistant);
  const claim = claimOf(gateway, true);
  const state = await open(claim);
  fillIn(state);
  await take(state);
  await submit(state);
  expect(log(claim)).toEqual(['regis 4', 'check 0']);
  expect(claim.assistant!.status).toBe('4');
  const [saved] = await sent(Api.SAVE_CHECK_INFO);
  expect(saved).toMatchObject({
    operateType: '2',
    coinsurercode: 'N3208001',
    coinsurerflag: '1',
    completestatus: '4',
    saveCheckReqDto: { operateType: '2', prplcheckDto: { checker1: null } },
  });
  expect(saved.saveCheckReqDto.context).toContain('经协保员吴秀英查勘');
});

test.each([false, true])(
  'nothing is saved while something is missing (animals: %s)',
  async (isOfAnimals) => {
    const { state: gateway, sent } = await useGatewayAs(surveyor);
    const toasts = recordToasts();
    const state = await open(claimOf(gateway, isOfAnimals));
    const type = (fact: 'deathQuantity' | 'killQuantity', text: string) => () =>
      state.form!.number(fact).onChanged(text);
    const set = (fields: object) => () => Object.assign(state.check!, fields);
    const faults: [() => void, string][] = [
      [set({ checkdate: '' }), '请选择查勘日期'],
      [
        () => Object.assign(state.check!.gisinfolist![0]!, { checkaddress: '' }),
        '请完善查勘地点信息',
      ],
      [set({ damageinsured: '' }), '请输入出险户次'],
      [set({ damageinsured: '2.5' }), '请输入出险户次'],
      [set({ damagestartdate: '' }), '请输入出险时间'],
      [set({ newAdministration3: '' }), '请输入出险地点'],
      ...((isOfAnimals
        ? [
            [type('deathQuantity', ''), '请输入死亡数量'],
            [set({ deathunit: '' }), '请选择死亡数量单位'],
            [type('killQuantity', ''), '请输入扑杀数量'],
            [set({ killunit: '' }), '请选择扑杀数量单位'],
            [set({ lossesnumber: 4 }), '赔付数量应小于或等于死亡数量'],
            [set({ killquantity: 4 }), '死亡数量应大于或等于扑杀数量'],
          ]
        : [
            [set({ disasterarea: 12 }), '受灾面积应大于或等于成灾面积'],
            [set({ lossesnumber: 12 }), '赔付数量要大于成灾面积'],
            [set({ noproductionarea: 13 }), '成灾面积应大于或等于绝产面积'],
          ]) as [() => void, string][]),
      [set({ damagename: '' }), '请选择出险原因'],
      [set({ newDamagedSubjectName: '' }), '请选择受损标的'],
    ];
    const whole = { ...state.check! };
    for (const [spoil, message] of faults) {
      Object.assign(state.check!, whole);
      fillIn(state);
      spoil();
      await state.saveDraft();
      await vi.waitFor(() => expect(toasts.at(-1)).toBe(message));
    }
    expect(await sent(Api.SAVE_CHECK_INFO)).toEqual([]);
    Object.assign(state.check!, whole);
    fillIn(state);
    await state.saveDraft();
    await vi.waitFor(() => expect(toasts.at(-1)).toBe('暂存成功！'));
    expect(RouterUtil.popRefreshPage).toHaveBeenCalled();
  },
);

test('a photo that doesn’t arrive keeps the survey from being submitted', async () => {
  const { state: gateway, sent } = await useGatewayAs(surveyor);
  const toasts = recordToasts();
  const claim = gateway.claims.filter(({ reported }) => reported.causeCode < '20')[1]!;
  const state = await open(claim);
  fillIn(state);
  await take(state, 2);
  let uploads = 0;
  answerAt(Api.FILE_UPLOAD, (request, ask) => (++uploads === 1 ? Response.error() : ask(request)));
  await submit(state);
  await vi.waitFor(() => expect(toasts).toContain('影像资料上传失败!'));
  expect([await sent(Api.SAVE_CHECK_INFO), state.photos.upload.photos.length]).toEqual([[], 1]);
  await submit(state);
  expect(log(claim)).toEqual(['regis 4', 'check 4', 'claim 0']);
  expect(gateway.photos.filter(({ businessno }) => businessno === claim.registno)).toHaveLength(2);
});

test('what was entered and never saved is offered again, and only to who entered it', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  const claim = claimOf(gateway);
  const entered = { damageinsured: '7', gisinfolist: [{ checkaddress: '三组' }] };
  const dialog = vi.spyOn(ShowDialogPage, 'alert').mockResolvedValue();
  const start = async () => {
    const state = new SurveyDetailPageState(await routeTo(claim), undefined);
    const stop = state.attach();
    onTestFinished(stop);
    await vi.waitFor(() => expect(state.form).toBeDefined());
    return state;
  };
  const ended = await start();
  typeKey();
  ended.check!.damageinsured = '7';
  ended.check!.gisinfolist![0]!.checkaddress = '三组';
  ended.form!.number('killQuantity').onChanged('0');
  const key = `UNSAVED_survey${claim.registno}_zhouping`;
  const kept = () => CacheManager.openOffline().get(key);
  await expect.poll(kept).toContain('三组');
  expect(dialog).not.toHaveBeenCalled();

  // The office has noted something else meanwhile.
  Object.assign(claim.survey, { estimateloss: 900 });
  await useSignedInAs('lihua', gateway);
  expect((await start()).check!.damageinsured).not.toBe('7');
  await useSignedInAs('zhouping', gateway);
  const restored = await start();
  expect(dialog).toHaveBeenCalledTimes(1);
  expect(restored.check).toMatchObject(entered);
  expect(restored.form!.textOf('killQuantity')).toBe('0');

  dialog.mockImplementation(async (_text, _confirm, options) => options?.cancelCallback?.());
  expect((await start()).check!.damageinsured).not.toBe('7');
  expect((await start()).check!.damageinsured).not.toBe('7');
  expect(dialog).toHaveBeenCalledTimes(2);
});

test('a survey begins with what others have found since its list was read', async () => {
  const { state: gateway, sent } = await useGatewayAs(surveyor);
  const toasts = recordToasts();
  const claim = claimOf(gateway);
  const outdated = await routeTo(claim);
  const colleague = await open(claim);
  fillIn(colleague);
  Object.assign(colleague.form!.facts(), { damageName: '暴雨', damageCode: '03' });
  await colleague.saveDraft();

  const state = new SurveyDetailPageState(outdated, undefined);
  await state.load();
  await state.saveDraft();
  const [, saved] = await sent(Api.SAVE_CHECK_INFO);
  expect(saved.saveCheckReqDto).toMatchObject({
    nodestatus: '2',
    checkModifyRegistDto: { causeName: '暴雨', version: 1 },
  });

  await take(colleague);
  await submit(colleague);
  await state.load();
  expect([state.isEditable, state.photos.options.isReadOnly]).toEqual([false, true]);
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('该任务已提交'));
});

test.for([
  [1500.5, '该任务已提交'],
  [1800, '之后修改的内容未保存'],
] as const)(
  'a survey whose submission was never answered is known to have arrived, then with %s',
  async ([estimate, message]) => {
    const { state: gateway } = await useGatewayAs(surveyor);
    const toasts = recordToasts();
    const claim = claimOf(gateway);
    const state = await open(claim);
    fillIn(state);
    await take(state);
    const relent = loseAnswers(Api.SAVE_CHECK_INFO);
    await submit(state).catch(() => {});
    relent();
    expect(RouterUtil.popToPage).not.toHaveBeenCalled();
    state.check!.estimateloss = estimate;
    await submit(state);
    expect(RouterUtil.popToPage).toHaveBeenCalledWith('/surveyAssisant/', true);
    await vi.waitFor(() => expect(toasts.at(-1)).toBe(message));
    expect(toasts.join()).not.toContain('提交失败');
    state.dispose();
  },
);

test('after a save whose answer was lost, the list of tasks is asked for again', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  const claim = claimOf(gateway);
  const state = new SurveyDetailPageState(await routeTo(claim), undefined);
  const close = state.attach();
  await vi.waitFor(() => expect(state.form).toBeDefined());
  fillIn(state);
  loseAnswers(Api.SAVE_CHECK_INFO);
  await state.saveDraft().catch(() => {});
  expect(log(claim)).toEqual(['regis 4', 'check 2']);
  const refresh = vi.spyOn(CommonTools.refreshStream, 'add');
  close();
  await vi.waitFor(() => expect(refresh).toHaveBeenCalledWith(true));
});

test('the list of tasks hears of photos that are filed or deleted', async () => {
  const { state: gateway, sent } = await useGatewayAs(surveyor);
  const toasts = recordToasts();
  const refresh = vi.spyOn(CommonTools.refreshStream, 'add');
  const state = await open(claimOf(gateway));
  const { photos } = state;
  await take(state);
  expect(refresh).not.toHaveBeenCalled();
  await photos.send(true);
  expect(refresh).toHaveBeenCalledTimes(1);
  expect(await sent(Api.SAVEIMGLIST)).toMatchObject([{ fileList: [{ fileSize: '0' }] }]);

  const filed = photos.groups[1]!.imageList!;
  const relent = answerAt(Api.QUERY_DELETE_FILE, { rtnCode: '9999', rtnMsg: '案件已注销' });
  await photos.delete(filed);
  photos.toggleBatch();
  await photos.delete(filed);
  await vi.waitFor(() => expect(toasts).toEqual(['删除失败', '案件已注销']));
  relent();
  await photos.delete(filed);
  expect(refresh).toHaveBeenCalledTimes(2);
});

test.each([
  ['saveDraft', '9999', '案件已注销', '案件已注销'],
  ['saveDraft', '9999', '', '暂存失败！'],
  ['saveDraft', '99999', '案件已注销', '暂存失败！'],
  ['submit', '99999', '案件已注销', '案件已注销'],
  ['submit', '9999', '案件已注销', '提交失败！案件已注销'],
] as const)(
  'after %s, a refusal with %s "%s" is told as "%s"',
  async (action, rtnCode, rtnMsg, told) => {
    const { state: gateway } = await useGatewayAs(surveyor);
    const toasts = recordToasts();
    const claim = claimOf(gateway);
    const photo = { fileId: 'F1', fileName: '1.jpg', typecode: 'Z092', serialno: 1 };
    gateway.photos.push({ businessno: claim.registno, ...photo });
    const state = await open(claim);
    fillIn(state);
    answerAt(Api.SAVE_CHECK_INFO, { rtnCode, rtnMsg });
    await (action === 'submit' ? submit(state) : state.saveDraft());
    await vi.waitFor(() => expect(toasts).toEqual([told]));
    expect(RouterUtil.popToPage).not.toHaveBeenCalled();
  },
);

test('a survey that can’t be had can’t be changed, unless nobody has begun it', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  const toasts = recordToasts();
  const claim = claimOf(gateway);
  const task = claim.tasks.at(-1)!;
  Object.assign(claim.report, { damagecode: '04', damagename: '雹灾' });
  const route = await routeTo(claim);
  task.status = '2';
  const relent = refuseAt(Api.QUERY_DETIAL_INFO);
  const state = new SurveyDetailPageState(route, undefined);
  await state.load();
  expect([state.hasFailed, state.form]).toEqual([true, undefined]);
  await vi.waitFor(() => expect(toasts).toContain('系统繁忙'));

  task.status = '0';
  const fresh = new SurveyDetailPageState(route, undefined);
  await fresh.load();
  expect(fresh.check).toMatchObject({
    damagecode: '04',
    damagename: '雹灾',
    newCauseName: claim.found.causeName,
    gisinfolist: [{ registno: claim.registno, checkaddress: '' }],
  });

  relent();
  await state.load();
  expect([state.hasFailed, state.check?.damagecode]).toEqual([false, claim.reported.causeCode]);
});

const button = (name: string) => page.getByRole('button', { name, exact: true });

const draw = async ({ map }: ScreenRoute) => {
  await openScreen(SurveyDetailPage, { map });
  await expect.element(page.getByText('查勘日期')).toBeVisible();
};

test('the form asks for what the loss is of, and places are added one by one', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  const toasts = recordToasts();
  await draw(await routeTo(claimOf(gateway, true)));
  expect(page.getByText(/^(成灾|绝产|受灾)面积$/).elements()).toEqual([]);
  await expect.element(page.getByText('是否无害化')).toBeVisible();

  await button('增加').click();
  await vi.waitFor(() => expect(toasts).toEqual(['请输入查勘地点和经纬度']));
  expect(button('删除').elements()).toEqual([]);

  const dead = page.getByLabelText('死亡数量');
  await dead.fill('0');
  const killed = page.getByLabelText('扑杀数量');
  await killed.fill('1..2');
  const paid = page.getByLabelText('赔付数量');
  await paid.fill('12a');
  await page.getByLabelText('出险户次').click();
  await expect.element(dead).toHaveValue('0');
  await expect.element(killed).toHaveValue('');
  await expect.element(paid).toHaveValue('');
});

test('a double tap on “增加” adds a place, and doesn’t delete the one before', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  const claim = claimOf(gateway);
  claim.survey.gisinfolist = [{ latitude: '33.02', longitude: '119.03', checkaddress: '三组' }];
  await draw(await routeTo(claim));
  await expect.element(button('增加')).toBeVisible();
  // What comes with the photos moves the rest.
  await expect.element(page.getByText('现场查勘照片')).toBeInTheDocument();
  await expect.element(page.getByRole('status', { name: '加载中' })).not.toBeInTheDocument();
  const add = button('增加').element();
  add.scrollIntoView({ block: 'center' });
  const { x, y } = add.getBoundingClientRect();
  await doubleTap(x + 10, y + 10);
  await expect.element(button('删除')).toHaveLength(2);
  await expect.element(page.getByText('33.02,119.03')).toBeVisible();
});

test('another cause asks for the catastrophe again, another subject or the same cause doesn’t', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  await draw(await routeTo(claimOf(gateway)));
  const { catastropheName } = claimOf(gateway).found;
  // The titles of the report come first.
  const row = (title: string) => page.getByText(title, { exact: true }).last();
  const choose = (title: string, entry?: string) => chooseIn(row(title), entry);
  const event = () => row('灾害事件').element().nextSibling!.textContent;
  for (const title of ['受损标的', '出险时间', '出险原因']) {
    await choose(title);
    expect(event()).toBe(catastropheName);
  }
  await choose('出险原因', '暴雨');
  await expect.poll(event).toBe('请选择');
  await choose('灾害事件');
  await expect.poll(event).toBe(catastropheName);
});

test('a survey opens again without a signal', async () => {
  const { state: gateway, sent } = await useGatewayAs(surveyor);
  const claim = claimOf(gateway);
  const route = await routeTo(claim);
  const openAgain = async () => {
    const state = new SurveyDetailPageState(route, undefined);
    await Promise.all([state.load(), state.photos.load()]);
    return state;
  };
  await openAgain();
  await AuthService.loginOut();
  await AuthService.setToken('T1');
  const losses = [Api.QUERY_CLAIM_LIST, Api.QUERY_DETIAL_INFO].map(loseAnswers);
  await useSignedInAs('wangfang', gateway);
  expect((await openAgain()).hasFailed).toBe(true);
  await useSignedInAs(surveyor.userCode, gateway);
  const state = await openAgain();
  fillIn(state);
  for (const relent of losses) relent();
  await state.saveDraft();
  expect(await sent(Api.SAVE_CHECK_INFO)).toHaveLength(1);
  losses.push(loseAnswers(Api.QUERY_DETIAL_INFO));
  expect((await openAgain()).hasFailed).toBe(true);
});

test('a line that lets nothing through keeps no survey closed, and a slow one is waited for', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  const claim = claimOf(gateway);
  await open(claim);
  const route = await routeTo(claim);
  const openAgain = async () => {
    const state = new SurveyDetailPageState(route, undefined);
    await state.load();
    return state;
  };
  claim.survey.estimateloss = 800;
  const look = vi.spyOn(window, 'fetch');
  const release = holdAnswers(Api.QUERY_DETIAL_INFO);
  const slow = openAgain();
  await expect.poll(() => look.mock.settledResults[1]?.type).toBe('fulfilled');
  release();
  expect((await slow).check?.estimateloss).toBe(800);

  claim.survey.estimateloss = 900;
  look.mockRejectedValue(new DOMException('', 'TimeoutError'));
  const { fetch } = netUtils;
  netUtils.fetch = (_, options) =>
    new Promise((_, reject) => {
      const { signal } = options!;
      signal!.addEventListener('abort', () => reject(signal!.reason));
    });
  const state = await openAgain();
  expect(state.check?.estimateloss).toBe(800);

  // A save can't do without what is stored now, and waits as long as it takes.
  netUtils.fetch = fetch;
  await state.photos.load();
  fillIn(state);
  look.mockClear();
  const dialog = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
  state.saveDraft();
  await vi.waitFor(() => expect(dialog).toHaveBeenCalled());
  expect(look).not.toHaveBeenCalled();
});

test('a survey stays on the phone as long as somebody opens it every day', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  const route = await routeTo(claimOf(gateway));
  const hoursLater = async (hours: number) => {
    vi.setSystemTime(Date.now() + hours * 3_600_000);
    const state = new SurveyDetailPageState(route, undefined);
    await state.load();
    return state.hasFailed;
  };
  await open(claimOf(gateway, true));
  expect(await hoursLater(0)).toBe(false);
  loseAnswers(Api.QUERY_CLAIM_LIST);
  loseAnswers(Api.QUERY_DETIAL_INFO);
  expect([await hoursLater(20), await hoursLater(20), await hoursLater(25)]).toEqual([
    false,
    false,
    true,
  ]);
  // The other one has gone, though nobody asked for it.
  expect(await CacheManager.openOffline().keys('OPENED_SURVEY_')).toHaveLength(1);
});

test('a survey is saved over what an assistant has found since only if the surveyor wants that', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  const dialog = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
  const claim = claimOf(gateway);
  const state = await open(claim);
  fillIn(state);
  // Their own may have arrived.
  const relent = loseAnswers(Api.SAVE_CHECK_INFO);
  await state.saveDraft().catch(() => {});
  relent();
  state.check!.estimateloss = 1600;
  await state.saveDraft();
  expect(claim.survey.estimateloss).toBe(1600);
  expect(dialog).not.toHaveBeenCalled();

  claim.survey.estimateloss = 800;
  state.check!.estimateloss = 1700;
  dialog.mockImplementationOnce(async (_, __, { cancel } = {}) => cancel?.());
  await state.saveDraft();
  expect(claim.survey.estimateloss).toBe(800);
  dialog.mockImplementationOnce(async (_, confirm) => confirm());
  await state.saveDraft();
  expect(claim.survey.estimateloss).toBe(1700);

  // They may have corrected the report alone.
  Object.assign(claim.found, { subjectCode: '1002', subjectName: '制种水稻' });
  dialog.mockImplementationOnce(async (_, __, { cancel } = {}) => cancel?.());
  await state.saveDraft();
  expect(claim.found.subjectCode).toBe('1002');
});

test('cause and subject can be chosen after the signal has gone', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  const cache = CacheManager.openCache();
  await cache.clear();
  await draw(await routeTo(claimOf(gateway)));
  const choices = { 出险原因: Api.FINDADVICEREAREASON, 受损标的: Api.QUERY_LOSS };
  for (const url of Object.values(choices)) {
    await vi.waitFor(async () => expect(await cache.keys(url)).toHaveLength(1));
  }
  loseNetwork();
  for (const title of Object.keys(choices)) {
    await page.getByText(title, { exact: true }).last().click();
    await expect.element(page.getByRole('option').first()).toBeVisible();
    await button('取消').last().click();
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  }
});

test('a finished survey is only looked at', async () => {
  const { state: gateway } = await useGatewayAs(surveyor);
  const claim = gateway.claims.find(({ tasks }) => tasks.length > 2)!;
  claim.survey.lossesnumber = 0;
  await draw(await routeTo(claim, '4'));
  await expect.element(button('查看地块')).toBeVisible();
  expect(page.getByText('赔付数量', { exact: true }).element().parentElement!.textContent).toBe(
    '赔付数量0',
  );
  expect(page.getByText(/^(暂存|提交|增加|批量操作|离线作业模式)$/).elements()).toEqual([]);
  expect(document.querySelectorAll('textarea, input')).toHaveLength(0);
});
