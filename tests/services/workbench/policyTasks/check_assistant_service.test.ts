import { expect, test, vi } from 'vitest';
import { CheckAssistantPersonInfoDetailReq } from '@/model/workbench/policyTasks/check_assistant_person_detail';
import { CheckAssistantService } from '@/services/workbench/policyTasks/check_assistant_service';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const ask = (proposalno: string) =>
  CheckAssistantService.queryCheckAssistantPersonDetailReq(
    CheckAssistantPersonInfoDetailReq.with({ proposalno, pageNum: 0, pageSize: 1 }),
  );

test('the detail tells the household and the kind of proposal', async () => {
  const { requests } = await useSignedInGateway();
  const { querystandardsubDetailDto } = await ask('1313208322026000121');
  expect(querystandardsubDetailDto).toMatchObject({
    familyno: 1,
    familyname: '徐兰英',
    proposaltype: '01',
    amount: 0,
    locationmodels: null,
  });
  expect(await requests[0]!.json()).toEqual({
    familyno: null,
    pageNum: 0,
    pageSize: 1,
    participation: null,
    proposalno: '1313208322026000121',
    virturlflag: null,
  });
});

test('a refusal is handed on, and no reply is an empty record', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const refused = { querystandardsubDetailDto: null, rtnCode: '9999', rtnMsg: '分户信息不存在' };
  expect(await ask('')).toEqual(refused);
  expect(toasts).toEqual([]);
  answerRequests(() => new Response(''));
  const empty = { querystandardsubDetailDto: null, rtnCode: null, rtnMsg: null };
  expect(await ask('')).toEqual(empty);
  await vi.waitFor(() => expect(toasts).toEqual(['服务异常!']));
});
