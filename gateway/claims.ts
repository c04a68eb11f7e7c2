// The insurer's store of claims, from the report of a loss to its payment.
import { pathTo } from './areas';
import { day, now } from './dates';
import { Refusal } from './endpoint';
import { offices } from './offices';
import { type Fields, findProposal, type Proposal } from './proposals';
import type { State } from './state';
import type { User } from './user';

/** What a case goes through, in this order, by node type. */
export const nodes = {
  regis: '报案',
  check: '查勘',
  claim: '立案',
  compe: '理算',
  veric: '核赔',
  endca: '结案',
};

export type Node = keyof typeof nodes;

const order = Object.keys(nodes) as Node[];

/** The codes of the dictionary "ClaimNodeStatus". */
export const taskStatuses = {
  waiting: '0',
  underWay: '2',
  done: '4',
  returned: '6',
  cancelled: '9',
};

export type Worker = Pick<User, 'userCode' | 'userName'>;

/** What approvers are asked for. */
export interface Approval {
  /** Of the dictionary "claimType". */
  type: string;
  /** Who decides, by the number of their level. */
  level: number;
  /** How it ended: "12" sent down, "13" sent up, "14" passed. */
  outcome?: string;
}

/** What there is to do for a case at a node. All tasks of a case together are its workflow log. */
export interface Task {
  logno: number;
  node: Node;
  status: string;
  flowintime: string;
  /** Who took it up, and when. */
  handler?: Worker;
  handletime?: string;
  submittime?: string;
  /** Only of the approvers' tasks. */
  approval?: Approval;
}

/** How a loss came about. */
export interface Circumstances {
  /** A village's code, or a town's. */
  areaCode: string;
  causeCode: string;
  causeName: string;
  /** Day and time of the damage. */
  causeDateTime: string;
  subjectCode: string;
  subjectName: string;
  catastropheCode: string;
  catastropheName: string;
}

export interface QuickClaim {
  status: string;
  /** When it came to this status; the survey's task tells when it began. */
  flowintime?: string;
  /** What the application has saved. */
  record?: Fields;
  /** Why it wasn't passed. */
  reason?: string;
}

/**
 * A case. Where a field holds `Fields`, its keys are those of the application. Photos and plots lie in
 * stores of their own, under the report's number.
 */
export interface Claim {
  /** The report's number, "4…". */
  registno: string;
  policyno: string;
  flowid: string;
  /** The number of the filed claim, "5…"; empty until the registration is saved. */
  claimno: string;
  /** The number of the calculation sheet, "6…"; empty until the adjustment is saved. */
  compensateno: string;
  /** Who reported the loss and when, and where it happened. */
  report: Fields;
  /** The accident in the reporter's words. */
  summary: string;
  reported: Circumstances;
  /** The same as `reported` until a survey corrects it. */
  found: Circumstances;
  /** How often surveys have corrected it. */
  version: number;
  /** The survey's record. The office sets its units when the loss is reported. */
  survey: Fields;
  /** The filed claim, once the registration is saved. */
  record?: Fields;
  /** What each household has lost, a line for each plot or herd. */
  households: Fields[];
  /** What each coverage is estimated to cost. */
  losses: Fields[];
  /** What the adjustment has saved. */
  adjustment?: Fields;
  /** What approvers have decided about the compensation, the last one first. */
  approvals: Fields[];
  /** Contact records, the last one first. */
  messages: Fields[];
  tasks: Task[];
  /** What approvers are asked besides the compensation, such as to cancel the case. */
  requests: Task[];
  /** Why and by whom the case was opened again after it had been closed. */
  reopening?: Fields;
  /** Who helps with the survey, and how far they are; the survey's task stays the surveyor's. */
  assistant?: { userCode: string; status: string };
  /** A case that is settled as a quick claim is closed to all other work. */
  quick?: QuickClaim;
  /** The old core system has surveyed and filed it, and goes on with it alone. */
  isOld?: boolean;
  /** Whether the compensation must be up for public notice before it is paid, and whether it is. */
  publicity?: 'due' | 'started';
}

/** By the number of the report, the claim or the calculation sheet. */
export const findClaim = (state: State, number: string): Claim | undefined =>
  number
    ? state.claims.find((claim) =>
        [claim.registno, claim.claimno, claim.compensateno].includes(number),
      )
    : undefined;

/** The same, for a call that has no answer without the case. */
export function claimOf(state: State, number: string): Claim {
  const claim = findClaim(state, number);
  if (!claim) throw new Refusal('赔案不存在');
  return claim;
}

/** What each household has lost: as it was adjusted, or else registered. */
export const householdsOf = ({ adjustment, households }: Claim): Fields[] =>
  adjustment?.prplvirturlitemDtos ?? households;

/** The policy that a loss was reported for. */
export const policyOf = (state: State, { policyno }: Pick<Claim, 'policyno'>): Proposal =>
  findProposal(state, policyno)!;

/** A claim's number begins with 5, a calculation sheet's with 6; the rest is the report's. */
export const numberAfter = ({ registno }: Claim, first: '5' | '6') => first + registno.slice(1);

/** The last task of a case at a node. */
export const taskAt = ({ tasks }: Claim, node: Node): Task | undefined =>
  tasks.findLast((task) => task.node === node);

export const isOpen = ({ status }: Task) =>
  status !== taskStatuses.done && status !== taskStatuses.cancelled;

/** Whether a case is settled and paid. */
export function isClosed({ tasks }: Claim): boolean {
  const { node, status } = tasks.at(-1)!;
  return node === 'endca' && status === taskStatuses.done;
}

export const closedClaimsOf = (state: State, policyno: string): Claim[] =>
  state.claims.filter((claim) => claim.policyno === policyno && isClosed(claim));

