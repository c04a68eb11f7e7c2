// The policies that proposals have become, and those of them that are due for renewal.
import { day, isWithin } from './dates';
import { bare, type Endpoints, pageOf, refuse } from './endpoint';
import { branchOf } from './offices';
import { rowOf as proposalRowOf } from './proposal_endpoints';
import {
  applicantOf,
  type Fields,
  findProposal,
  mainOf,
  type Proposal,
  receivePayments,
} from './proposals';
import type { State } from './state';

/** "1" planting, greenhouses with it, "2" breeding and "3" forest insurance. */
export const categoryOf = (proposal: Proposal): string =>
  ({ T02: '2', T03: '3' })[mainOf(proposal).templatecode as string] ?? '1';

const rowOf = (proposal: Proposal): Fields => ({
  ...proposalRowOf(proposal),
  appliidentifynumber: applicantOf(proposal).identifynumber,
});

const policiesOf = (state: State) => state.proposals.filter(({ stage }) => stage === 'policy');

/** Whether a text is in a policy's number or in the name of anybody whom it concerns. */
const concerns = (policy: Proposal, text = '') =>
  [
    mainOf(policy).policyno,
    proposalRowOf(policy).appliname,
    ...policy.households.map(({ insuredName }) => insuredName),
  ].some((value) => value.includes(text.trim()));

/** How long before a policy ends, and after, it can be renewed. */
const renewalDays = { before: 90, after: 30 };

function dueForRenewal(state: State): Proposal[] {
  const renewed = new Set(state.proposals.map((proposal) => mainOf(proposal).repolicyno));
  return policiesOf(state)
    .filter((policy) => {
      const { policyno, enddate } = mainOf(policy);
      return (
        isWithin(enddate, day(-renewalDays.after), day(renewalDays.before)) &&
        !renewed.has(policyno)
      );
    })
    .sort((a, b) => mainOf(a).enddate.localeCompare(mainOf(b).enddate));
}

const policies = '/temp/api/v1/insurance/agriculture/policy';

export const policyEndpoints: Endpoints = {
  [`POST ${policies}/queryPolicyList`]: ({ body, state }) => {
    receivePayments(state);
    const found = policiesOf(state).filter(
      (policy) =>
        mainOf(policy).comcode.startsWith(branchOf(body.comCode ?? '')) &&
        proposalRowOf(policy).appliname.includes(body.appliName ?? '') &&
        concerns(policy, body.participation),
    );
    const rows = (category: string) =>
      found.filter((policy) => category === '0' || categoryOf(policy) === category).map(rowOf);
    return {
      appQueryPolicyBaseInfolist: pageOf(rows(body.querytype), body.pageNum, body.pageSize, 0),
      sumcount: rows('0').length,
      t01count: rows('1').length,
      t02count: rows('2').length,
      t03count: rows('3').length,
    };
  },

  [`POST ${policies}/queryPolicyDetail`]: ({ body, state }) => {
    const proposal = findProposal(state, body.policyno);
    return proposal?.stage === 'policy' ? bare(rowOf(proposal)) : refuse('保单不存在');
  },

  [`POST ${policies}/queryContinuumPolicyList`]: ({ body, state }) => {
    const rows = dueForRenewal(state)
      .filter((policy) => concerns(policy, body.participation))
      .map(rowOf);
    return {
      appQueryPolicyBaseInfolist: pageOf(rows, body.pageNum, body.pageSize, 0),
      sumcount: rows.length,
    };
  },
};
