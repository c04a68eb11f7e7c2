// What an approver reads about a claim's task, and asks for when somebody else shall take it.

import { totalsOf } from './claim_inquiry';
import {
  addMessage,
  areaNameOf,
  type Claim,
  claimOf,
  closedClaimsOf,
  householdsOf,
  isOpen,
  policyOf,
  taskAt,
  workflowOf,
} from './claims';
import { now } from './dates';
import { type Call, type Endpoints, refuse } from './endpoint';
import { offices } from './offices';
import { mainOf } from './proposals';
import type { State } from './state';

/**
 * Gathers the policy, the coinsurance and the people concerned for the approver. The policy must
 * exist, since mainOf gets whatever policyOf finds. The operator's name comes from the last
 * adjustment task and stays undefined until somebody has taken that task up.
 */
function policyFactsOf(state: State, claim: Claim) {
  const main = mainOf(policyOf(state, claim));
  // Takes the claims on the same policy that are settled, this one among them once it is closed.
  // Their household lines hold one entry for each plot or herd, so the Set over familyno counts a
  // household once: lines of families A, A and B in two claims give 2.
  const paid = closedClaimsOf(state, claim.policyno);
  return {
    registNo: claim.registno,
    claimNo: claim.claimno,
    compensateNo: claim.compensateno,
    riskcode: main.riskcode,
    riskcodename: main.riskCodeName,
    insuredName: claim.report.insuredname,
    comcode: main.comcode,
    comName: main.comName,
    coinsflag: main.coinsflag,
    coinsflagname: main.coinsflagname,
    coinsrate: 100,
    startdate: main.startdate,
    enddate: main.enddate,
    opeteratorName: taskAt(claim, 'compe')?.handler?.userName,
    sumInsured: main.suminsured,
    sumAmount: main.sumamount,
    sumPaidFarmerCount: new Set(
      paid.flatMap((other) => householdsOf(other).map(({ familyno }) => familyno)),
    ).size,
  };
}

/**
 * Date and hour are those the reporter gave, while cause and catastrophe are as the survey found
 * them. A blank damage address falls back to the area names joined together, which is why || is
 * used and not ??.
 */
function accidentOf({ report, found }: Claim) {
  return {
    damageAddress: report.damageaddress || areaNameOf(found.areaCode),
    damageDate: `${report.damagestartdate} ${report.damagestarthour}`,
    damageName: found.causeName,
    findCatasInfoByRegistDto: {
      ctastropheCode: found.catastropheCode,
      ctastropheName: found.catastropheName,
    },
  };
}

/**
 * Shares totalsOf with the inquiry screens, so both show the same amounts. With 1000 of
 * compensation, 50 of fees and 200 prepaid, sumLoss is 1000, advanceAmount 200 with flag '1', and
 * sumPaid 850.
 */
function paymentOf(claim: Claim) {
  const { currency, sumdutypaid, sumprepaid, sumthispaid } = totalsOf(claim);
  return {
    currency,
    advanceFlag: sumprepaid > 0 ? '1' : '0',
    advanceAmount: sumprepaid,
    sumLoss: sumdutypaid,
    sumPaid: sumthispaid,
  };
}

function reopeningOf(state: State, claim: Claim) {
  const { registno, claimno, policyno, report, reopening } = claim;
  // The field is set only for a case that was opened again, so its absence is answered with a
  // refusal and not with a half-filled record. Below, its entries are spread last and win over a
  // field of the same name.
  if (!reopening) return refuse('该赔案未重开');
  const { riskcode, classcode, comcode } = mainOf(policyOf(state, claim));
  return {
    registNo: registno,
    claimNo: claimno,
    policyNo: policyno,
    riskCode: riskcode,
    classCode: classcode,
    makeCom: comcode,
    insuredName: report.insuredname,
    damageStartDate: report.damagestartdate,
    ...reopening,
  };
}

/**
 * Prefills the application form and stores nothing; the time is that of this call, so asking again
 * gives a later one.
 */
function applicationOf(state: State, claim: Claim) {
  const { riskcode, riskCodeName, comcode } = mainOf(policyOf(state, claim));
  return {
    registno: claim.registno,
    policyNo: claim.policyno,
    insuredname: claim.report.insuredname,
    riskcode,
    riskcodename: riskCodeName,
    comcode,
    comname: offices[comcode],
    handlername: offices[comcode],
    reassignmenttime: now(),
  };
}

/** Somebody else in the office takes the application up; here it is noted. */
function apply({ body, state, user }: Call) {
  const claim = claimOf(state, body.registNo);
  // Searches the requests as well as the regular tasks, because approvers' questions such as a
  // cancellation are kept apart from claim.tasks.
  const task = workflowOf(claim).find(({ logno }) => logno === body.logNo);
  // Open means neither done nor cancelled, so a returned task can still be applied for.
  if (task && !isOpen(task)) return refuse('该任务已处理，不能申请改派');
  // The application lives on only as a contact record at the front of claim.messages; the task
  // keeps its handler and status.
  addMessage(claim, 'veric', `申请改派：${body.appliReason}`, user);
  return {};
}

const agriculture = '/temp/api/v1/insurance/agriculture';

export const checkingFactEndpoints: Endpoints = {
  [`POST ${agriculture}/actualCompensate/queryPolicyInfo`]: ({ body, state }) =>
    policyFactsOf(state, claimOf(state, body.claimNo)),

  // This call names the claim in query, not in body. Without a number claimOf finds no case and
  // throws its refusal.
  [`POST ${agriculture}/filingAudit/queryRisk`]: ({ query, state }) =>
    accidentOf(claimOf(state, query.claimno ?? '')),

  'POST /temp/api/v1/insurance/public/actualCompensate/query': ({ body, state }) =>
    paymentOf(claimOf(state, body.businessNo)),

  'POST /api/v1/insurance/public/recase/query': ({ body, state }) =>
    reopeningOf(state, claimOf(state, body.reCaseClaimNo)),

  [`POST ${agriculture}/changeApplication/queryApplicationInfo`]: ({ body, state }) =>
    applicationOf(state, claimOf(state, body.registNo)),

  [`POST ${agriculture}/changeApplication/saveApplication`]: apply,
};
