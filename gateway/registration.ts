// A reported loss becomes a filed claim.
import {
  addMessage,
  type Claim,
  claimOf,
  filingOf,
  nodes,
  numberAfter,
  openTask,
  policyOf,
  submit,
  type Task,
  takeUp,
  tasksOf,
  withdraw,
  workflowOf,
} from './claims';
import { nameOf } from './dictionaries';
import { type Call, type Endpoints, pageOf, refuse } from './endpoint';
import { insuredOf } from './insured';
import { sum } from './money';
import {
  coveragesOf,
  type Fields,
  findProposal,
  insuredPersonOf,
  mainOf,
  type Proposal,
} from './proposals';
import type { State } from './state';

/**
 * Dictionary entries are looked up by the status code, so rows carry both the code and its
 * readable name.
 */
const statusName = ({ status }: Task) => nameOf('ClaimNodeStatus', status);

/**
 * Joins a task with its claim and the main data of the policy, from which the risk and the office
 * come. The business number is the claim number once there is one and the registration number
 * before that. The handler's name stays undefined while the task has no handler.
 */
export function taskRowOf(state: State, claim: Claim, task: Task) {
  const { registno, policyno, claimno, flowid, report } = claim;
  const { riskcode, riskCodeName, comcode } = mainOf(policyOf(state, claim));
  return {
    registno,
    policyno,
    claimno,
    businessno: claimno || registno,
    flowid,
    logno: task.logno,
    nodetype: task.node,
    nodename: nodes[task.node],
    nodestatus: task.status,
    nodestatusname: statusName(task),
    flowintime: task.flowintime,
    handlername: task.handler?.userName,
    insuredname: report.insuredname,
    riskcode,
    riskcodecname: riskCodeName,
    comcode,
  };
}

/**
 * The status has to match exactly, so a query without one finds no task that has a status. The
 * other criteria match any part of the text, and one that is left out excludes nothing. The
 * business number is tried against the registration number, the claim number and the name of the
 * insured.
 */
const findTasks = (state: State, query: Fields) =>
  tasksOf(state, 'claim')
    .filter(
      ({ claim: { registno, claimno, policyno, report }, task }) =>
        task.status === query.claimstatus &&
        policyno.includes(query.policyno ?? '') &&
        [registno, claimno, report.insuredname].some((text) =>
          text.includes(query.businessno ?? ''),
        ),
    )
    .map(({ claim, task }) => taskRowOf(state, claim, task));

/** Proposals have most of their numbers as text. */
const withNumbers = (fields: Fields, keys: string[]): Fields => ({
  ...fields,
  ...Object.fromEntries(keys.map((key) => [key, Number(fields[key])])),
});

/**
 * Split at the blanks by latestPolicyOf, so single blanks have to separate the keys. A key that a
 * coverage line lacks would be added to it as NaN.
 */
const coverageNumbers = 'quantity unitamount rate amount premium notaxpremium taxfee taxrate';

/** A policy under the keys by which claims know it. */
function latestPolicyOf(policy: Proposal) {
  const { record } = policy;
  const main = mainOf(policy);
  const { policyno, riskcode } = main;
  // The keys after each spread replace those of the same name from the policy. Coverages are
  // numbered from 1 in the order in which the policy has them.
  return {
    queryTheLatestCmainDto: {
      ...withNumbers(main, ['statquantity']),
      riskcodename: main.riskCodeName,
      insuredname: insuredPersonOf(policy).insuredname,
      coinsrate: 100,
    },
    prpcitemkindDtoList: coveragesOf(policy).map((line, index) => ({
      ...withNumbers(line, coverageNumbers.split(' ')),
      policyno,
      riskcode,
      itemkindno: index + 1,
    })),
    prpcinsuredDtoList: record.tinsuredQueryDetailjRespDtos,
    prpcaddressDtoList: record.taddressQueryDetailRespDtos,
    prpcfeeDto: record.tfeeQueryDetailRespDtos,
  };
}

/** What the insured are told at registration is one message, however often it is saved. */
function noteRemark(claim: Claim, { body, user }: Call): void {
  const { claimremark: context } = body;
  const known = claim.messages.find(({ nodetype }) => nodetype === 'claim');
  // A message that exists takes the new text even if that is empty, which is how a remark is
  // cleared; messagesOf then leaves it out. A new message is added only when there is some text.
  if (known) known.context = context;
  else if (context) addMessage(claim, 'claim', context, user);
}

/**
 * Saves a draft or, with operateType 4, submits it. Both refusals come before the first assignment
 * to the claim, so a refused call leaves its number, record, households and losses as they were.
 */
