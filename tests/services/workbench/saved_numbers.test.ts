// Some gateways answer a save with nothing but success.
import { expect, test, vi } from 'vitest';
import { SaveClaimReqDto } from '@/model/workbench/claimTasks/filingcase/save_claim_req_dto';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { answerRequests } from '../../support/gateway';
import { recordToasts } from '../../support/toasts';

test('what is saved keeps its number, and of what is new nobody knows where it is', async () => {
  answerRequests(() => Response.json({ rtnCode: '0000' }));
  const toasts = recordToasts();
  const record = TemporarySaveReq.fromJson({ reservationNo: 'T1' });
  const proposal = ProposalSaveReq.fromJson({ tmainQueryDetailRespDto: { proposalno: '1' } });
  const claim = SaveClaimReqDto.fromJson({ prplclaimDto: { registno: '4' } });
  expect(await TemporaryService.save(record)).toBe('T1');
  expect((await ProposalService.saveProposal(proposal))!.proposalno).toBe('1');
  expect(await FilingCaseService.saveClaimInfo(claim)).toBe('4');
  expect(toasts).toEqual([]);

  expect(await TemporaryService.save(new TemporarySaveReq())).toBeNull();
  expect(await ProposalService.saveProposal(new ProposalSaveReq())).toBeNull();
  // A draft may have become a proposal with another number.
  proposal.tmainQueryDetailRespDto!.proposalno = 'T1';
  expect(await ProposalService.saveProposal(proposal)).toBeNull();
  await vi.waitFor(() => expect(toasts).toEqual(Array(3).fill('未收到结果，请先核对列表')));
});
