// The underwriters' side: the tasks that submitted proposals make, and who decides them.
import { findClaim, policyOf } from './claims';
import { day, isWithin, now } from './dates';
import { nameOf } from './dictionaries';
import { bare, type Call, type Endpoints, pageOf, refuse } from './endpoint';
import { cents } from './money';
import { offices } from './offices';
import {
  applicantOf,
  approve,
  coveragesOf,
  type Fields,
  findProposal,
  insuredPersonOf,
  mainOf,
  type Proposal,
  type Stage,
  selfPaidOf,
} from './proposals';
import type { State } from './state';
import type { User } from './user';

export interface UnderwritingTask {
  logNo: number;
  /** "0" approved, "1" waiting, "2" being decided, "3" returned, "4" refused, "5" sent up. */
  status: string;
  /** Whose it is to decide, among `levels`. */
  level: string;
  submitTime: string;
  operatorCode: string;
  operatorName: string;
  /** Who has claimed it. */
  underwriter?: string;
  opinions: Fields[];
  /** By how much an endorsement raises the insured quantity; the other tasks are about proposals. */
  addedQuantity?: number;
}

/** From the office that enters proposals up to the last word, by number. */
const levels: Record<string, string> = {
  '01': '出单岗',
  '10': '支公司核保岗',
  '11': '中心支公司核保岗',
  '12': '分公司核保岗',
};

export const taskOf = (
  state: State,
  { userCode, userName }: User,
  level = '10',
): UnderwritingTask => ({
  logNo: ++state.lastTask,
  status: '1',
  level,
  submitTime: now(),
  operatorCode: userCode,
  operatorName: userName,
  opinions: [],
});

/** The status of the task that a proposal at this stage has left, and what was said about it. */
const outcomes: Partial<Record<Stage, string>> = {
  underwriting: '1',
  returned: '3 请补充地块权属证明后重新提交',
  refused: '4 拒绝承保',
  unpaid: '0 同意承保',
  policy: '0 同意承保',
};

/** `holder` is the user who has claimed it, if anybody has. */
export function sampleTasks(
  stage: Stage,
  date: string,
  serial: number,
  holder?: string,
): UnderwritingTask[] {
  if (!outcomes[stage]) return [];
  const [status = '', handletext] = outcomes[stage].split(' ');
  const task = {
    logNo: serial - 100,
    status: holder ? '2' : status,
    level: '10',
    submitTime: `${date} 15:42:08`,
    operatorCode: 'lihua',
    operatorName: '李华',
    underwriter: holder,
  };
  const submittime = `${date} 16:27:35`;
  const flowstatus = decisions[status];
  const opinion = { submittime, operatorname: '王芳', flowstatus, handletext };
  return [{ ...task, opinions: handletext ? [opinion] : [] }];
}

/** What the opinions call the status that a decision gives a task. */
const decisions: Record<string, string> = {
  '0': '核保通过',
  '1': '放弃任务',
  '3': '下发修改',
  '4': '拒保',
  '5': '提交上级',
};

/** Six more sows for a herd that was insured last season. */
export const sampleEndorsement = (): UnderwritingTask => ({
  logNo: 99,
  status: '1',
  level: '10',
  submitTime: `${day(-2)} 09:18:52`,
  operatorCode: 'lihua',
  operatorName: '李华',
  opinions: [],
  addedQuantity: 6,
});

const numberOf = (proposal: Proposal, { addedQuantity }: UnderwritingTask): string =>
  addedQuantity ? `E${mainOf(proposal).policyno.slice(1)}` : mainOf(proposal).proposalno;

/** The latest task about a proposal or an endorsement, or the one with the given number. */
function findTask(state: State, { businessNo, logNo }: Fields) {
  for (const proposal of state.proposals) {
    const task = proposal.tasks?.findLast(
      (known) =>
        numberOf(proposal, known) === businessNo &&
        (!logNo || String(known.logNo) === String(logNo)),
    );
    if (task) return { proposal, task };
  }
  return null;
}

