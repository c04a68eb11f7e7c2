// What anybody may know of a claim, from its policy to its payments.
import { compensationOf } from './calculation_sheets';
import {
  type Claim,
  claimOf,
  closedClaimsOf,
  findClaim,
  householdsOf,
  isClosed,
  nodes,
  policyOf,
  taskStatuses,
} from './claims';
import { isWithin } from './dates';
import { nameOf } from './dictionaries';
import { type Endpoints, pageOf, refuse } from './endpoint';
import { sum } from './money';
import { type Fields, findProposal, insuredPersonOf, mainOf, type Proposal } from './proposals';
import type { State } from './state';

/** "0" under way, "1" completed, "2" cancelled. */
function statusOf(claim: Claim): string {
  // The last task decides, so a case must have at least one. Cancellation is tested first because
  // isClosed knows only a finished 'endca' task. A case whose approval was just submitted has a
  // waiting 'endca' task at its end and so still counts as "0".
  if (claim.tasks.at(-1)!.status === taskStatuses.cancelled) return '2';
  return isClosed(claim) ? '1' : '0';
}

/**
 * Builds one line of the case list. Node and status come from the last task, so the row shows
 * where the case stands now, with both names joined by a slash in nodename.
 */
function caseRowOf(state: State, claim: Claim) {
  const { registno, policyno, claimno, compensateno, report, tasks } = claim;
  const { riskcode, riskCodeName } = mainOf(policyOf(state, claim));
  const { node, status } = tasks.at(-1)!;
  return {
    registno,
    policyno,
    claimno,
    compensateno,
    riskcode,
    riskname: riskCodeName,
    insuredname: report.insuredname,
    damageaddress: report.damageaddress,
    reportdate: report.reportdate,
    reporthour: report.reporthour,
    nodetype: node,
    nodename: `${nodes[node]}/${nameOf('ClaimNodeStatus', status)}`,
  };
}

function findCases(state: State, query: Fields) {
  // Class and risk must match exactly, whereas numbers and the insured's name match on any part. A
  // criterion left out lets every case through. Status isn't tested here, because the counts below
  // need the cases of the other statuses too.
  const found = state.claims.filter((claim) => {
    const { classcode, riskcode } = mainOf(policyOf(state, claim));
    const { registno, policyno, report } = claim;
    return (
      (!query.classcode || classcode === query.classcode) &&
      (!query.riskcode || riskcode === query.riskcode) &&
      registno.includes(query.registno ?? '') &&
      policyno.includes(query.policyno ?? '') &&
      report.insuredname.includes(query.insuredname ?? '') &&
      isWithin(report.reportdate, query.reportdatestart, query.reportdateend)
    );
  });
  // Counts and rows come from the same search, so the three numbers stay the same whichever status
  // is asked for. With 5 cases under way, 3 completed and 1 cancelled, asking for "1" pages
  // through 3 rows and still reports 5, 3 and 1. A missing or unknown nodestatus gives no rows but
  // leaves the counts intact.
  const withStatus = (status: string) => found.filter((claim) => statusOf(claim) === status);
  const rows = withStatus(query.nodestatus).map((claim) => caseRowOf(state, claim));
  return {
    countDeal: withStatus('0').length,
    countDone: withStatus('1').length,
    countCancle: withStatus('2').length,
    pageInfo: pageOf(rows, query.pageNum, query.pageSize, 0),
  };
}

/**
 * Works out what is left of the insured sum. Coverages of 60000 and 40000 with 30000 paid leave
 * 70000; had 120000 been paid, the result would be held at 0 and not fall below it.
 */
function policyFactsOf(state: State, policy: Proposal) {
  const main = mainOf(policy);
  const { policyno, riskcode, riskCodeName, startdate, enddate, starthour, endhour } = main;
  // Only closed claims reduce the remainder, so a case still under way doesn't show here, however
  // far its adjustment has come. A closed claim without an adjustment counts as 0.
  const paid = closedClaimsOf(state, policyno).map(
    ({ adjustment }) => adjustment?.sumthispaid ?? 0,
  );
  // A policy record may lack the list of coverages. The amounts pass through Number before they
  // are added up.
  const coverages = policy.record.titemkindMainQueryDetailRespDtos ?? [];
  const sumamount = sum(coverages.map(({ amount }) => Number(amount)));
  return {
    policyno,
    riskcode,
    riskname: riskCodeName,
    insuredname: insuredPersonOf(policy).insuredname,
    comcode: main.comcode,
    comname: main.comName,
    startdate,
    enddate,
    starthour,
    endhour,
    sumamount,
    residualinsurance: Math.max(0, sum([sumamount, -sum(paid)])),
  };
}

