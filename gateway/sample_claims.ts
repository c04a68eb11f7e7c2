/*
 * Builds complete claims out of the short entries in the samples, with dates counted back from
 * today. Each entry is joined with its policy, and claimFrom then fills the claim stage by stage,
 * as far as the entry's node and status say the case has come. The order matters: the lines of the
 * affected households feed the survey, the quick claim and the registration, and the calculation
 * sheet is made from the claim after these. Tasks and requests are derived from the road a case
 * took, and the approvals are read from them at the end. The photos and the check for animals use
 * the samples alone.
 */
import { opinionOf } from './approvers';
import { sampleSheet } from './calculation_sheets';
import { catastrophesFor, causesOf } from './causes';
import {
  addMessage,
  areaNameOf,
  type Circumstances,
  type Claim,
  filingOf,
  type Node,
  nodes,
  numberAfter,
  type QuickClaim,
  type Task,
  taskStatuses,
  type Worker,
  workflowOf,
} from './claims';
import { day } from './dates';
import { nameOf } from './dictionaries';
import { addressOf, type Farmer, sampleFarmers } from './farmers';
import { insuredOf } from './insured';
import { cents, sum } from './money';
import type { Photo } from './photos';
import { type Fields, mainOf, type Proposal } from './proposals';
import { problemOf, quickStatuses } from './quick_verification';
import { type Sample, samples } from './sample_losses';
import { sampleProposals } from './sample_proposals';
import { sampleQuickClaim } from './sample_quick_claims';

/**
 * These three appear as handlers in tasksOf: the surveyor at 'check', the colleague on work that
 * was decided or sent round again, the clerk on the rest.
 */
const surveyor: Worker = { userCode: 'zhouping', userName: '周平' };
const clerk: Worker = { userCode: 'lihua', userName: '李华' };
const colleague: Worker = { userCode: 'wangfang', userName: '王芳' };

/**
 * Put together once per policy and shared by the samples that name it, so the functions below copy
 * from it and must not change it.
 */
interface Policy {
  proposal: Proposal;
  main: Fields;
  /**
   * Must not be empty: the first entry also decides what was damaged.
   */
  insured: Fields[];
  /** The first of the insured, who reports the losses. */
  farmer: Farmer;
}

/** The one that was reported last comes first. */
export function sampleClaims(): Claim[] {
  const farmers = sampleFarmers();
  const policies = new Map<string, Policy>();
  for (const proposal of sampleProposals()) {
    // Losses can be reported on policies only, so a sample that names a proposal at another stage
    // would find nothing in the map.
    if (proposal.stage !== 'policy') continue;
    const main = mainOf(proposal);
    const insured = insuredOf(proposal);
    const farmer = farmers.find(
      ({ customerBasicInfoDto: base }) => base.identifyNumber === insured[0]!.identifynumber,
    )!;
    policies.set(main.policyno, { proposal, main, insured, farmer });
  }
  // Each claim gets a block of ten log numbers, the highest for the first: three samples start at
  // 30, 20 and 10. Tasks count up from the start of the block and requests down from its end, so
  // longer roads could run into the requests.
  return samples.map((sample, index) =>
    claimFrom(sample, policies.get(sample.policyno)!, (samples.length - index) * 10),
  );
}

/**
 * The order of the keys in nodes is the order of work. hasBegun, roadOf and the times of day all
 * depend on it, so moving a node there changes the sample cases.
 */
const nodeTypes = Object.keys(nodes) as Node[];

/** Whether work at a node has begun. */
const hasBegun = ({ node, status }: Sample, begun: Node) =>
  node === begun
    ? status !== taskStatuses.waiting
    : nodeTypes.indexOf(node) > nodeTypes.indexOf(begun);

/**
 * Starts with a claim that has only been reported, then adds what later stages would have left.
 * The claim and compensation numbers stay empty until those stages are reached.
 */
