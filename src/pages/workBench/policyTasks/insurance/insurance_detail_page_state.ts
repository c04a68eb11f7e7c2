import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { ScreenState } from '@/provider/screen_state';

/** A new proposal, for which the editor has nothing to load. */
export interface NewProposal {
  proposal: ProposalSaveReq;
  households: CustomerListRespDto[];
}

export class InsuranceDetailPageState extends ScreenState<NewProposal | undefined> {}
