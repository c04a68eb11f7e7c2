import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';

export const applicantOf = ({ tappliQueryDetailjRespDtos }: ProposalSaveReq) =>
  tappliQueryDetailjRespDtos?.find(({ insuredflag }) => insuredflag === '2');

export const insuredOf = ({ tinsuredQueryDetailjRespDtos }: ProposalSaveReq) =>
  tinsuredQueryDetailjRespDtos?.find(({ insuredflag }) => insuredflag === '1');
