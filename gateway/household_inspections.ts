// How the inspection of each household's insured objects went.
import { nameOf } from './dictionaries';
import { type Endpoints, refuse } from './endpoint';
import { findProposal, mainOf } from './proposals';

export const householdInspectionEndpoints: Endpoints = {
  'POST /temp/api/v1/insurance/agriculture/prptmainstandardsub/querystanddetail': ({
    body: { proposalno, pageNum },
    state,
  }) => {
    const proposal = findProposal(state, proposalno);
    // `pageNum` is used as an index, so 0 is the first household and each page shows one.
    const household = proposal?.households[pageNum];
    // One check covers both an unknown proposal and a number past the last household, since either
    // leaves `household` undefined. mainOf below relies on it, as it needs a proposal that exists.
    if (!household) return refuse('分户信息不存在');
    const main = mainOf(proposal);
    // The person comes from the household, policy type and risk from the proposal's main record.
    return {
      querystandardsubDetailDto: {
        proposalno,
        proposaltype: main.policytype,
        proposaltypename: main.policytypename,
        riskcode: main.riskcode,
        riskcodename: main.riskCodeName,
        familyno: Number(household.familyNo),
        familyname: household.insuredName,
        identifytype: household.identifytype,
        identifytypename: nameOf('IdentifyType', household.identifytype),
        identifynumber: household.identifyNumber,
        applimobile: household.contactWay,
      },
    };
  },
};