/**
 * Joins two views of the accident: address, date and hour as reported, cause, area and subject as
 * found. The version tells the screen how often surveys have corrected the second part.
 */
function accidentOf(state: State, claim: Claim) {
  const { registno, report, found, version } = claim;
  const main = mainOf(policyOf(state, claim));
  return {
    registno,
    riskcode: main.riskcode,
    riskcodename: main.riskCodeName,
    insuredname: report.insuredname,
    coinsflag: Number(main.coinsflag),
    coinsflagname: main.coinsflagname,
    sumamount: main.sumamount,
    damageaddress: report.damageaddress,
    damagestartdate: report.damagestartdate,
    damagestarthour: report.damagestarthour,
    catastropheCode: found.catastropheCode,
    catastropheName: found.catastropheName,
    causeAreaCode: found.areaCode,
    causeCode: found.causeCode,
    causeName: found.causeName,
    causeDateTime: found.causeDateTime,
    damagedSuject: found.subjectCode,
    damagedSubjectName: found.subjectName,
    version,
  };
}

/** Lists that hold nothing are left out. */
const listed = (rows: Fields[] = []) => (rows.length > 0 ? rows : undefined);

/** What the first of the insured is paid for all, and what they have lost together. */
function summaryOf(state: State, claim: Claim) {
  const { adjustment } = claim;
  const households = householdsOf(claim);
  // Name, identity, phone and card are taken from the first household line, so the order of the
  // lines matters. Without any line the answer is an empty object, and the policy isn't even
  // looked up.
  const [first] = households;
  if (!first) return {};
  const policy = policyOf(state, claim);
  const { unitcode, unitname, templatecode } = mainOf(policy);
  // Animals have no area.
  const units =
    templatecode === 'T02'
      ? ['deathunit', 'killunit']
      : ['disasterunit', 'affectedunit', 'noproductionunit'];
  // Lines lack the keys that don't apply to them, so a missing value counts as 0: areas of 2, none
  // and 1.5 make 3.5. That lets the same totals be asked for plots and for animals.
  const total = (key: string) => sum(households.map((line) => line[key] ?? 0));
  // Serves only to find the name of each adjusted loss's coverage by its kindcode. A code that the
  // policy doesn't list leaves kindcodename undefined.
  const { titemkindMainQueryDetailRespDtos: coverages = [] } = policy.record;
  return {
    insuredname: first.familyname,
    identifynumber: first.identifynumber,
    mobile: first.contactway,
    account: first.cardnumber,
    lossname: first.itemdetailname,
    damageinsured: new Set(households.map(({ familyno }) => familyno)).size,
    disasterarea: total('disasterarea'),
    affectedarea: total('affectedarea'),
    noproductionarea: total('noproductionarea'),
    deathquantity: total('deathquantity'),
    killquantity: total('killquantity'),
    ...Object.fromEntries(
      units.flatMap((key) => [
        [key, unitcode],
        [`${key}CName`, unitname],
      ]),
    ),
    sumthispaid: adjustment?.sumthispaid ?? 0,
    prpcinsuredSummaryDtoList: listed(
      adjustment?.prpllossDtoList?.map(({ lossname, kindcode, sumrealpay }: Fields) => ({
        itemcodename: lossname,
        kindcodename: coverages.find((coverage) => coverage.kindcode === kindcode)?.kindname,
        sumrealpay,
      })),
    ),
  };
}

/**
 * Until an adjustment is saved there are no fees, and callers get an empty list they can map and
 * add up without a check.
 */
const feesOf = ({ adjustment }: Claim): Fields[] => adjustment?.paidFeeDtoList ?? [];

const totalOf = (fees: Fields[]) => sum(fees.map(({ chargeamount }) => chargeamount ?? 0));

/**
 * The one place where the payable sum is worked out; the approver's payment facts use it too.
 * Compensation and fees are added and the prepayment is taken off: 1000 + 50 - 200 = 850. The
 * result isn't held at zero, so it turns negative when more was prepaid than is due.
 */
