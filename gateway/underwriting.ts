import { type Endpoints, refuse } from './endpoint';
import { findProposal } from './proposals';

export const underwritingEndpoints: Endpoints = {
  'POST /api/v1/insurance/agriculture/policy/selfpremiumcontrol/querySubmitproposalagriByPK': ({
    query,
    state,
  }) => {
    const record = findProposal(state, query.proposalno ?? '')?.record;
    if (!record) return refuse('投保单不存在');
    const selfPaid = record.tplanQueryDetailRespDtos?.find(({ payreason }) => payreason === 'R10');
    const { spcflag, reason } = record;
    return { selfpremium: selfPaid?.planfee ?? 0, spcflag, reason };
  },
};