function claimFrom(sample: Sample, policy: Policy, firstLog: number): Claim {
  const { registno, policyno, special } = sample;
  const { customerName } = policy.farmer.customerBasicInfoDto;
  // The claim keeps this object as reported and a copy of it as found, so a change to one leaves
  // the other alone.
  const circumstances = circumstancesOf(sample, policy);
  const { causeDateTime, causeName, subjectName, areaCode } = circumstances;
  // Written as user code and status with a slash between; without an entry the claim has no
  // assistant.
  const [userCode, status = ''] = special.assistant?.split('/') ?? [];
  const claim: Claim = {
    registno,
    policyno,
    flowid: `L${registno.slice(1)}`,
    claimno: '',
    compensateno: '',
    report: reportOf(sample, policy, circumstances),
    summary: `${causeDateTime.slice(0, 10)}，${areaNameOf(areaCode)}发生${causeName}，${customerName}等投保的${subjectName}受损，请派员查勘。`,
    reported: circumstances,
    found: { ...circumstances },
    version: 0,
    survey: {},
    households: [],
    losses: [],
    approvals: [],
    messages: [],
    tasks: tasksOf(sample, firstLog),
    requests: requestsOf(sample, firstLog + 9),
    assistant: userCode ? { userCode, status } : undefined,
    isOld: 'old' in special,
    publicity: 'publicity' in special ? 'due' : undefined,
  };
  // An empty list means that the survey has not begun, and surveyOf leaves its results blank then.
  // A sample past the start of 'claim' needs at least one line, because register reads the first.
  const lines = hasBegun(sample, 'check') ? linesOf(sample, policy) : [];
  claim.survey = surveyOf(claim, policy.main, lines);
  if (special.quick) claim.quick = quickOf(claim, special.quick, policy, lines);
  if (hasBegun(sample, 'claim')) register(claim, policy.main, lines);
  if ('imported' in special) for (const line of claim.households) line.excelflag = '1';
  // Replaces the handler of the latest task only; earlier ones keep those that tasksOf chose.
  if (special.handler === colleague.userCode) claim.tasks.at(-1)!.handler = colleague;
  // Needs a road that has come to 'endca', since the closing date is taken from that task.
  if (special.road === 'reopened' || special.asks?.startsWith('R'))
    claim.reopening = reopeningOf(claim);
  if (hasBegun(sample, 'compe')) {
    // The number is set before the sheet is made, so that sampleSheet gets a claim that already
    // has it.
    claim.compensateno = numberAfter(claim, '6');
    claim.adjustment = sampleSheet(claim, policy.proposal);
    if ('prepaid' in special) payAhead(claim.adjustment, 500);
  }
  // Comes after the change of handler above, so the opinions are made from the tasks as they
  // finally stand.
  claim.approvals = approvalsOf(claim);
  return claim;
}

function circumstancesOf(
  { days, cause }: Sample,
  { main, insured, farmer }: Policy,
): Circumstances {
  const [{ itemcode, itemdetailname }] = insured as [Fields];
  const areaCode = farmer.customerBasicInfoDto.administration5 ?? '';
  // The damage happens on the afternoon before the report: with days at 3, it is dated 4 days ago
  // and the report 3 days ago.
  const causeDateTime = `${day(-days - 1)} 16:20:00`;
  // The first catastrophe that fits is taken. The blank default keeps both keys present when there
  // is none.
  const [catastrophe = { catastropheCode: '', catastropheName: '' }] = catastrophesFor(
    cause,
    areaCode,
    causeDateTime,
  );
  // A cause that is not listed for the risk gets an empty name instead of failing.
  const [, causeName = ''] = causesOf(main.riskcode).find(([code]) => code === cause) ?? [];
  return {
    areaCode,
    causeCode: cause,
    causeName,
    causeDateTime,
    subjectCode: itemcode,
    subjectName: itemdetailname,
    ...catastrophe,
  };
}

