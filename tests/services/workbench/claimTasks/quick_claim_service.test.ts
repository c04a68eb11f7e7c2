import { expect, test, vi } from 'vitest';
import { SaveQuickClaimReqDto } from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { QuickClaimService as Quick } from '@/services/workbench/claimTasks/quick_claim_service';
import { answerRequests } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

test('a refused claim is a new one; one that can’t be read is none', async () => {
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '没有数据' }));
  expect(await Quick.queryQuickClaim('4')).toMatchObject({
    prplQuickHouseHoldDtos: [],
    prplQuickLossDtos: [],
    prplQuickClaimPaymentDtos: [],
    prplQuickCheckDto: null,
    registno: null,
  });
  expect(toasts.splice(0)).toEqual(['没有数据']);
  // Saving it would overwrite what is there.
  answerRequests(() =>
    Response.json({ rtnCode: '0000', prplQuickCheckDto: { estimateLoss: '约12' } }),
  );
  expect(await Quick.queryQuickClaim('4')).toBeNull();
  expect(toasts).toEqual(['服务异常!']);
});

test('a reason is asked for again after five minutes or a new verification, or when there was none', async () => {
  const answers = ['', '超过限额', '金额不符', '资料不全'];
  const requests = vi.fn();
  answerRequests(() => {
    requests();
    return Response.json({ rtnCode: '0000', rtnMsg: answers.shift() });
  });
  const ask = () => Quick.queryFailReason('2', '4');
  expect([await ask(), await ask(), await ask()]).toEqual(['', '超过限额', '超过限额']);
  expect(requests).toHaveBeenCalledTimes(2);
  vi.setSystemTime(Date.now() + 301_000);
  expect(await ask()).toBe('金额不符');
  await Quick.forgetFailReason('2', '4');
  expect(await ask()).toBe('资料不全');
});

test('a refusal says why, and what was asked isn’t done', async () => {
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '案件已锁定' }));
  expect(await Quick.saveQuickClaim(new SaveQuickClaimReqDto())).toBe(false);
  expect(await Quick.saveQuickClaimWorkFlow({})).toBe(false);
  expect(await Quick.giveUpQuickClaim({})).toBe(false);
  expect(await Quick.queryHistoryClaimInfo('2', '4')).toEqual({});
  expect(await Quick.queryQuickClaimList({})).toBeNull();
  expect(new Set(toasts)).toEqual(new Set(['案件已锁定']));
});
