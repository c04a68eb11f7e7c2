import { expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { CommonTools } from '@/controller/event/common_tools';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { Operation } from '@/model/workbench/claimTasks/task_codes';
import { FilingCaseResultPageState } from '@/pages/workBench/claimTasks/filingCase/filing_case_result_page_state';
import { Api } from '@/services/api/api';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerRequests, loseAnswers } from '../../../../support/gateway';
import { newRoute } from '../../../../support/screens';

const ok = { rtnCode: '0000' };
const refusal = { rtnCode: '9999', rtnMsg: '系统繁忙' };
const registno = '4320';

/** The summary of what the editor has saved, and what the gateway is asked to save. */
function summaryOf(households: object[], losses: object[], claim: object) {
  const replies: Record<string, object> = {
    [Api.QUERYBYCLAIMNO]: { ...ok, prplclaimDto: { registno, claimno: '5320', ...claim } },
    [Api.SAVECLAIMINFO]: { ...ok, claimno: '5320' },
  };
  const saved: object[] = [];
  answerRequests(async (request) => {
    if (request.url === Api.SAVECLAIMINFO) saved.push(await request.json());
    return Response.json(replies[request.url] ?? ok);
  });
  const route = newRoute({
    prplclaimDto: { registno },
    prplvirturlitemDtoList: households,
    prplclaimlossDtoList: losses,
    claimremark: '已告知',
    operateType: '2',
    canEdit: true,
  });
  return { state: new FilingCaseResultPageState(route, undefined), replies, saved };
}

test('totals are added up exactly where the gateway has none', async () => {
  const { state } = summaryOf(
    [{ lossquantity: 0.1, disasterarea: 3 }, { lossquantity: 0.2 }],
    [{ sumclaim: 1000.1 }, { sumclaim: 500.2 }, {}],
    { disasterarea: 12, sumclaim: 7 },
  );
  await state.load();
  expect(state.claim).toMatchObject({
    damageinsured: 2,
    lossesnumber: 0.3,
    disasterarea: 12,
    affectedarea: 0,
    sumclaim: 1500.3,
  });
});

test('a claim that hasn’t come can’t be saved, and a refused one stays as it was corrected', async () => {
  const back = vi.spyOn(RouterUtil, 'popToPage').mockReturnValue();
  const { state, replies, saved } = summaryOf([{ lossquantity: 3 }], [], {});
  const reply = replies[Api.QUERYBYCLAIMNO]!;
  for (const failure of [refusal, ok]) {
    replies[Api.QUERYBYCLAIMNO] = failure;
    await state.load();
    expect(state).toMatchObject({ claim: null, hasFailed: true });
  }
  replies[Api.QUERYBYCLAIMNO] = reply;
  await state.load();
  state.fields.number('damageinsured', 0).onChanged('4');

  const relent = loseAnswers(Api.SAVECLAIMINFO);
  await state.save(Operation.submission).catch(() => {});
  relent();
  replies[Api.SAVECLAIMINFO] = refusal;
  await state.save(Operation.submission);
  expect(back).not.toHaveBeenCalled();
  // It may be refused because the one before has arrived.
  const refresh = vi.spyOn(CommonTools.refreshStream, 'add');
  state.dispose();
  expect(refresh).toHaveBeenCalledExactlyOnceWith(true);
  replies[Api.SAVECLAIMINFO] = { ...ok, claimno: '5320' };
  await Promise.all([state.save(Operation.submission), state.save(Operation.submission)]);
  expect(back).toHaveBeenCalledExactlyOnceWith('/filing_case/', true);
  const request = {
    operateType: '4',
    claimremark: '已告知',
    prplclaimDto: { damageinsured: 4, lossesnumber: 3 },
  };
  expect(saved).toMatchObject([request, request, request]);
  state.dispose();
  expect(refresh).toHaveBeenCalledOnce();
});

test('who submits other households than a colleague has saved is asked', async () => {
  vi.spyOn(RouterUtil, 'popToPage').mockReturnValue();
  const households = [{ lossamount: 700.1 }, { lossamount: 200.2 }];
  const { state, replies, saved } = summaryOf(households, [], {});
  const dialog = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
  replies[Api.QUERYHOUSEINFO] = { ...ok, householdinfoDtoList: households };
  await state.load();
  await state.save(Operation.draft);
  expect(dialog).not.toHaveBeenCalled();
  expect(saved).toHaveLength(1);

  // The summary doesn't show them, and would write over them.
  replies[Api.QUERYHOUSEINFO] = { ...ok, householdinfoDtoList: [{ lossamount: 800 }] };
  await state.save(Operation.draft);
  expect(dialog.mock.lastCall![0]).toContain('内容已有更新');
  expect(saved).toHaveLength(1);
  dialog.mockImplementation(async (_, yes) => yes());
  await state.save(Operation.submission);
  expect(saved).toHaveLength(2);
  state.dispose();
});

test('totals that an earlier release has kept come back', async () => {
  const { usercode } = await AuthService.getUserInfo();
  const key = `UNSAVED_claim${registno}_${usercode}`;
  const { state, replies } = summaryOf([{ lossquantity: 3 }], [], {});
  replies[Api.QUERYHOUSEINFO] = { ...ok, householdinfoDtoList: [{ lossquantity: 3 }] };
  await state.load();
  // It kept the claim alone.
  const { lines, ...began } = structuredClone({ ...state.claim! });
  const kept = { now: { ...began, damageinsured: 4 }, began, bases: [began] };
  await CacheManager.openOffline().save(key, JSON.stringify(kept));
  const dialog = vi.spyOn(ShowDialogPage, 'alert');
  dialog.mockImplementation(async (_, yes) => yes());
  await state.load();
  expect(dialog.mock.lastCall![0]).toBe('是否恢复上次未保存的内容？');
  expect(state.claim).toMatchObject({ damageinsured: 4, lossesnumber: 3, lines });
  await CacheManager.openOffline().delete(key);
  state.dispose();
});