function reportOf(
  { registno, policyno, days, lines }: Sample,
  { main, farmer }: Policy,
  { areaCode, ...found }: Circumstances,
): Fields {
  const { customerName, phoneNumber } = farmer.customerBasicInfoDto;
  // The one text with date and time is stored in two fields, so it has to keep the single blank
  // between them.
  const [damagestartdate, damagestarthour] = found.causeDateTime.split(' ');
  return {
    registno,
    policyno,
    riskcode: main.riskcode,
    classcode: main.classcode,
    comcode: main.comcode,
    insuredname: customerName,
    insuredaddress: addressOf(farmer),
    reportorname: customerName,
    reportorphonenumber: phoneNumber,
    linkername: customerName,
    phonenumber: phoneNumber,
    reportdate: day(-days),
    reporthour: timeOf(registno, 0),
    damagestartdate,
    damagestarthour,
    damageareacode: areaCode,
    damageaddress: areaNameOf(areaCode),
    damagecode: found.causeCode,
    damagename: found.causeName,
    catastrophecode1: found.catastropheCode,
    catastrophename1: found.catastropheName,
    lossname: found.subjectName,
    lossesnumber: lines,
    registsource: '01',
    registSourcename: '电话报案',
    casetype: '1',
    currency: 'CNY',
  };
}

/** In working hours; later nodes come later on the same day. */
const timeOf = (registno: string, node: number) =>
  `${String(8 + node * 2).padStart(2, '0')}:${registno.slice(-2)}:27`;

/** How a case went on after it had come to its node for the first time. */
const detours: Record<string, Node[]> = {
  again: ['compe', 'veric'],
  up: ['veric'],
  reopened: ['endca', 'compe', 'veric'],
};

/** The nodes that a case has come to, one after the other. */
function roadOf({ node, status, special }: Sample): Node[] {
  const road = nodeTypes.slice(0, nodeTypes.indexOf(node) + 1);
  // The slice up to 'endca' is given an approval just before its last node, because a case is
  // closed by a decision.
  if (node === 'endca') road.splice(-1, 0, 'veric');
  // A returned calculation has been to the approver and back, so this road ends in 'compe',
  // 'veric', 'compe'.
  if (node === 'compe' && status === taskStatuses.returned) road.push('veric', 'compe');
  // For example, 'up' adds a second 'veric' directly after the road so far; after a first one,
  // tasksOf reads that as the next level of approval.
  return [...road, ...(detours[special.road ?? ''] ?? [])];
}

/** What an approver did, by the node that the case went to. */
const decisions: Partial<Record<Node, string>> = { compe: '12', veric: '13', endca: '14' };

/**
 * Turns the road into tasks. Each one but the last is done, and only the last has the status of
 * the sample.
 */
function tasksOf(sample: Sample, firstLog: number): Task[] {
  const { registno, status, days } = sample;
  const road = roadOf(sample);
  // Spreads the tasks evenly between the report and today: 4 tasks over 8 days flow in 8, 6, 4 and
  // 2 days ago. The time of day depends on the node, which keeps tasks in order when short cases
  // put several on one day.
  const flowsIn = (index: number) =>
    `${day(-Math.round(days * (1 - index / road.length)))} ${timeOf(registno, nodeTypes.indexOf(road[index]!))}`;
  return road.map((node, index) => {
    const next = road[index + 1];
    const isUntouched = !next && status === taskStatuses.waiting;
    // A task is submitted at the moment the next one flows in; the last one has no such time.
    const submittime = next && flowsIn(index + 1);
    const isRepeated = road.includes(node, index + 1);
    // The colleague has a 'compe' that comes again later and a 'veric' that was passed on. On a
    // road ending in 'compe', 'veric', 'compe', 'veric', the first two are the colleague's and the
    // last two the clerk's.
    const isColleagues = node === 'compe' ? isRepeated : node === 'veric' && next;
    // An approval right after another is at level 11, otherwise at 10. Its outcome follows from
    // the next node: 13 if that is 'veric' again, 14 for 'endca', 12 for 'compe', and none while
    // it is open.
    return {
      logno: firstLog + index,
      node,
      status: next ? taskStatuses.done : status,
      flowintime: flowsIn(index),
      ...(!isUntouched && {
        handler: node === 'check' ? surveyor : isColleagues ? colleague : clerk,
        handletime: submittime ?? flowsIn(index),
        submittime,
      }),
      ...(node === 'veric' && {
        approval: {
          type: 'C',
          level: road[index - 1] === 'veric' ? 11 : 10,
          outcome: next && decisions[next],
        },
      }),
    };
  });
}

