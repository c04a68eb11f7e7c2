// The underwriters' side: the tasks that submitted proposals make, and who decides them.
import { nameOf } from './dictionaries';
import { type Endpoints, pageOf, refuse } from './endpoint';
import type { State } from './index';
import { offices } from './offices';
import { type Fields, findProposal, mainOf, now, type Proposal, type Stage } from './proposals';
import type { User } from './user';

export interface UnderwritingTask {
  logNo: number;
  /** "0" approved, "1" waiting, "2" being decided, "3" returned for changes, "4" refused. */
  status: string;
  submitTime: string;
  operatorCode: string;
  operatorName: string;
  /** Who has claimed it. */
  underwriter?: string;
}

export const taskOf = (state: State, { userCode, userName }: User): UnderwritingTask => ({
  logNo: ++state.lastTask,
  status: '1',
  submitTime: now(),
  operatorCode: userCode,
  operatorName: userName,
});

/** The status of the task that a proposal at this stage has left. */
const statuses: Partial<Record<Stage, string>> = {
  underwriting: '1',
  returned: '3',
  refused: '4',
  unpaid: '0',
  policy: '0',
};

export function sampleTask(
  stage: Stage,
  day: string,
  serial: number,
): UnderwritingTask | undefined {
  const status = statuses[stage];
  if (status === undefined) return;
  const operator = { operatorCode: 'lihua', operatorName: '李华' };
  return { logNo: serial - 100, status, submitTime: `${day} 15:42:08`, ...operator };
}

const flowOf = ({ logNo }: UnderwritingTask) => `HB${202_600_000 + logNo}`;

/** A task as the underwriters' list shows it. */
function rowOf(proposal: Proposal, task: UnderwritingTask, user: User) {
  const main = mainOf(proposal);
  const [applicant] = proposal.record.tappliQueryDetailjRespDtos ?? [];
  const [insured] = proposal.record.tinsuredQueryDetailjRespDtos ?? [];
  return {
    businessNo: main.proposalno,
    businessType: 'T',
    comCode: main.comcode,
    comName: offices[main.comcode],
    flowId: flowOf(task),
    insured: insured?.insuredname,
    logNo: task.logNo,
    operatorCode: task.operatorCode,
    operatorName: task.operatorName,
    policyHolder: applicant?.insuredname,
    riskClassCode: main.classcode,
    riskClassName: nameOf('ClassCodeType', main.classcode),
    riskCode: main.riskcode,
    riskName: main.riskCodeName,
    status: task.status,
    submitTime: task.submitTime,
    underwritingLevel: '支公司核保岗',
    underwritingLevelCode: '1',
    underwritingTaskSign: task.underwriter === user.userCode ? '1' : '0',
    sumpremium: String(main.sumpremium),
    startdate: main.startdate,
  };
}

type Row = ReturnType<typeof rowOf>;

/** Whether a day lies in a period, either end of which may be open. */
export const isWithin = (day: string, from?: string, to?: string) =>
  (!from || day >= from) && (!to || day <= to);

const matches = (row: Row, end: string, query: Fields) =>
  row.businessNo.includes(query.businessNo ?? '') &&
  (row.insured ?? '').includes(query.insuredName ?? '') &&
  (!query.businessType || query.businessType.split(',').includes(row.businessType)) &&
  (!query.status || query.status.split(',').includes(row.status)) &&
  (!query.comCode || row.comCode === query.comCode) &&
  (!query.riskCode || row.riskCode === query.riskCode) &&
  (!query.riskCategory || (query.riskCategory === 'I') === (row.riskClassCode === '32')) &&
  isWithin(row.submitTime.slice(0, 10), query.submitBeginDate, query.submitEndDate) &&
  isWithin(row.startdate, query.startDateBegin, query.startDateEnd) &&
  isWithin(end, query.endDateBegin, query.endDateEnd);

/** By direction: "0" for the filter of the tasks, "1" down from a task, "2" up. */
const levels: Record<string, string[]> = {
  '0': ['0 不包含下级', '1 包含下级'],
  '1': ['01 出单岗'],
  '2': ['11 中心支公司核保岗', '12 分公司核保岗'],
};

const insurance = '/temp/api/v1/insurance/nonAutoMobile';

export const underwritingEndpoints: Endpoints = {
  [`POST ${insurance}/AgricultureUnderwritingTasksQuery/queryTasks`]: ({ body, state, user }) => {
    const rows = state.proposals.flatMap((proposal) => {
      const row = proposal.task && rowOf(proposal, proposal.task, user);
      return row && matches(row, mainOf(proposal).enddate, body) ? [row] : [];
    });
    rows.sort((a, b) => b.submitTime.localeCompare(a.submitTime));
    return pageOf(rows, body.pageNo, body.pageSize, 0);
  },

  'POST /api/v1/insurance/nonAutoMobile/operateTask/receiveOrAbandonTask': ({
    body,
    state,
    user,
  }) => {
    const task = findProposal(state, body.businessNo)?.task;
    if (!task || !['1', '2'].includes(task.status)) return refuse('核保任务不存在或已处理');
    if (task.underwriter && task.underwriter !== user.userCode)
      return refuse('核保任务已被他人领取');
    Object.assign(task, { status: '2', underwriter: user.userCode });
    return {};
  },

  [`POST ${insurance}/queryTask/queryLevelInfo`]: ({ body }) => ({
    underwriterLevelList: (levels[body.queryFlag] ?? []).map((level) => {
      const [nodeNo, nodeName] = level.split(' ');
      return { nodeNo, nodeName };
    }),
  }),

  'POST /api/v1/insurance/agriculture/policy/selfpremiumcontrol/querySubmitproposalagriByPK': ({
    query,
    state,
  }) => {
    const record = findProposal(state, query.proposalno ?? '')?.record;
    if (!record) return refuse('投保单不存在');
    const selfPaid = record.tplanQueryDetailRespDtos?.find(({ payreason }) => payreason === 'R10');
    const { spcflag, reason } = record;
    return { selfpremium: selfPaid?.planfee ?? 0, spcflag, reason };
  },

  'POST /api/v1/agriculture/riskmanagement/auth/mgUtilsApi/queryExceptionInfo': ({
    body: { businessNo },
    state,
  }) => {
    const [applicant] = findProposal(state, businessNo)?.record.tappliQueryDetailjRespDtos ?? [];
    const warning = {
      businessNo,
      exceptionDetail: '投保人与本公司签有服务合同，请核实是否存在关联交易。',
      exceptionLevel: '1',
      exceptionType: 'twoCore',
      exceptionName: '关联交易',
    };
    const isRelated = applicant?.insuredname === '泽安县丰禾农机专业合作社';
    return { code: '0000', message: '操作成功', data: isRelated ? [warning] : [], success: true };
  },
};
