import { expect, test, vi } from 'vitest';
import { AppQueryByRegistnoReq } from '@/model/workbench/claimTasks/app_query_req';
import { CatastropheCodeReq } from '@/model/workbench/claimTasks/catastrophe';
import { SavePrplcertifyimgReqDto } from '@/model/workbench/claimTasks/certify_images';
import { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import { SurveyAssisService as Surveys } from '@/services/workbench/claimTasks/survey_assis_service';
import { answerRequests, loseNetwork } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

/** Answers every request alike, and counts them. */
function answer(reply: object | null) {
  const count = vi.fn();
  answerRequests(() => {
    count();
    return reply ? Response.json(reply) : new Response(null, { status: 204 });
  });
  return count;
}

const queryCheck = () => Surveys.queryDetialInfo(AppQueryByRegistnoReq.with({ registNo: '4' }));

test('a survey is read whatever its values are, a refused one too', async () => {
  const toasts = recordToasts();
  const facts = { affectedarea: '12.5', damageinsured: 3, checker1: true, version: 7 };
  answer({ rtnCode: '9999', rtnMsg: '未查询到数据', ...facts });
  const check = (await queryCheck())!;
  expect(check).toMatchObject({
    rtnCode: '9999',
    affectedarea: 12.5,
    deathquantity: 0,
    damageinsured: '3',
    checker1: 'true',
    remark: '',
    gisinfolist: null,
    version: null,
    newCauseName: null,
  });
  expect(CheckResp.fromJson({ gisinfolist: [] }).toJson()).toMatchObject({ gisinfolist: [] });

  check.fromSurveyList({ version: 2, newCauseName: '洪涝', affectedarea: 1, oldCauseCode: '02' });
  expect(check).toMatchObject({ version: 2, newCauseName: '洪涝', newAdministration5: '' });
  expect(check.affectedarea).toBe(12.5);
  expect(toasts.splice(0)).toEqual(['未查询到数据']);

  answer(null);
  expect(await queryCheck()).toBeNull();
  answer({ gisinfolist: [{ latitude: [33] }] });
  expect(await queryCheck()).toBeNull();
  expect(toasts).toEqual(['服务异常!', '服务异常!']);
});

const events = (causeCode: string) =>
  Surveys.findCatastropheCode(CatastropheCodeReq.with({ causeCode }));

test('what a picker offers isn’t taken for empty when it is refused', async () => {
  const toasts = recordToasts();
  for (const ask of [Surveys.findAdviceReason, Surveys.findSurveyLoss, events]) {
    answer({ rtnCode: '9999', rtnMsg: `维护中${toasts.length}` });
    expect(await ask('1')).toBeNull();
  }
  expect(toasts).toEqual(['维护中0', '维护中1', '维护中2']);
});

test.each([
  {
    what: 'causes',
    ask: async (policy: string) => (await Surveys.findAdviceReason(policy))?.choices ?? [],
    empty: { rtnCode: '9999' },
    reply: { rtnCode: '0000', codelist: ['01,02,03'], list: ['暴雨,洪涝'] },
    names: ['暴雨', '洪涝'],
  },
  {
    what: 'subjects',
    ask: async (policy: string) =>
      (await Surveys.findSurveyLoss(policy))!.map(({ itemcname }) => ({ chipName: itemcname })),
    empty: { rtnCode: '0000', list: [] },
    reply: { list: [{ itemcode: '0101', itemcname: '水稻' }] },
    names: ['水稻'],
  },
  {
    what: 'catastrophes',
    ask: async (cause: string) => (await events(cause))!.choices,
    empty: { rtnCode: '0000', content: [] },
    reply: { content: [{ catastropheCode: 'ZH1', catastropheName: '江淮强降雨' }] },
    names: ['江淮强降雨'],
  },
])('$what are kept for five minutes, unless there are none', async (offer) => {
  const { ask, empty, reply, names } = offer;
  vi.useFakeTimers({ toFake: ['Date'] });
  expect([answer(empty), await ask('1')]).toEqual([expect.anything(), []]);
  const count = answer(reply);
  const found = async (key: string) => (await ask(key)).map(({ chipName }) => chipName);
  expect([await found('1'), await found('1')]).toEqual([names, names]);
  expect(count).toHaveBeenCalledTimes(1);
  await found('2');
  expect(count).toHaveBeenCalledTimes(2);
  vi.advanceTimersByTime(301_000);
  await found('1');
  expect(count).toHaveBeenCalledTimes(3);

  // Where there is no signal, an old list is better than none.
  vi.advanceTimersByTime(301_000);
  const toasts = recordToasts();
  loseNetwork();
  expect(await found('1')).toEqual(names);
  expect(toasts).toEqual([]);
});

test('filed photos come back with their numbers', async () => {
  const toasts = recordToasts();
  const file = () => Surveys.savePrplcertifyImgList(new SavePrplcertifyimgReqDto());
  answer({ rtnCode: '0000', materialParamList: [['x', 3, 'F1']] });
  expect(await file()).toMatchObject([{ fileid: 'F1', serialno: 3 }]);
  answer({ rtnCode: '0000' });
  expect(await file()).toEqual([]);
  answer({ rtnCode: '1001', rtnMsg: '影像资料不存在' });
  expect(await file()).toBeNull();
  expect(toasts).toEqual(['影像资料不存在']);
});
