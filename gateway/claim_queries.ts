// What all claim screens ask: the survey tasks, a report, a filed claim, the losses of a policy.
import {
  areaFields,
  areaNameOf,
  type Claim,
  claimOf,
  findClaim,
  isClosed,
  nodes,
  policyOf,
  type Task,
  taskStatuses,
  tasksOf,
  timeSince,
} from './claims';
import { isWithin } from './dates';
import { type Endpoints, pageOf, refuse } from './endpoint';
import { insuredOf } from './insured';
import { sum } from './money';
import { branchOf, offices } from './offices';
import { applicantOf, type Fields, mainOf } from './proposals';
import type { State } from './state';

/** A case as the list of surveys shows it, and as the survey begins with it. */
function surveyRowOf(state: State, claim: Claim, task: Task) {
  // The row sets two accounts of the accident side by side: the "old" keys are filled from
  // reported, the "new" ones from found. Both are alike until a survey corrects the case, which
  // raises version above 0 and turns modifyflag to '1'.
  const { registno, policyno, flowid, report, reported, found, version, assistant } = claim;
  const policy = policyOf(state, claim);
  const main = mainOf(policy);
  // Gives two figures. Plots are the insured lines that have an areaplotno. For template 'T02' the
  // animals are added up over as many leading lines as the report counts losses: with 2 losses and
  // quantities 10, 5 and 8, lossquntity is 15. Other templates get 0.
  const insured = insuredOf(policy);
  // Most fields are copied, but timeToReport is worked out at each call from the time of the
  // report: after 125 minutes it reads "2小时5分钟", after 26 hours "1天2小时".
  return {
    businessno: registno,
    registno,
    policyno,
    flowid,
    logno: task.logno,
    nodestatus: task.status,
    comcode: main.comcode,
    comname: offices[main.comcode],
    deptname: offices[main.comcode],
    handledept: main.comcode,
    handlercode: task.handler?.userCode,
    handlername: task.handler?.userName,
    riskcode: main.riskcode,
    riskname: main.riskCodeName,
    templatecode: main.templatecode,
    templatename: main.classcodename,
    appliname: applicantOf(policy).insuredname,
    insuredname: report.insuredname,
    damageinsured: report.lossesnumber,
    landcount: insured.filter(({ areaplotno }) => areaplotno).length,
    lossquntity:
      main.templatecode === 'T02'
        ? sum(insured.slice(0, report.lossesnumber).map(({ quantity }) => quantity))
        : 0,
    materialcount: state.photos.filter(({ businessno }) => businessno === registno).length,
    reportdate: report.reportdate,
    reporthour: report.reporthour,
    reportorname: report.reportorname,
    reportphonenumber: report.reportorphonenumber,
    timeToReport: timeSince(`${report.reportdate} ${report.reporthour}`),
    damageaddress: report.damageaddress,
    damagestartdate: report.damagestartdate,
    damagestarthour: report.damagestarthour,
    damagecode: report.damagecode,
    damagename: report.damagename,
    lossname: report.lossname,
    administration: reported.areaCode,
    cocheckstatus: assistant?.status,
    version,
    modifyflag: version > 0 ? '1' : '0',
    oldCatastropheCode: reported.catastropheCode,
    oldCatastropheName: reported.catastropheName,
    oldCauseAreaCode: reported.areaCode,
    oldCauseAreaName: areaNameOf(reported.areaCode),
    oldCauseCode: reported.causeCode,
    oldCauseName: reported.causeName,
    oldCauseDateTime: reported.causeDateTime,
    oldDamagedSubjectName: reported.subjectName,
    ...areaFields(reported.areaCode, 'oldAdministration', 'oldAdministrationname'),
    newCatastropheCode: found.catastropheCode,
    newCatastropheName: found.catastropheName,
    newCauseAreaColde: found.areaCode,
    newCauseAreaName: areaNameOf(found.areaCode),
    newCauseCode: found.causeCode,
    newCauseName: found.causeName,
    newCauseDateTime: found.causeDateTime,
    newDamagedSubject: found.subjectCode,
    newDamagedSubjectName: found.subjectName,
    ...areaFields(found.areaCode, 'newAdministration', 'newAdministrationname'),
  };
}