/** Only the highest level lets a closed case be opened again. */
function requestsOf({ registno, days, special }: Sample, logno: number): Task[] {
  // Written as type and outcome with a slash between. Without an outcome the request still waits;
  // with outcome 0 someone has taken it but not decided.
  const [type, outcome] = special.asks?.split('/') ?? [];
  if (!type) return [];
  // Between 2 and 6 days ago, but not before the report: 9 days give 2 + 4 = 6, while 1 day stays
  // at 1.
  const flowintime = `${day(-Math.min(days, 2 + (days % 5)))} ${timeOf(registno, 4)}`;
  const task: Task = {
    logno,
    node: 'veric',
    status: taskStatuses.waiting,
    flowintime,
    approval: { type, level: type === 'R' ? 12 : 10 },
  };
  if (!outcome) return [task];
  const taken = { ...task, handler: colleague, handletime: flowintime };
  if (outcome === '0') return [{ ...taken, status: taskStatuses.underWay }];
  const done = {
    ...taken,
    status: taskStatuses.done,
    submittime: `${day(-1)} ${timeOf(registno, 1)}`,
    approval: { type, level: 10, outcome },
  };
  // Built from the untouched task, so the next level waits without a handler. It flows in when the
  // first was submitted and takes the log number below. Only outcome 13 hands the request on like
  // this.
  const next = { ...task, logno: logno - 1, flowintime: done.submittime };
  return outcome === '13' ? [done, { ...next, approval: { type, level: 11 } }] : [done];
}

/**
 * The keys are the outcomes that tasks and requests can end with; a new outcome needs its text
 * here, as approvalsOf looks it up without a fallback.
 */
const opinions: Record<string, string> = {
  '12': '请补充查勘影像。',
  '13': '资料齐全，同意上报。',
  '14': '同意。',
};

/**
 * Tasks without an outcome are skipped, and the result is in the reverse order of the workflow.
 */
const approvalsOf = (claim: Claim): Fields[] =>
  workflowOf(claim)
    .filter(({ approval }) => approval?.outcome)
    .map((task) => opinionOf(task, task.approval!.outcome!, opinions[task.approval!.outcome!]!))
    .reverse();

const reopeningOf = ({ tasks }: Claim): Fields => ({
  caseNo: '1',
  recaseNumber: '1',
  reCaseReason: '被保险人补充提交了漏报地块的受损证明',
  closeCaseDate: tasks.find(({ node }) => node === 'endca')!.handletime,
  openCaseDate: `${day(-3)} 09:30:00`,
  openCaseUserCode: clerk.userCode,
});

/** Nothing is saved of one that waits. */
function quickOf(claim: Claim, status: string, { proposal }: Policy, lines: Fields[]): QuickClaim {
  // Returns before problemOf runs, as there is no record to judge. For the other statuses the
  // reason comes from the same check that real submissions meet, and is undefined if the record
  // passes.
  if (status === quickStatuses.waiting) return { status };
  const record = sampleQuickClaim(claim, proposal, lines, clerk);
  return { status, record, reason: problemOf(record) };
}

/** The insured have had a part of the money before the rest was calculated. */
function payAhead(sheet: Fields, amount: number): void {
  // Changes the sheet in place, so it must run once per sheet: 3000 to be paid becomes 2500 after
  // 500 in advance.
  sheet.saveSumPaidReqDto.sumprepaid = amount;
  sheet.sumthispaid = cents(sheet.sumthispaid - amount);
}

