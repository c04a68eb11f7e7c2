import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { CacheType } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { AuthService } from '@/controller/session/auth_service';
import { ImageDataModel } from '@/model/common/image_data_model';
import { UserInfo } from '@/model/user/user_info';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { documents } from '@/platform/folders';
import { settings } from '@/platform/settings';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { storeAddress } from '@/services/common/file_upload_service';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { fileToBase64 } from '@/utils/base64';
import { answerAt, answerRequests, useSignedInGateway } from '../../../support/gateway';
import { drawPicture } from '../../../support/pictures';
import { recordToasts } from '../../../support/toasts';

const reservationNo = 'T1767000000000lihua';
const group = ImageDataModel.fromJson({
  itemResult: { codeCode: '41', codecname: '标的全景照片' },
});
const user = { userCode: 'lihua', userName: '李华', comCode: '32083200', isAgent: false };

const savePhoto = async (name: string, number = reservationNo) => {
  const photo = await fileToBase64(await drawPicture(30, 20));
  return OfflineService.saveImageToLocal(photo, '86', name, '33.02', '119.03', group, number);
};

const storedProposal = async () =>
  (await DatabaseManager.query('select submitFlag, proposalno from proposal'))[0];

const record = () =>
  TemporarySaveReq.fromJson({
    reservationNo,
    administration1: '320000',
    riskcode: '3101',
    appliname: '沈桂芳',
    sumquantity: 12,
    subjectMatterLists: [{ kindcode: '310101', rate: 4 }],
  });

beforeEach(async () => {
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(UserInfo.fromJson(user));
  await OfflineService.creatTable();
  await OfflineProposals.add(record());
});

test('a photo is kept as a file and a row, also when the tables are made again', async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1), toFake: ['Date'] });
  const saved = await savePhoto('标的全景1.jpg');
  vi.useRealTimers();
  expect(saved).toBe(true);
  await OfflineService.creatTable();
  const [row] = await DatabaseManager.query('select * from file');
  expect(Object.fromEntries(Object.entries(row!).filter(([, value]) => value !== null))).toEqual({
    id: 1,
    fileAbsolutePath: `images/${reservationNo}/标的全景1.jpg`,
    fileName: '标的全景1.jpg',
    filePath: '/2026/03/01',
    fileTypeCode: '41',
    beforePolicyNum: reservationNo,
    proposalno: reservationNo,
    latitude: '33.02',
    longitude: '119.03',
    directionangle: '86',
    userCode: 'lihua',
    userName: '李华',
    loginComCode: '32083200',
    standardflag: '1',
  });
  const file = await documents.read(`gis/images/${reservationNo}/标的全景1.jpg`);
  expect(await createImageBitmap(file!)).toMatchObject({ width: 30 });
});

test('a photo whose name or number could lead elsewhere is refused', async () => {
  const toasts = recordToasts();
  for (const name of ['../index.html', 'a/b.jpg', 'a\\b.jpg', '..', '']) {
    expect([name, await savePhoto(name)]).toEqual([name, false]);
    expect([name, await savePhoto('1.jpg', name)]).toEqual([name, false]);
  }
  await vi.waitFor(() => expect(toasts).toHaveLength(10));
  expect(await documents.size()).toBe(0);
  expect(await DatabaseManager.query('select * from file')).toEqual([]);
});

