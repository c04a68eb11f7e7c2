// The approvers of claims: their tasks, their levels and their decisions.
import { approvers, levelOf, opinionOf, outcomes } from './approvers';
import {
  type Approval,
  type Claim,
  finish,
  isOpen,
  type Node,
  newTask,
  nodes,
  policyOf,
  type Task,
  takeUp,
  taskStatuses,
  timeSince,
  workflowOf,
} from './claims';
import { isWithin } from './dates';
import { type Call, type Endpoints, pageOf, Refusal, refuse } from './endpoint';
import { branchOf } from './offices';
import { type Fields, mainOf } from './proposals';
import type { State } from './state';

interface Entry {
  claim: Claim;
  task: Task;
}

/** A case that comes to the approvers by itself wants its compensation approved. */
const approvalOf = (task: Task): Approval => ({
  type: 'C',
  level: levelOf(task),
  ...task.approval,
});

/** "11" waiting, "0" under way, else how it ended. */
function statusOf(task: Task): string {
  if (!isOpen(task)) return approvalOf(task).outcome ?? '14';
  return task.handler ? '0' : '11';
}

const tasksOf = ({ claims }: State): Entry[] =>
  claims.flatMap((claim) =>
    workflowOf(claim)
      .filter(({ node }) => node === 'veric')
      .map((task) => ({ claim, task })),
  );

const isReopened = ({ tasks }: Claim) => tasks.slice(0, -1).some(({ node }) => node === 'endca');

/** The number that a task goes by: that of the calculation sheet, of the report or of the claim. */
function businessNoOf({ registno, claimno, compensateno }: Claim, type: string): string {
  if (type === 'A') return registno;
  return type === 'C' || type === 'Y' ? compensateno : claimno;
}

function rowOf(state: State, { claim, task }: Entry) {
  const { policyno, claimno, flowid, report } = claim;
  const { type, level } = approvalOf(task);
  const main = mainOf(policyOf(state, claim));
  const status = statusOf(task);
  return {
    autoundwrtpasslevel: '',
    businessno: businessNoOf(claim, type),
    businesstype: type,
    claimNo: claimno,
    contractno: '',
    flowStatus: isOpen(task) ? '1' : '0',
    flowid,
    insuredname: report.insuredname,
    isreopen: isReopened(claim) ? '1' : '0',
    licenseno: '',
    logno: task.logno,
    makecom: main.comcode,
    modelNo: 21,
    nodeName: approvers[level]!.name,
    nodeNo: level,
    nodestatus: isOpen(task) ? taskStatuses.underWay : taskStatuses.done,
    nodestatusname: { '0': '处理中', '11': '待处理' }[status] ?? outcomes[status],
    operatorname: task.handler?.userName,
    policyno,
    proposalNo: main.proposalno,
    relateFlowId: flowid,
    relateLogNo: claim.tasks.findLast(({ logno }) => logno < task.logno)?.logno,
    riskcode: main.riskcode,
    riskcodename: main.riskCodeName,
    submittime: task.flowintime,
    timetoreport: timeSince(`${report.reportdate} ${report.reporthour}`),
  };
}

function findTasks(state: State, query: Fields) {
  const isOldestFirst = query.orderType === '1';
  return tasksOf(state)
    .filter(({ task }) => query.nodeStatus.includes(statusOf(task)))
    .map((entry) => rowOf(state, entry))
    .filter(
      (row) =>
        row.businessno.includes(query.businessNo ?? '') &&
        row.policyno.includes(query.policyNo ?? '') &&
        (!query.businessType || row.businesstype === query.businessType) &&
        (!(query.nodeLevel in approvers) || row.nodeNo === Number(query.nodeLevel)) &&
        row.makecom.startsWith(branchOf(query.handleDept ?? '')) &&
        (!query.riskCategory || (query.riskCategory === 'I') === row.riskcode.startsWith('32')) &&
        (!query.riskCode || row.riskcode === query.riskCode) &&
        isWithin(row.submittime.slice(0, 10), query.startDate, query.endDate),
    )
    .sort((a, b) => a.submittime.localeCompare(b.submittime) * (isOldestFirst ? 1 : -1));
}

/** The open task that a request names, unless it is somebody else's. */
function findTask({ body, state, user }: Call): Entry {
  const entry = tasksOf(state).find(
    ({ claim, task }) => claim.flowid === body.flowId && task.logno === Number(body.logNo),
  );
  if (!entry) throw new Refusal('核赔任务不存在');
  const { task } = entry;
  if (!isOpen(task)) throw new Refusal('该任务已处理，请勿重复操作');
  if (task.handler && task.handler.userCode !== user.userCode) {
    throw new Refusal(`该任务已由${task.handler.userName}领取，不能处理`);
  }
  return entry;
}

/** The same, for what only its handler may do. */
function findTaken(call: Call): Entry {
  const entry = findTask(call);
  if (!entry.task.handler) throw new Refusal('该任务尚未领取，请重新进入');
  return entry;
}

/** Notes what the approver says; the task itself stays in the log. */
function decide({ claim, task }: Entry, outcome: string, text: string, user: Call['user']): void {
  finish(task, user);
  task.approval = { ...approvalOf(task), outcome };
  claim.approvals.unshift(opinionOf(task, outcome, text));
}

const isRequest = ({ claim, task }: Entry) => claim.requests.includes(task);

/** What comes of a task that is passed, where that is more than the opinion. */
const consequences: Partial<Record<string, (state: State, claim: Claim) => void>> = {
  A: cancel,
  Z: cancel,
  R: (state, claim) => claim.tasks.push(newTask(state, 'compe')),
};