/** The share of its crop that a plot has lost, in percent, and the share of a herd that has died. */
const lossdegree = 60;
const mortality = 0.1;

/** What the affected households have lost, as the registration notes it. */
function linesOf({ registno, lines, special }: Sample, { main, insured }: Policy): Fields[] {
  const { riskcode, templatecode, unitcode } = main;
  // Plot, batch and quantity are taken out of the household because they go on under other names.
  // If lines exceeds the number insured, there are just as many lines as insured.
  return insured
    .slice(0, lines)
    .map(({ areaplotno, batchnumber, quantity, ...household }, index) => {
      // A herd of 30 loses 3 animals; one of 4 would round to 0 and therefore loses 1. For plots
      // the whole quantity counts as hit, and the degree below says how badly.
      const lost =
        templatecode === 'T02' ? Math.max(1, Math.round(quantity * mortality)) : quantity;
      const degree = templatecode === 'T02' ? 100 : Number(special.lost ?? lossdegree);
      // The quantity must not be 0. A plot of 10 units insured for 11000 has 1100 per unit, which
      // at 60 percent gives a loss of 6600.
      const unitamount = household.residualinsurance / quantity;
      return {
        ...household,
        serialno: index + 1,
        registno,
        riskcode,
        currency: 'CNY',
        unit: unitcode,
        landparcelnumber: areaplotno,
        earlabrange: batchnumber,
        insuredobjectnumber: quantity,
        lossquantity: lost,
        lossdegree: degree,
        lossamount: cents((lost * unitamount * degree) / 100),
        ...(templatecode === 'T02'
          ? { deathquantity: lost, killquantity: 0, earlabe: batchnumber?.split('-')[0] }
          : { disasterarea: quantity, affectedarea: quantity, noproductionarea: 0 }),
      };
    });
}

/**
 * A line has either the areas or the animals, so totalsOf counts a missing key as 0. It also
 * counts a family with several plots once.
 */
const quantities = [
  'disasterarea',
  'affectedarea',
  'noproductionarea',
  'deathquantity',
  'killquantity',
] as const;

/** What the households have lost together, under the keys that surveys and claims share. */
const totalsOf = (lines: Fields[]): Fields => ({
  damageinsured: new Set(lines.map(({ familyno }) => familyno)).size,
  lossesnumber: sum(lines.map(({ lossquantity }) => lossquantity)),
  ...Object.fromEntries(quantities.map((key) => [key, sum(lines.map((line) => line[key] ?? 0))])),
});

/** The units of all quantities, each under its key and its name under the same with `suffix`. */
const unitsOf = ({ unitcode, unitname }: Fields, suffix: string): Fields =>
  Object.fromEntries(
    ['disasterunit', 'affectedunit', 'noproductionunit', 'deathunit', 'killunit'].flatMap((key) => [
      [key, unitcode],
      [key + suffix, unitname],
    ]),
  );

function surveyOf({ report, reported }: Claim, main: Fields, lines: Fields[]): Fields {
  const isDone = lines.length > 0;
  const units = unitsOf(main, 'CName');
  // The order of the keys matters: the spread totals bring damageinsured as a number, which the
  // text after them replaces, blank if nothing was surveyed.
  return {
    ...units,
    lossesunitcode: units.affectedunit,
    lossesunitcodeCName: units.affectedunitCName,
    ...totalsOf(lines),
    damageinsured: isDone ? String(totalsOf(lines).damageinsured) : '',
    estimateloss: sum(lines.map(({ lossamount }) => lossamount)),
    estimatefee: 0,
    currency: 'CNY',
    currencyname: '人民币',
    damagestartdate: report.damagestartdate,
    damagestarthour: report.damagestarthour,
    damagecode: reported.causeCode,
    damagename: reported.causeName,
    checkdate: isDone ? report.reportdate : '',
    checker1: isDone ? surveyor.userName : '',
    checksite: isDone ? report.damageaddress : '',
    checknature: '1',
    checktype: 'L',
    innocenttreatmentflag: isDone && main.templatecode === 'T02' ? '1' : '',
    gisinfolist: isDone
      ? [
          {
            latitude: '33.024817',
            longitude: '119.036254',
            registno: report.registno,
            checkaddress: report.damageaddress,
          },
        ]
      : [],
  };
}