/** By class of insurance: planting, breeding, and all others with forest. */
const queryTypes: Record<string, string> = { '31': '1', '32': '2' };

/** The surveys that a query asks for, whatever their status. */
const searchSurveys = (state: State, query: Fields) =>
  tasksOf(state, 'check').filter(({ claim }) => {
    // An assistant finds the surveys assigned to their own user code, wherever the policy belongs.
    // Everybody else finds those whose policy office has a code that starts with their branch's.
    // The class is turned into a query type first, '31' into '1', '32' into '2' and the rest into
    // '3', and querytype may hold several of these.
    const { comcode, classcode } = mainOf(policyOf(state, claim));
    // The search text is trimmed and may be part of the report number, the policy number or the
    // reporter's name; one hit is enough. Left blank, it matches every survey.
    const { registno, policyno, report, assistant } = claim;
    return (
      (query.coinsurerflag === '1'
        ? assistant?.userCode === query.coinsurercode
        : comcode.startsWith(branchOf(query.comcode ?? ''))) &&
      query.querytype.includes(queryTypes[classcode] ?? '3') &&
      [registno, policyno, report.reportorname].some((text) =>
        text.includes(query.participation?.trim() ?? ''),
      ) &&
      isWithin(report.reportdate, query.reportDateStart, query.reportDateEnd)
    );
  });

/**
 * Answers the survey list for surveyors and assistants alike. The search runs once without regard
 * to status, then the status picks the rows. They keep the order of tasksOf, the latest task
 * first, and a case appears once at most, with its last survey task.
 */
function findSurveys(state: State, query: Fields) {
  const isAssistant = query.coinsurerflag === '1';
  // The two roles send the status they want under different names, and it must be held against the
  // matching record: the assistant's own progress or the surveyor's task. One can be done while
  // the other is still open.
  const wanted = isAssistant ? query.completionstatus : query.nodestatus;
  const found = searchSurveys(state, query);
  const withStatus = (status: string) =>
    found.filter(({ claim, task }) => (isAssistant ? claim.assistant : task)?.status === status);
  const rows = withStatus(wanted).map(({ claim, task }) => surveyRowOf(state, claim, task));
  // Counts over all rows of the wanted status, not just the page sent back, so the three template
  // counts don't change while paging.
  const countOf = (template: string) =>
    rows.filter(({ templatecode }) => templatecode === template).length;
  // These two feed quertTypeCount, the size of the list the user isn't looking at. With 3 surveys
  // waiting and 5 under way, asking for waiting gives sumcount 3 and 5 here. Any other status,
  // done included, gets the number waiting.
  const { waiting, underWay } = taskStatuses;
  return {
    appClaimShowBaseDtoPageInfo: pageOf(rows, query.pageNum, query.pageSize, 0),
    sumcount: rows.length,
    t01count: countOf('T01'),
    t02count: countOf('T02'),
    t03count: countOf('T03'),
    quertTypeCount: withStatus(wanted === waiting ? underWay : waiting).length,
  };
}

/**
 * Unpacks a claim into the pieces the report screen reads. A case has one policy, so the policy
 * list holds a single entry with serial number 1.
 */
function reportDetailOf({
  registno,
  policyno,
  claimno,
  compensateno,
  flowid,
  report,
  summary,
}: Claim) {
  // The same text object goes out twice, alone and as a list of one, so both keys show the same
  // summary.
  const text = { registno, lineno: 1, texttype: '1', context: summary };
  return {
    prplregistDto: report,
    prplregisttextDto: text,
    prplregisttextDtoList: [text],
    prplregistrpolicyDtoList: [
      { registno, policyno, claimno, compensateno, flowid, riskcode: report.riskcode, serialno: 1 },
    ],
  };
}