/** A task as the underwriters' list shows it. */
function rowOf(proposal: Proposal, task: UnderwritingTask, user: User) {
  const main = mainOf(proposal);
  return {
    businessNo: numberOf(proposal, task),
    businessType: task.addedQuantity ? 'E' : 'T',
    comCode: main.comcode,
    comName: offices[main.comcode],
    flowId: `HB${main.proposalno.slice(-12)}`,
    insured: insuredPersonOf(proposal).insuredname,
    logNo: task.logNo,
    operatorCode: task.operatorCode,
    operatorName: task.operatorName,
    policyHolder: applicantOf(proposal).insuredname,
    riskClassCode: main.classcode,
    riskClassName: nameOf('ClassCodeType', main.classcode),
    riskCode: main.riskcode,
    riskName: main.riskCodeName,
    status: task.status,
    submitTime: task.submitTime,
    underwritingLevel: levels[task.level],
    underwritingLevelCode: task.level,
    underwritingTaskSign: task.underwriter === user.userCode ? '1' : '0',
    sumpremium: String(main.sumpremium),
    startdate: main.startdate,
  };
}

type Row = ReturnType<typeof rowOf>;

/** Tasks that were sent up are found with the refused ones. */
const hasStatus = (row: Row, status: string) =>
  row.status === status || (row.status === '5' && status === '4');

const matches = (row: Row, end: string, query: Fields) =>
  row.businessNo.includes(query.businessNo ?? '') &&
  (row.insured ?? '').includes(query.insuredName ?? '') &&
  (!query.businessType || query.businessType.split(',').includes(row.businessType)) &&
  (!query.status || query.status.split(',').some((status: string) => hasStatus(row, status))) &&
  (!query.comCode || row.comCode === query.comCode) &&
  (!query.riskCode || row.riskCode === query.riskCode) &&
  (!query.riskCategory || (query.riskCategory === 'I') === (row.riskClassCode === '32')) &&
  isWithin(row.submitTime.slice(0, 10), query.submitBeginDate, query.submitEndDate) &&
  isWithin(row.startdate, query.startDateBegin, query.startDateEnd) &&
  isWithin(end, query.endDateBegin, query.endDateEnd);

const addressOf = ({ record }: Proposal): string =>
  (record.taddressQueryDetailRespDtos as Fields[] | undefined)?.[0]?.addressname ?? '';

/** What an underwriter reads before deciding. */
function summaryOf(proposal: Proposal, task: UnderwritingTask) {
  const main = mainOf(proposal);
  const { addedQuantity } = task;
  const growth = (addedQuantity ?? 0) / Number(main.statquantity);
  return {
    submitdate: task.submitTime,
    abstractInfoDto: {
      riskcocde: main.riskcode,
      riskcname: main.riskCodeName,
      businessno: main.proposalno,
      insured: insuredPersonOf(proposal).insuredname,
      totalSumInsured: String(main.sumamount),
      totalPremi: String(main.sumpremium),
      comcode: main.comcode,
      comcname: offices[main.comcode],
      startdate: main.startdate,
      enddate: main.enddate,
      operatefee: 0,
      coinsflag: main.coinsflag,
      comments: main.remark || null,
      policyno: main.policyno,
    },
    itemkindDtos: coveragesOf(proposal).map((line, index) => ({
      itemkindno: index + 1,
      kindcode: line.kindcode,
      kindname: line.kindname,
      itemcode: line.itemcode,
      itemdetailname: line.itemdetailname,
      addressname: addressOf(proposal),
      currency: line.currency,
      rate: Number(line.rate),
      amount: Number(line.amount),
      premium: Number(line.premium),
      chgamount: cents(line.amount * growth),
      chgpremium: cents(line.premium * growth),
    })),
    uwCommentBaseDtos: (proposal.tasks ?? [])
      .filter((other) => !other.addedQuantity === !addedQuantity)
      .flatMap(({ opinions }) => opinions),
    ...(addedQuantity && {
      endorseChangeMessageDtos: [
        ['保险数量', Number(main.statquantity), addedQuantity],
        ['总保险金额', main.sumamount, cents(main.sumamount * growth)],
        ['总保险费', main.sumpremium, cents(main.sumpremium * growth)],
      ].map(([endorseitem, oldvalue, change]) => ({
        endorseitem,
        oldvalue: String(oldvalue),
        newvalue: String(cents(Number(oldvalue) + Number(change))),
        changevalue: `+${change}`,
      })),
      autEndorseText: `经双方约定，保险数量增加${addedQuantity}${main.unitname}，其他条件不变。`,
    }),
  };
}