function saveClaim(call: Call): object {
  const { body, state, user } = call;
  const { prplclaimDto: record, prplvirturlitemDtoList: households } = body;
  const losses: Fields[] = body.prplclaimlossDtoList;
  const claim = claimOf(state, record.registno);
  const task = openTask(claim, 'claim', body);
  // A set keeps equal numbers once: serial numbers 1, 2, 2 give a set of 2 against 3 households
  // and are refused. Two households without a number count as equal too.
  if (new Set(households.map(({ serialno }: Fields) => serialno)).size < households.length) {
    return refuse('出险分户序号重复');
  }
  const isSubmitted = body.operateType === '4';
  // Drafts may still disagree; only a submission is held to the total. Losses of 6600 and 200 need
  // a sumclaim of 6800, as a number, since the comparison is strict and the text '6800' would be
  // refused.
  if (isSubmitted && sum(losses.map(({ sumclaim }) => sumclaim)) !== record.sumclaim) {
    return refuse('估损金额与各险别预计给付金额之和不一致');
  }

  // Assigned at the first save and kept by later ones. It has to be there before the numbers below
  // are copied to the record, households and losses.
  claim.claimno ||= numberAfter(claim, '5');
  const main = mainOf(policyOf(state, claim));
  const { registno, policyno, claimno } = claim;
  const numbers = { registno, policyno, claimno, riskcode: main.riskcode };
  // The filing is spread last, so its facts win over what was sent. The earlier claim date is read
  // from the old record before this assignment replaces it.
  claim.record = { ...record, ...filingOf(claim, main, user, claim.record?.claimdate) };
  claim.households = households.map((line: Fields) => ({
    ...line,
    ...numbers,
    currency: 'CNY',
    unit: line.unit || main.unitcode,
  }));
  // Losses are numbered anew from 1 at each save, whatever numbers were sent, while households
  // keep the ones checked above.
  claim.losses = losses.map((line, index) => ({ ...line, ...numbers, serialno: index + 1 }));
  claim.summary = body.summaryContext;
  noteRemark(claim, call);
  if (isSubmitted) submit(state, claim, task, user);
  else takeUp(task, user);
  return { claimno };
}

/** The messages of a claim, or those of one node alone. */
function messagesOf({ body, state }: Call) {
  const messages = claimOf(state, body.registno).messages.filter(
    ({ nodetype, context }) => context && (!body.nodetype || nodetype === body.nodetype),
  );
  // The single text is that of the first message left by the filter, or undefined if none is left.
  return { context: messages[0]?.context, prplmessageDtoList: messages };
}

function queryWorkflow({ body, state }: Call) {
  const claim = claimOf(state, body.registno);
  const { registno, claimno, compensateno, flowid } = claim;
  // Nodes that are not listed here show the registration number. A listed node whose number is
  // still empty falls back to the claim number: at 'compe' without a compensateno, keyout is the
  // claimno.
  const businessNumbers: Fields = { claim: claimno, compe: compensateno, veric: compensateno };
  return {
    workProcessSwflogDtoList: workflowOf(claim).map((task, index) => ({
      registno,
      claimNo: claimno,
      compensateno,
      flowid,
      keyout: (businessNumbers[task.node] ?? registno) || claimno,
      logno: task.logno,
      nodeno: index + 1,
      nodetype: task.node,
      nodename: nodes[task.node],
      nodestatus: task.status,
      nodestatusname: statusName(task),
      handlercode: task.handler?.userCode,
      handlername: task.handler?.userName,
      flowintime: task.flowintime,
      handletime: task.handletime,
      submittime: task.submittime,
    })),
  };
}

const insurance = '/api/v1/insurance';

export const registrationEndpoints: Endpoints = {
  [`POST ${insurance}/public/prplclaim/queryClaimList`]: ({ body, state }) => ({
    pageInfo: pageOf(findTasks(state, body), body.pageNum, body.pageSize),
  }),

  'POST /api/v1/claim-agriculture/claiminvestigation/auth/prplclaim/submitCancel': ({
    body,
    state,
  }) => {
    withdraw(claimOf(state, body.registno), 'claim', body);
    return {};
  },

  [`POST ${insurance}/public/endorse/queryTheLatestPolicyInfo`]: ({ body, state }) => {
    const policy = findProposal(state, body.policyno);
    return policy ? latestPolicyOf(policy) : refuse('保单不存在');
  },

  [`POST ${insurance}/agriculture/prpcvirturlitem/queryToClaim`]: ({ body, state }) => {
    const policy = findProposal(state, body.policyno);
    return policy ? { queryToClaimList: insuredOf(policy) } : refuse('保单不存在');
  },

  [`POST ${insurance}/public/prplregisttext/queryTextByRegistnoAndTexttype`]: ({ body, state }) => {
    const { summary, record } = claimOf(state, body.registno);
    // A report that was never filed was made by mistake, if it is to be cancelled.
    const cancelreason = record ? record.cancelreason : '报案人重复报案';
    // Text type 1 asks for the summary of the report; any other type gets the reason for
    // cancelling.
    return { context: body.texttype === '1' ? summary : cancelreason };
  },

  [`POST ${insurance}/public/prplmessage/queryPrplmessage`]: messagesOf,
  [`POST /temp${insurance}/agriculture/prplmessage/queryPrplmessageList`]: messagesOf,

  // This passes a claim number to claimOf, other endpoints a registration number or a compensation
  // number, so that lookup has to accept all three.
  [`POST ${insurance}/public/prplclaimloss/queryClaimLossList`]: ({ body, state }) => ({
    prplclaimlossDtoList: claimOf(state, body.claimno).losses,
  }),

  // The record is undefined until the claim has been saved for the first time.
  [`POST ${insurance}/public/prplclaim/queryByClaimNo`]: ({ body, state }) => ({
    prplclaimDto: claimOf(state, body.registno).record,
  }),

  [`POST ${insurance}/public/prplvirturlitem/queryHouseholdinfoByCompensateNo`]: ({
    body,
    state,
  }) => ({ householdinfoDtoList: claimOf(state, body.compensateNo).households }),

  [`POST ${insurance}/public/prplclaim/saveClaimInfo`]: saveClaim,

  [`POST ${insurance}/public/swflog/findWorkFlowList`]: queryWorkflow,
  [`POST /temp${insurance}/agriculture/swflog/findWorkFlowList`]: queryWorkflow,
};