/** What the coverages of a claim and its fees are estimated to cost. */
export function estimateOf({ losses }: Claim) {
  // Each line's sumclaim goes into the overall total and into exactly one of the two parts, so the
  // parts add up to the whole. Lines of 800 with type '0' and 120 with another type give 920, 800
  // and 120.
  const total = (lines: Fields[]) => sum(lines.map(({ sumclaim }) => sumclaim));
  // Only '0' marks a loss; a line with any other type, or none, is counted as a fee.
  const isLoss = ({ lossfeetype }: Fields) => lossfeetype === '0';
  return {
    sumClaimLoss: total(losses),
    sumKindLoss: total(losses.filter(isLoss)),
    sumClaimLossFee: total(losses.filter((line) => !isLoss(line))),
  };
}

/**
 * Amounts appear as they become known: the estimate once there are loss lines, the payment only
 * when the case is closed. Until then they are empty strings, which keeps "not known yet" apart
 * from zero. An open case shows its current node, such as "查勘中".
 */
function historyRowOf(claim: Claim) {
  const { registno, policyno, claimno, report, losses, adjustment, tasks } = claim;
  // The current node is that of the last task, so a case needs at least one task here as well.
  const { node } = tasks.at(-1)!;
  return {
    registno,
    policyno,
    claimno,
    linkername: report.linkername,
    phonenumber: report.phonenumber,
    damagestartdate: report.damagestartdate,
    damagename: report.damagename,
    damageaddress: report.damageaddress,
    sumclaim: losses.length > 0 ? estimateOf(claim).sumClaimLoss : '',
    sumdutypaid: isClosed(claim) ? adjustment?.sumthispaid : '',
    validstatus: isClosed(claim) ? '已结案' : `${nodes[node]}中`,
  };
}

/** A report that is about to be cancelled is no loss. */
const claimsOfPolicy = (state: State, policyno: string) =>
  state.claims.filter(
    (claim) =>
      claim.policyno === policyno && !claim.requests.some(({ approval }) => approval?.type === 'A'),
  );

const agriculture = '/temp/api/v1/insurance/agriculture';

/**
 * The count and the history of a policy's losses both rest on claimsOfPolicy, so the number always
 * fits the list. A change to which cases count belongs there, not in one of the handlers.
 */
export const claimQueryEndpoints: Endpoints = {
  [`POST ${agriculture}/claimtoapp/queryClaimToApp`]: ({ body, state }) => findSurveys(state, body),

  [`POST ${agriculture}/registQueryApi/queryRegist`]: ({ body, state }) =>
    reportDetailOf(claimOf(state, body.registno)),

  // With no loss lines yet this still answers, with totals over empty lists; only an unknown case
  // is refused.
  [`POST ${agriculture}/prplclaimlosstrace/queryCompensateAmount`]: ({ body, state }) =>
    estimateOf(claimOf(state, body.claimNo)),

  // There are two ways to be refused: claimOf throws when no case has the number, and a case whose
  // registration hasn't been saved has no record to show.
  [`POST ${agriculture}/prplclaim/queryByPK`]: ({ query, state }) =>
    claimOf(state, query.claimno ?? '').record ?? refuse('案件尚未立案'),

  'POST /api/v1/insurance/public/damageCount/findDamageCount': ({ body, state }) => ({
    count: claimsOfPolicy(state, body.policyno).length,
  }),

  'POST /api/v1/insurance/public/damageHistory/findDamageHistory': ({ body, state }) => ({
    damageHistoryRespBaseDtos: claimsOfPolicy(state, body.policyno).map(historyRowOf),
  }),

  'POST /api/v1/claim-agriculture/claimadjustment/auth/quickClaim/checkExistence': ({
    body,
    state,
  }) =>
    findClaim(state, body.registno)?.quick ? refuse('该案件正在进行小额快赔处理，不能操作') : {},
};