function cancel(_: State, { tasks }: Claim): void {
  tasks.at(-1)!.status = taskStatuses.cancelled;
}

/** Nothing is left to do for a case whose compensation is approved. */
function pass(call: Call) {
  const { body, state, user } = call;
  const entry = findTaken(call);
  const { claim, task } = entry;
  const { type } = approvalOf(task);
  decide(entry, '14', body.handleText ?? body.recaseApprovalInfo ?? '', user);
  if (isRequest(entry)) consequences[type]?.(state, claim);
  else {
    const closing = newTask(state, 'endca');
    finish(closing, user);
    claim.tasks.push(closing);
  }
  return {};
}

const levelsAbove = (task: Task) =>
  Object.entries(approvers).filter(([level]) => Number(level) > levelOf(task));

function sendUp(call: Call) {
  const { body, state, user } = call;
  const entry = findTaken(call);
  const { claim, task } = entry;
  if (!levelsAbove(task).some(([level]) => Number(level) === body.nodeNoNew)) {
    return refuse('请选择上级核赔岗');
  }
  decide(entry, '13', body.handleText, user);
  const next = newTask(state, 'veric');
  next.approval = { type: approvalOf(task).type, level: body.nodeNoNew };
  (isRequest(entry) ? claim.requests : claim.tasks).push(next);
  return {};
}

/** Where a task comes from, by business type. */
const origins: Record<string, Node> = { C: 'compe', Y: 'compe', A: 'regis', R: 'endca' };

/** Whoever has worked on it at the node that it comes from. */
function handlersOf({ claim, task }: Entry): Task[] {
  const node = origins[approvalOf(task).type] ?? 'claim';
  const before = claim.tasks.filter((other) => other.node === node && other.handler);
  return before.filter(
    ({ handler }, index) =>
      before.findIndex((other) => other.handler!.userCode === handler!.userCode) === index,
  );
}

const nodeNoOf = (node: Node) => Object.keys(nodes).indexOf(node) + 1;

function sendDown(call: Call) {
  const { body, state, user } = call;
  const entry = findTaken(call);
  const { claim } = entry;
  const to = handlersOf(entry).find(
    ({ node, handler }) => nodeNoOf(node) === body.nodeNo && handler!.userCode === body.operateCode,
  );
  if (!to) return refuse('请选择下级处理人');
  decide(entry, '12', body.handleText, user);
  if (!isRequest(entry)) {
    const { returned: status } = taskStatuses;
    claim.tasks.push({ ...newTask(state, to.node), status, handler: to.handler });
  }
  return {};
}

function giveUp(call: Call) {
  const { claim, task } = findTaken(call);
  claim.approvals.unshift(opinionOf(task, '11', ''));
  Object.assign(task, {
    status: taskStatuses.waiting,
    handler: undefined,
    handletime: undefined,
  });
  return {};
}

function check(call: Call) {
  findTaken(call);
  return {};
}

const agriculture = '/temp/api/v1/insurance/agriculture';
const assessment = '/api/v1/claim-agriculture/claimassessment/auth';
const collection = '/api/v1/claim-agriculture/claimcollection';

export const checkingEndpoints: Endpoints = {
  [`POST ${agriculture}/undwrtTask/query`]: ({ body, state }) => ({
    pageInfo: pageOf(findTasks(state, body), body.pageNum, body.pageSize),
  }),

  [`POST ${collection}/utiuwlevel/queryLevelInfo`]: () => ({
    underwriterLevelList: [['0', '包含下级'], ...Object.entries(approvers)].map(
      ([nodeNo, level]) => ({
        nodeNo,
        nodeName: typeof level === 'string' ? level : level.name,
      }),
    ),
  }),

  [`POST ${collection}/auth/seizeSeat/seize`]: (call) => {
    takeUp(findTask(call).task, call.user);
    return { flag: true };
  },

  ...Object.fromEntries(
    ['claimCheck', 'claim', 'lossCheck', 'registCancleCheck', 'reopenCheck'].map((name) => [
      `POST ${assessment}/claimInfo/${name}`,
      check,
    ]),
  ),
  [`POST ${agriculture}/actualCompensate/save`]: pass,
  'POST /api/v1/insurance/agriculture/approvalInfo/save': pass,
  [`POST ${assessment}/claimInfo/claimLossSave`]: pass,
  [`POST ${assessment}/claimInfo/registCancleSave`]: pass,
  [`POST ${assessment}/recase/saveApproval`]: pass,

  'POST /api/v1/insurance/public/claimlevelInfo/queryLevelInfo': (call) => ({
    levelInfoQueryList: levelsAbove(findTaken(call).task).map(([nodeNo, { name }]) => ({
      modelNo: '21',
      nodeNo,
      nodeName: name,
    })),
  }),
  [`POST ${agriculture}/submitUpper/saveSubmitUpper`]: sendUp,

  [`POST ${agriculture}/downRevision/getPersonList`]: (call) => {
    const entry = findTaken(call);
    return {
      list: handlersOf(entry).map(({ node, logno, handler }) => ({
        flowid: entry.claim.flowid,
        logno,
        nodename: nodes[node],
        nodeno: nodeNoOf(node),
        operatorcode: handler!.userCode,
        operatorname: handler!.userName,
      })),
    };
  },
  [`POST ${agriculture}/downRevision/saveDownRevision`]: sendDown,

  [`POST ${agriculture}/abandonMission/abandon`]: giveUp,
};