test('a proposal reaches the gateway whole, and once', async () => {
  const gatewayUrl = 'https://gateway.example/base';
  settings.webUrl.production = gatewayUrl;
  onTestFinished(() => {
    settings.webUrl.production = '';
  });
  const { state, requests } = await useSignedInGateway();
  const toasts = recordToasts();
  await savePhoto('标的全景1.jpg');
  await savePhoto('GIS地块.jpg');
  await savePhoto('已删除.jpg');
  await documents.delete(`gis/images/${reservationNo}/已删除.jpg`);
  await savePhoto('别的暂存单.jpg', 'T2');
  await DatabaseManager.insert(
    'insert into bisPlot (code, beforePolicyNum, pac, policyPerson, bounds) values (?, ?, ?, ?, ?)',
    ['P1', reservationNo, '330000', '沈桂兰', '[[119.03,33.02],[119.04,33.03]]'],
  );

  const twoTaps = [1, 2].map(() => OfflineService.sutmitOfflineData(record(), false));
  const [number, again] = await Promise.all(twoTaps);
  expect(number).toMatch(/^Z/);
  expect(again).toBe(number);
  expect([...state.offlineProposals.keys()]).toEqual([number]);
  expect(await storedProposal()).toEqual({ submitFlag: 1, proposalno: number });

  await vi.waitFor(() =>
    expect(toasts).toEqual([`暂存单${number}有1张照片已从本机丢失，未能上传`]),
  );

  const sentBefore = requests.length;
  expect(await OfflineService.sutmitOfflineData(record(), false)).toBe(number);
  expect(requests).toHaveLength(sentBefore);
  // As after an answer that got lost on the way, and a correction.
  await DatabaseManager.update('update proposal set submitFlag = 0, sumquantity = 13');
  expect(await OfflineService.sutmitOfflineData(record(), false)).toBe(number);
  expect(state.offlineProposals.size).toBe(1);
  expect(state.temporaryRecords.get(number!)).toMatchObject({ comcode: '32083200' });

  const sent = state.offlineProposals.get(number!)!;
  expect(JSON.stringify(sent.record)).toBe(
    '{"administration1":"320000","administration2":"","administration3":"",' +
      '"administration4":"","administration5":"","appliname":"沈桂芳","businesstype1":"",' +
      '"classcode":"","identifynumber":"","identifytype":"","identifytypename":"",' +
      `"mobile":"","policytype":"","reservationNo":"${reservationNo}","riskcode":"3101",` +
      '"subjectMatterLists":[{"kindcode":"310101","kindcname":null,"itemcname":null,' +
      '"itemcode":null,"rate":"4","coverage":"","coverageflag":null,"calculateflag":null}],' +
      '"sumquantity":13,"payMode":"","awardfill":"","comcode":null,"xieBaoFlag":"0"}',
  );
  expect(sent.plots).toMatchObject([
    {
      code: 'P1',
      // As corrected after it was drawn.
      pac: '320000',
      policyPerson: '沈桂芳',
      bounds: [
        [119.03, 33.02],
        [119.04, 33.03],
      ],
    },
  ]);
  expect(sent.photos).toMatchObject([
    { fileName: '标的全景1.jpg', fileTypeCode: '41', origin: 'APP' },
    { fileName: 'GIS地块.jpg', zipFileId: expect.stringMatching(/^F/) },
  ]);
  for (const { fileUrl, fileId } of sent.photos) {
    expect(fileUrl).toBe(`${gatewayUrl}/temp/api/v1/insurance/public/file/view/${fileId}`);
    expect((await netUtils.fetch(storeAddress(fileId as string))).ok).toBe(true);
  }
  const uploads = requests.filter(({ url }) => [Api.FILE_UPLOAD, Api.UPLOADIMG].includes(url));
  expect(await uploads[0]!.json()).toMatchObject({ busType: 'prpall', doZip: true, zipSize: 10 });
});

test('an assistant’s proposal carries the office, and needs neither plots nor photos', async () => {
  const { state } = await useSignedInGateway();
  await AuthService.saveUserInfo(UserInfo.fromJson({ ...user, isAgent: true }));
  const number = await OfflineService.sutmitOfflineData(record(), true);
  expect(state.offlineProposals.get(number!)).toMatchObject({
    record: { xieBaoFlag: '1', comcode: '32083200' },
    plots: [],
    photos: [],
  });
});

const uploaded = () => Response.json({ fileId: 'F1', zipFileId: 'Z1' });