/** All that a proposal insures lies together, and could be lost together. */
function dangerOf(proposal: Proposal) {
  const main = mainOf(proposal);
  return {
    addressName: addressOf(proposal),
    dangerDesc: `${addressOf(proposal)}${coveragesOf(proposal)[0]?.itemdetailname ?? ''}`,
    riskClass: main.classcode,
    riskClassDesc: nameOf('ClassCodeType', main.classcode),
  };
}

const sumsOf = (proposal: Proposal) => {
  const { sumamount: amount, sumpremium: premium } = mainOf(proposal);
  return { currency: 'CNY', amount, premium };
};

function decide({ body, state, user }: Call) {
  const { proposal, task } = findTask(state, body) ?? {};
  if (!proposal || task?.status !== '2' || task.underwriter !== user.userCode)
    return refuse('核保任务不在您名下，请先领取');
  if (!body.handleText) return refuse('请签署审批意见');
  const statuses: Record<string, string> = {
    submitpass: '0',
    undo: '1',
    SubmitJunior: '3',
    SubmitSuperior: '5',
  };
  const status = statuses[body.dealType];
  if (!status) return refuse('核保处理类型错误');
  if (status === '5' && !(body.selectNodeNo > task.level && body.selectNodeNo in levels))
    return refuse('请选择上级核保岗');

  task.status = status;
  task.opinions.push({
    submittime: now(),
    operatorname: user.userName,
    flowstatus: decisions[status],
    handletext: body.handleText,
  });
  if (status === '1') task.underwriter = undefined;
  if (status === '5') {
    const { addedQuantity } = task;
    proposal.tasks!.push({ ...taskOf(state, user, body.selectNodeNo), addedQuantity });
  }
  if (task.addedQuantity) return {};
  if (status === '0') approve(proposal);
  if (status === '3') proposal.stage = 'returned';
  return {};
}

const insurance = '/temp/api/v1/insurance/nonAutoMobile';
const older = '/api/v1/insurance/public/insurance-non-vehicle-underwriting';
const newer =
  '/api/v1/underwriting/insurance-non-vehicle-underwriting/auth/insurance-non-vehicle-underwriting';

