import { AuthService } from '@/controller/session/auth_service';
import {
  SubmitUnderwrittenBaseReq,
  SubmitUnderwrittenReq,
} from '@/model/workbench/policyTasks/proposal/submit_underwritten_req';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { Alert } from '@/utils/alert';

/** Hands a saved proposal to the underwriters. Tells whether they have it; the user knows, too. */
export async function submitProposal(
  proposal: Pick<SubmitUnderwrittenBaseReq, 'proposalno' | 'spcflag' | 'reason'>,
): Promise<boolean> {
  const { usercode } = await AuthService.getUserInfo();
  const request = SubmitUnderwrittenBaseReq.with({ ...proposal, usercode: usercode ?? '' });
  const reply = await ProposalService.submitUnderwrittenQuery(
    SubmitUnderwrittenReq.with({ submitUnderwrittenBaseReqDtos: [request] }),
  );
  const isSubmitted = reply?.code === '0000';
  Alert(isSubmitted ? '提交核保成功' : reply?.msg || '提交核保失败');
  return isSubmitted;
}