/** All tasks of a node with their cases, the last one that came in first. */
export const tasksOf = (state: State, node: Node): { claim: Claim; task: Task }[] =>
  state.claims
    .flatMap((claim) => {
      const task = taskAt(claim, node);
      return task ? [{ claim, task }] : [];
    })
    .sort((a, b) => b.task.flowintime.localeCompare(a.task.flowintime));

interface TaskName {
  flowid?: string;
  logno?: number | string;
}

/** The task of a node; refuses one that goes by other flow or log numbers than the request names. */
function taskNamed(claim: Claim, node: Node, named: TaskName): Task {
  const task = taskAt(claim, node);
  const { flowid = claim.flowid, logno = task?.logno } = named;
  if (!task || flowid !== claim.flowid || Number(logno) !== task.logno) {
    throw new Refusal(`${nodes[node]}任务不存在`);
  }
  return task;
}

/** The task that a request wants to save or submit, unless the case is closed to that. */
export function openTask(claim: Claim, node: Node, named: TaskName = {}): Task {
  const task = taskNamed(claim, node, named);
  if (claim.quick) throw new Refusal('该案件正在进行小额快赔处理');
  if (!isOpen(task)) throw new Refusal(`${nodes[node]}任务已提交，请勿重复操作`);
  return task;
}

/** Everything that was to do for a case, as it came in. */
export const workflowOf = ({ tasks, requests }: Claim): Task[] =>
  [...tasks, ...requests].sort((a, b) => a.flowintime.localeCompare(b.flowintime));

export function newTask(state: State, node: Node): Task {
  const numbers = state.claims.flatMap((claim) => workflowOf(claim).map(({ logno }) => logno));
  const logno = Math.max(0, ...numbers) + 1;
  return { logno, node, status: taskStatuses.waiting, flowintime: now() };
}

/** Somebody works on a task. */
export function takeUp(task: Task, { userCode, userName }: Worker): void {
  task.status = taskStatuses.underWay;
  task.handler = { userCode, userName };
  task.handletime ??= now();
}

export function finish(task: Task, user: Worker): void {
  takeUp(task, user);
  Object.assign(task, { status: taskStatuses.done, submittime: now() });
}

/** A task is finished, and the case goes on to the next node. */
export function submit(state: State, claim: Claim, task: Task, user: Worker): void {
  finish(task, user);
  const next = order[order.indexOf(task.node) + 1];
  if (next) claim.tasks.push(newTask(state, next));
}

/** Takes a case back to a node whose task was submitted, unless work at the next one has begun. */
export function withdraw(claim: Claim, node: Node, named: TaskName = {}): void {
  const task = taskNamed(claim, node, named);
  if (task.status !== taskStatuses.done) throw new Refusal(`${nodes[node]}任务尚未提交，不能撤回`);
  const later = claim.tasks.slice(claim.tasks.indexOf(task) + 1);
  const begun = later.find(({ status }) => status !== taskStatuses.waiting);
  if (begun) throw new Refusal(`${nodes[begun.node]}任务已开始处理，不能撤回`);
  claim.tasks.length -= later.length;
  Object.assign(task, { status: taskStatuses.underWay, submittime: undefined });
}

/** What the office adds to a claim that is filed: also what is known of the accident. */
export const filingOf = (
  { claimno, found }: Claim,
  main: Fields,
  clerk: Worker,
  claimdate = day(0),
): Fields => ({
  claimno,
  claimdate,
  damagestartdate: found.causeDateTime.slice(0, 10),
  damagestarthour: found.causeDateTime.slice(11),
  damagecode: found.causeCode,
  damagename: found.causeName,
  damageaddress: areaNameOf(found.areaCode),
  comname: offices[main.comcode],
  handler1code: main.handler1code,
  handler1name: main.tHandler1Name,
  operatorcode: clerk.userCode,
  operatorname: clerk.userName,
  findCatasInfoByRegistDto: {
    ctastropheCode: found.catastropheCode,
    ctastropheName: found.catastropheName,
  },
});

/** Notes what was said to the insured, or done for them. */
export function addMessage(claim: Claim, node: Node, context: string, user: Worker): void {
  const { registno, claimno, policyno, report } = claim;
  claim.messages.unshift({
    registno,
    claimno,
    policyno,
    context,
    nodetype: node,
    nodename: nodes[node],
    serialno: claim.messages.length + 1,
    lineno: 1,
    inputdate: now(),
    linkman: report.linkername,
    linkphone: report.phonenumber,
    operatorcode: user.userCode,
    operatorname: user.userName,
  });
}

/** A town's code ends like that of a village, which it hasn't. */
const areasOf = (code: string) => pathTo(code).filter(Boolean);

/** The areas of a code and their names, under keys that end with the level, the province's with 1. */
export const areaFields = (code: string, codeKey: string, nameKey: string): Fields =>
  Object.fromEntries(
    areasOf(code).flatMap(({ codeCode, codecname }, index) => [
      [`${codeKey}${index + 1}`, codeCode],
      [`${nameKey}${index + 1}`, codecname],
    ]),
  );

export const areaNameOf = (code: string): string =>
  areasOf(code)
    .map(({ codecname }) => codecname)
    .join('');

/** How long ago something was, in the two largest units. */
export function timeSince(moment: string): string {
  const minutes = Math.max(
    0,
    Math.floor((Date.now() - Date.parse(moment.replace(' ', 'T'))) / 60_000),
  );
  const hours = Math.floor(minutes / 60);
  return hours < 24
    ? `${hours}小时${minutes % 60}分钟`
    : `${Math.floor(hours / 24)}天${hours % 24}小时`;
}