export const underwritingEndpoints: Endpoints = {
  [`POST ${insurance}/AgricultureUnderwritingTasksQuery/queryTasks`]: ({ body, state, user }) => {
    const rows = state.proposals.flatMap((proposal) =>
      (proposal.tasks ?? [])
        .map((task) => rowOf(proposal, task, user))
        .filter((row) => matches(row, mainOf(proposal).enddate, body)),
    );
    rows.sort((a, b) => b.submitTime.localeCompare(a.submitTime));
    return bare(pageOf(rows, body.pageNo, body.pageSize, 0));
  },

  'POST /api/v1/insurance/nonAutoMobile/operateTask/receiveOrAbandonTask': ({
    body,
    state,
    user,
  }) => {
    const task = findTask(state, body)?.task;
    if (!task || !['1', '2'].includes(task.status)) return refuse('核保任务不存在或已处理');
    if (task.underwriter && task.underwriter !== user.userCode)
      return refuse('核保任务已被他人领取');
    Object.assign(task, { status: '2', underwriter: user.userCode });
    return {};
  },

  [`POST ${insurance}/insurance-non-vehicle-underwriting/queryAgricultureUnderwritingInfo`]: ({
    body,
    state,
  }) => {
    const found = findTask(state, body);
    return found ? summaryOf(found.proposal, found.task) : refuse('核保任务不存在或已处理');
  },

  // "1" asks for the levels below a task, "2" for those above, "0" for those that a filter offers.
  [`POST ${insurance}/queryTask/queryLevelInfo`]: ({ body, state }) => {
    const level = findTask(state, body)?.task.level ?? '01';
    const choices: Record<string, [nodeNo: string, nodeName: string][]> = {
      '0': [
        ['0', '不包含下级'],
        ['1', '包含下级'],
      ],
      '1': [['01', levels['01']!]],
      '2': Object.entries(levels).filter(([nodeNo]) => nodeNo > level),
    };
    const found = choices[body.queryFlag] ?? [];
    return { underwriterLevelList: found.map(([nodeNo, nodeName]) => ({ nodeNo, nodeName })) };
  },

  [`POST ${older}/underwritingSubmitAgri`]: decide,
  [`POST ${newer}/newUnderWriting/newUnderWritingSubmit`]: decide,

  'POST /temp/api/v1/insurance/public/reins/queryDangerUnitByCondition': ({ body, state }) => {
    const found = findTask(state, { businessNo: body.proposalno ?? body.endorseno });
    if (!found) return refuse('危险单位不存在');
    return { ...dangerOf(found.proposal), ...sumsOf(found.proposal) };
  },

  'POST /api/v1/agriculture/proposal/auth/prptmain/reinsQueryDanger': ({ body, state }) => {
    const { proposalno, policyno, endorseno } = body;
    const proposal =
      findProposal(state, proposalno ?? policyno) ??
      findTask(state, { businessNo: endorseno })?.proposal;
    if (!proposal) return refuse('危险单位不存在');
    const unit = {
      dangerNo: 1,
      dangerBaseInfo: dangerOf(proposal),
      premiumInfo: sumsOf(proposal),
    };
    return endorseno
      ? { endorseRspResultListVo: { data: [{ ...unit, endorseNo: endorseno }] } }
      : { policyRspResultListVo: { data: [{ ...unit, proposalNo: mainOf(proposal).proposalno }] } };
  },

  'POST /api/v1/insurance/agriculture/policy/selfpremiumcontrol/querySubmitproposalagriByPK': ({
    query,
    state,
  }) => {
    const { proposalno = '' } = query;
    const { record } =
      findProposal(state, proposalno) ??
      findTask(state, { businessNo: proposalno })?.proposal ??
      {};
    if (!record) return refuse('投保单不存在');
    const { spcflag, reason } = record;
    return { selfpremium: selfPaidOf({ record })?.planfee ?? 0, spcflag, reason };
  },

  'POST /api/v1/agriculture/riskmanagement/auth/mgUtilsApi/queryExceptionInfo': ({
    body: { businessNo },
    state,
  }) => {
    const claim = findClaim(state, businessNo);
    const policy = claim ? policyOf(state, claim) : findProposal(state, businessNo);
    const warning = {
      businessNo,
      exceptionDetail: '投保人与本公司签有服务合同，请核实是否存在关联交易。',
      exceptionLevel: '1',
      exceptionType: 'twoCore',
      exceptionName: '关联交易',
    };
    const related = claim ? '泽安县清荷生态养殖有限公司' : '泽安县丰禾农机专业合作社';
    const isRelated = policy && applicantOf(policy).insuredname === related;
    return { code: '0000', message: '操作成功', data: isRelated ? [warning] : [], success: true };
  },
};
