// Small losses that are settled on the spot: saved, verified by the gateway itself, and confirmed by the
// insured with their face.
import {
  type Claim,
  claimOf,
  closedClaimsOf,
  findClaim,
  finish,
  policyOf,
  type QuickClaim,
  taskAt,
  taskStatuses,
} from './claims';
import { now } from './dates';
import { bare, type Endpoints, open, pageOf, Refusal, refuse, succeeded } from './endpoint';
import { sum } from './money';
import { deletePhotos, filePhotos, imagesOf } from './photos';
import { type Fields, mainOf } from './proposals';
import { problemOf, quickStatuses } from './quick_verification';
import type { State } from './state';

const flowinOf = (claim: Claim): string =>
  claim.quick!.flowintime ?? taskAt(claim, 'check')!.flowintime;

const findQuickClaims = (state: State, query: Fields) =>
  state.claims
    .filter(
      ({ quick, registno, policyno, report }) =>
        quick?.status === query.nodestatus &&
        [registno, policyno].some((number) => number.includes(query.businessno?.trim() ?? '')) &&
        report.insuredname.includes(query.insuredname?.trim() ?? ''),
    )
    .map((claim) => {
      const { registno, policyno, report } = claim;
      const { riskcode, riskCodeName, classcode } = mainOf(policyOf(state, claim));
      return {
        status: claim.quick!.status,
        flowintime: flowinOf(claim),
        insuredname: report.insuredname,
        registno,
        riskcode,
        riskcname: riskCodeName,
        policyno,
        classcode,
      };
    })
    .sort((a, b) => b.flowintime.localeCompare(a.flowintime));

function quickOf(state: State, number: string): { claim: Claim; quick: QuickClaim } {
  const claim = claimOf(state, number);
  if (!claim.quick) throw new Refusal('该案件不是小额快赔案件');
  return { claim, quick: claim.quick };
}

/** The same for a save, which ends with the verification. */
function openQuick(state: State, number: string) {
  const found = quickOf(state, number);
  const { waiting, returned } = quickStatuses;
  if (![waiting, returned].includes(found.quick.status)) {
    throw new Refusal('该案件已提交，请勿重复操作');
  }
  return found;
}

/** Texts and number come apart from the rest. */
function detailOf({ registno }: Claim, { record = {} }: QuickClaim) {
  const { prplltextContexts, prplltextProcess, ...parts } = record;
  return {
    ...parts,
    queryPrplQuickReportResDto: { prplltextContexts, prplltextProcess, registno },
  };
}

function moveOn(quick: QuickClaim, status: string, reason = ''): void {
  Object.assign(quick, { status, reason, flowintime: now() });
}

function verify(quick: QuickClaim): void {
  const problem = problemOf(quick.record ?? {});
  moveOn(quick, problem ? quickStatuses.returned : quickStatuses.passed, problem);
}

/** The insured agree, and nobody has to survey the loss any more. */
function confirm(claim: Claim, { record = {} }: QuickClaim): void {
  moveOn(claim.quick!, quickStatuses.done);
  const survey = taskAt(claim, 'check')!;
  finish(survey, { userCode: record.operatorCode, userName: record.operatorName });
}

function historyOf(state: State, policyno: string) {
  const paid = closedClaimsOf(state, policyno);
  return {
    historypaytime: paid.length,
    historysumpay: sum(paid.map(({ adjustment }) => adjustment?.sumthispaid ?? 0)),
  };
}

const quickClaim = '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim';

export const quickClaimEndpoints: Endpoints = {
  [`POST ${quickClaim}/quickClaimQuery`]: ({ body, state }) =>
    bare(pageOf(findQuickClaims(state, body), body.pageNum, body.pageSize)),

  [`POST ${quickClaim}/queryQuickClaim`]: ({ body, state }) => {
    const { claim, quick } = quickOf(state, body.registno);
    return detailOf(claim, quick);
  },

  [`POST ${quickClaim}/queryAdjustInfo`]: ({ body, state }) => historyOf(state, body.policyno),

  [`POST ${quickClaim}/saveQuickClaim`]: ({ body, state }) => {
    openQuick(state, body.registno).quick.record = body;
    return {};
  },

  [`POST ${quickClaim}/saveQuickClaimWorkFlow`]: ({ body, state }) => {
    const { quick } = openQuick(state, body.businessno);
    if (body.nodestaus === '4') verify(quick);
    return {};
  },

  [`POST ${quickClaim}/updateValidStatus`]: ({ body, state }) => {
    const { claim, quick } = quickOf(state, body.registno);
    if (quick.status === quickStatuses.done) return refuse('该案件已处理，不能放弃');
    // From now on it is surveyed and adjusted like any other.
    claim.quick = undefined;
    taskAt(claim, 'check')!.status = taskStatuses.waiting;
    return {};
  },

  [`POST ${quickClaim}/queryAutoErrorMsg`]: ({ body, state }) => ({
    rtnMsg: quickOf(state, body.registno).quick.reason ?? '',
  }),

  [`POST ${quickClaim}/queryPrplQuickcertityimgApp`]: ({ body, state }) => ({
    prplQuickcertifyimgDtos: imagesOf(state, body.registno),
  }),

  [`POST ${quickClaim}/saveQuickPrplcertifyImg`]: filePhotos,

  [`POST ${quickClaim}/deleteQuickcertityimgPage`]: deletePhotos,

  // The insured open it on a phone of their own, which nobody has signed in to.
  'POST /app/proposal/fieldline-web/apps/face': open(({ body, state }) => {
    const claim = findClaim(state, body.registno);
    const isPassed = claim?.quick?.status === quickStatuses.passed;
    if (isPassed) confirm(claim, claim.quick!);
    const reply = isPassed ? { ...succeeded, rtnMsg: '验证成功' } : refuse('该案件无需人脸识别');
    return Response.json(reply, { headers: { 'Access-Control-Allow-Origin': '*' } });
  }),
};