/**
 * Relies on each request having an approval, as requestsOf gives it.
 */
const isAskedFor = ({ requests }: Claim, type: string) =>
  requests.some(({ approval }) => approval!.type === type);

/** Files a claim with what its households have lost. */
function register(claim: Claim, main: Fields, lines: Fields[]): void {
  const { report } = claim;
  // The sample's road must include 'claim', which hasBegun has ensured before this is called.
  const task = claim.tasks.find(({ node }) => node === 'claim')!;
  // Comes first because the households, the losses and the filing are all made with this number.
  claim.claimno = numberAfter(claim, '5');
  claim.households = lines.map((line) => ({ ...line, claimno: claim.claimno }));
  // The coverage of the first household stands for the whole claim, even if others have a
  // different one.
  const [{ kindcode, kindname, itemcode, itemdetailname }] = lines as [Fields];
  const sumclaim = sum(lines.map(({ lossamount }) => lossamount));
  const coverage = { kindcode, kindname, itemcode, itemdetailname, itemkindno: 1 };
  const money = { claimno: claim.claimno, currency: 'CNY', currencyname: '人民币' };
  // Two lines: the loss itself and a fixed 200 of the other fee type. The record adds the same
  // 200, so a loss of 6600 gives 6800 in both places, the equality that saveClaim demands on
  // submission. Change the two amounts together.
  claim.losses = [
    { lossfeetype: '0', sumclaim },
    { lossfeetype: '1', sumclaim: 200 },
  ].map((line, index) => ({
    ...coverage,
    ...money,
    ...line,
    serialno: index + 1,
    riskcode: main.riskcode,
    kindloss: line.sumclaim,
    lossfeetypename: nameOf('LossFeeType', line.lossfeetype),
  }));
  // The suffix differs from that of the survey, so the same units appear under other name keys in
  // the record.
  const units = unitsOf(main, 'name');
  // Later spreads win over the report, so lossesnumber, which the report has as the number of
  // lines, becomes the total quantity lost.
  claim.record = {
    ...report,
    ...units,
    ...totalsOf(lines),
    lossesunitcode: units.affectedunit,
    lossesunitname: units.affectedunitname,
    ...filingOf(claim, main, clerk, task.handletime?.slice(0, 10)),
    startdate: main.startdate,
    enddate: main.enddate,
    starthour: main.starthour,
    endhour: main.endhour,
    sumamount: main.sumamount,
    sumpremium: main.sumpremium,
    sumclaim: sumclaim + 200,
    cancelreason: isAskedFor(claim, 'Z') ? '被保险人放弃索赔' : '',
  };
  addMessage(claim, 'claim', `已电话告知${report.linkername}理赔流程及所需资料。`, clerk);
  // Dates the message to when the task was handled. It is the first entry, since the list was
  // empty until the line above.
  claim.messages[0]!.inputdate = task.handletime;
}

/** Whether animals were lost, not plants or buildings. */
export const isOfAnimals = (registno: string): boolean =>
  samples.some((sample) => sample.registno === registno && sample.cause > '20');

/** Each surveyed case has a photo of the place and one of the damage. */
export const sampleClaimPhotos = (): Photo[] =>
  samples
    .filter(({ node, status }) => node !== 'check' || status === taskStatuses.done)
    .flatMap(({ registno }) =>
      [
        ['Z092', '查勘现场.jpg'],
        ['Z207', '受损标的.jpg'],
      ].map(([typecode = '', fileName = ''], index) => ({
        businessno: registno,
        fileId: `F${registno}${index + 1}`,
        fileName,
        typecode,
        serialno: index + 1,
        directionangle: '172',
        latitude: '33.024817',
        longitude: '119.036254',
        origin: 'APP',
      })),
    );
