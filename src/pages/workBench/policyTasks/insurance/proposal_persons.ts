import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';

export const applicantOf = ({ tappliQueryDetailjRespDtos }: ProposalSaveReq) =>
  tappliQueryDetailjRespDtos?.find(({ insuredflag }) => insuredflag === '2');

export const insuredOf = ({ tinsuredQueryDetailjRespDtos }: ProposalSaveReq) =>
  tinsuredQueryDetailjRespDtos?.find(({ insuredflag }) => insuredflag === '1');

/** Both of them, as far as there are any. */
export const personsOf = (proposal: ProposalSaveReq) =>
  [applicantOf(proposal), insuredOf(proposal)].filter((person) => person !== undefined);