test.each([
  {
    failure: 'a photo gets no id',
    photo: () => Response.json({ rtnMsg: '文件过大' }),
    message: '“标的全景照片”第1张照片上传失败，暂存单未提交。请重试，或更换这张照片',
  },
  {
    failure: 'the gateway refuses it',
    photo: uploaded,
    proposal: () => Response.json({ rtnCode: '9999', rtnMsg: '该地区已停止承保' }),
    message: '该地区已停止承保',
  },
  {
    failure: 'a photo does not arrive',
    photo: () => new Response(null, { status: 500 }),
    message: '服务器异常 500',
    isError: true,
  },
  {
    failure: 'the gateway gives no number',
    photo: uploaded,
    proposal: () => Response.json({ rtnCode: '0000', proposalNoList: [] }),
    message: '暂存单上传失败，请重试',
    isError: true,
  },
])('a proposal stays on the phone when $failure', async (scenario) => {
  const { photo, proposal, message, isError = false } = scenario;
  const toasts = recordToasts();
  await useSignedInGateway();
  await OfflineService.cacheInsurancesData(CacheType.offline_refresh);
  await savePhoto('标的全景1.jpg');
  const posted: string[] = [];
  answerRequests(({ url }) => {
    posted.push(url);
    return url === Api.SAVE_OFFLINE ? proposal!() : photo();
  });
  const outcome = await OfflineService.sutmitOfflineData(record(), false).catch(() => 'error');
  expect(outcome).toBe(isError ? 'error' : null);
  await vi.waitFor(() => expect(toasts.at(-1)).toBe(message));
  expect(posted.includes(Api.SAVE_OFFLINE)).toBe(proposal !== undefined);
  expect(await storedProposal()).toEqual({ submitFlag: 0, proposalno: null });
});

test('photos that have arrived are not sent again, unless the proposal is refused', async () => {
  await savePhoto('1.jpg');
  await savePhoto('GIS2.jpg');
  let answers: (() => Response)[] = [];
  let photos = 0;
  let proposal: Record<string, unknown> = {};
  answerRequests(async (request) => {
    if (request.url === Api.SAVE_OFFLINE) proposal = await request.json();
    else photos++;
    return answers.shift()!();
  });
  const attempt = async (...replies: (() => Response)[]) => {
    photos = 0;
    answers = replies;
    await OfflineService.sutmitOfflineData(record(), false).catch(() => {});
    return photos;
  };
  const lost = () => Response.error();
  const refused = () => Response.json({ rtnCode: '9999', rtnMsg: '影像资料不存在' });
  const accepted = () => Response.json({ rtnCode: '0000', proposalNoList: ['Z1'] });
  expect(await attempt(uploaded, lost)).toBe(2);
  expect(await attempt(uploaded, lost)).toBe(1);
  expect(await attempt(refused)).toBe(0);
  const ids = { fileId: 'F1', zipFileId: 'Z1', compress: null };
  expect(proposal.prptImageOneByOneDtoList).toMatchObject([{ fileName: '1.jpg' }, ids]);
  expect(await attempt(uploaded, uploaded, accepted)).toBe(2);
  expect(await storedProposal()).toEqual({ submitFlag: 1, proposalno: 'Z1' });
});

test('an upload ends when its user signs out, and the next one sends it anew', async () => {
  const { state, requests } = await useSignedInGateway();
  await savePhoto('1.jpg');
  await savePhoto('2.jpg');
  const goOn = answerAt(Api.FILE_UPLOAD, async (request, ask) => {
    const answer = await ask(request);
    await AuthService.loginOut();
    state.tokens.set('T2', 'zhouping');
    await AuthService.setToken('T2');
    return answer;
  });
  await expect(OfflineService.sutmitOfflineData(record(), false)).rejects.toThrow();
  expect(requests.map(({ headers }) => headers.get('Authorization'))).toEqual(['T1']);
  goOn();
  expect(await OfflineService.sutmitOfflineData(record(), false)).toMatch(/^Z/);
});

test('nothing is sent when the photos or plots cannot be read', async () => {
  const { requests } = await useSignedInGateway();
  await DatabaseManager.createTab('drop table bisPlot');
  await expect(OfflineService.sutmitOfflineData(record(), false)).rejects.toThrow();
  expect(requests).toEqual([]);
});

test('an upload that the phone cannot note is named, so that nobody repeats it', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  await DatabaseManager.createTab(
    "create trigger full before update on proposal begin select raise(abort, 'full'); end",
  );
  const number = await OfflineService.sutmitOfflineData(record(), false);
  await vi.waitFor(() =>
    expect(toasts).toEqual([`暂存单${number}已提交，但本机未能记录，请勿重复上传`]),
  );
});
