// What was read of a record is sent back as it came: with its blanks, its dates and all digits of its numbers.
import { beforeEach, expect, test } from 'vitest';
import { FormPaidLossRespDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import { HouseholdinfoRespDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_resp_dto';
import { QueryClaimDetailResDto } from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import { QueryClaimLossListResDto } from '@/model/workbench/claimTasks/filingcase/query_claim_loss_list_res_dto';
import { SaveQuickClaimReqDto } from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { type Json, parseJson } from '@/platform/http';
import { Api } from '@/services/api/api';
import type { RecordType } from '@/services/api/ask_gateway';
import { answerAt, useSignedInGateway } from '../../support/gateway';
import { editors, prepareEditors } from './editors';

beforeEach(prepareEditors);

const records: [editor: keyof typeof editors, url: string, type: RecordType][] = [
  ['a farmer', Api.QUERY_CUSTOMERINFO, HistoryCustomerQueryRespDto],
  ['a proposal', Api.QUERY_PROPOSA_DETAIL, ProposalSaveReq],
  ['a survey', Api.QUERY_DETIAL_INFO, CheckResp],
  ['a registration', Api.QUERYBYCLAIMNO, QueryClaimDetailResDto],
  ['a registration', Api.QUERYLOSSLIST, QueryClaimLossListResDto],
  ['a registration', Api.QUERYHOUSEINFO, HouseholdinfoRespDto],
  ['an adjustment', Api.QUERYPAIDLOSS, FormPaidLossRespDto],
  ['a quick claim', Api.QUICK_QUERY, SaveQuickClaimReqDto],
];

/** Values that get lost where somebody reads more into them than they say. */
const delicate = (reply: Json): Json =>
  parseJson(
    JSON.stringify(reply, (_, value) =>
      typeof value === 'string' && value && Number.isNaN(Number(value)) ? ` ${value} ` : value,
    ).replace(/(?<=[:,[])"([1-9]\d{15,})"(?!:)/g, '$1'),
  );

/** Of an answer what the record knows; what has no value there may have one of the record's own. */
function knownOf(answer: Json, written: Json): Json {
  if (answer === null || answer === undefined) return written;
  if (typeof answer !== 'object' || typeof written !== 'object') return answer;
  if (Array.isArray(answer)) return answer.map((entry, index) => knownOf(entry, written[index]));
  const keys = Object.keys(written);
  return Object.fromEntries(keys.map((key) => [key, knownOf(answer[key], written[key])]));
}

test.each(records)('the answer about %s at %s goes back as it came', async (name, url, type) => {
  const { state } = await useSignedInGateway();
  let answer: Json;
  answerAt(url, async (request, ask) => {
    const response = await ask(request);
    answer = delicate(await response.clone().json());
    return response;
  });
  await editors[name]!.open(state);
  const written = JSON.parse(JSON.stringify(type.fromJson(answer)));
  expect(answer.rtnCode).toBe('0000');
  expect(written).toEqual(knownOf(answer, written));
});