export function totalsOf(claim: Claim) {
  const sumdutypaid = compensationOf(claim.adjustment?.prpllossDtoList ?? []);
  const sumnodutyfee = totalOf(feesOf(claim));
  // The prepayment sits one level deeper in the adjustment than the losses and fees, and either
  // level may be absent.
  const sumprepaid = claim.adjustment?.saveSumPaidReqDto?.sumprepaid ?? 0;
  return {
    currency: 'CNY',
    currencyCName: '人民币',
    sumdutypaid,
    sumnodutyfee,
    sumprepaid,
    sumthispaid: sum([sumdutypaid, sumnodutyfee, -sumprepaid]),
  };
}

const agriculture = '/temp/api/v1/insurance/agriculture';

/**
 * Handlers that go through claimOf refuse an unknown case, while those that use findClaim answer
 * with undefined fields. Whoever swaps one for the other changes what the caller sees.
 */
export const inquiryEndpoints: Endpoints = {
  [`POST ${agriculture}/claimtoapp/queryClaimDetailListToApp`]: ({ body, state }) =>
    findCases(state, body),

  [`POST ${agriculture}/policy/queryPolicyDetailToClaimApp`]: ({ body, state }) => {
    // The policy is looked up directly, since this question needs no claim. The result has to be
    // checked before policyFactsOf, which reads the policy's record.
    const policy = findProposal(state, body.policyno);
    return policy ? policyFactsOf(state, policy) : refuse('保单不存在');
  },

  [`POST ${agriculture}/prplregist/queryDangerInfoToApp`]: ({ body, state }) =>
    accidentOf(state, claimOf(state, body.registno)),

  // Clauses are numbered from 1 in the order the policy holds them. An unknown policy and one
  // without clauses look alike here: in both cases the list is left out.
  [`POST ${agriculture}/policy/queryCengageToClaimApp`]: ({ body, state }) => ({
    prpCengageDtoList: listed(
      findProposal(state, body.policyno)?.record.tengageQueryDetailRespDtos?.map(
        ({ clausecode, clausename, clauses }, index) => ({
          policyno: body.policyno,
          serialno: index + 1,
          lineno: 1,
          clausecode,
          clausecodename: clausename,
          clauses,
          titleflag: '0',
          flag: '1',
        }),
      ),
    ),
  }),

  [`POST ${agriculture}/prplcompensate/queryClaimSummaryToApp`]: ({ body, state }) =>
    summaryOf(state, claimOf(state, body.registno)),

  [`POST ${agriculture}/prplcharge/queryPaidFeeToApp`]: ({ body, state }) => {
    // Total and rows are drawn from the same fees, so they agree. With no fees the rows are left
    // out, but the total is still sent.
    const fees = feesOf(claimOf(state, body.registno));
    return {
      sumchargeamount: totalOf(fees),
      paidFeeToAppDtoList: listed(
        fees.map(({ accountcode, chargeamount, chargecode, chargename, payobjectname }) => ({
          accountcode,
          chargeamount,
          chargecode,
          chargename,
          payobjectname,
          currency: 'CNY',
          currencyCName: '人民币',
        })),
      ),
    };
  },

  [`POST ${agriculture}/prplcompensate/querySumpayToApp`]: ({ body, state }) =>
    totalsOf(claimOf(state, body.registno)),

  // Any of the case's three numbers will do. An unknown one isn't refused; the list is left out,
  // just as for a case that nobody has decided on yet. The latest decision comes first.
  [`POST ${agriculture}/approvalInfo/queryList`]: ({ body, state }) => ({
    queryDtoList: listed(findClaim(state, body.businessNo)?.approvals),
  }),

  // Sends back the claim number as it was asked, even if no case has it. The texts stay undefined
  // until an adjustment has saved them.
  [`POST ${agriculture}/adjustment/queryAdjustmentReport`]: ({ body, state }) => ({
    claimno: body.claimno,
    prplltextContexts: findClaim(state, body.claimno)?.adjustment?.prplltextContexts,
  }),

  // Payments are part of what the adjustment saved, hence the fixed node type 'compe'. Unlike the
  // two calls above, this one refuses an unknown case.
  [`POST ${agriculture}/prplclaimpayment/queryPaymentListToApp`]: ({ body, state }) => ({
    prplclaimpaymentToAppDtoList: listed(
      claimOf(state, body.registno).adjustment?.prplclaimpaymentDtoList?.map(
        ({ accountcode, payfeename, payreffee, remark }: Fields) => ({
          accountcode,
          payfeename,
          payreffee,
          nodetype: 'compe',
          remark,
        }),
      ),
    ),
  }),
};
