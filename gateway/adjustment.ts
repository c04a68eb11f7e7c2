// What a filed claim pays, for what and to whom.
import { calculationOf, compensationOf, lossRowsOf } from './calculation_sheets';
import { estimateOf } from './claim_queries';
import {
  type Claim,
  claimOf,
  findClaim,
  householdsOf,
  numberAfter,
  openTask,
  policyOf,
  submit,
  type Task,
  takeUp,
  taskStatuses,
  tasksOf,
  type Worker,
  withdraw,
} from './claims';
import { nameOf } from './dictionaries';
import { bare, type Call, type Endpoints, pageOf, Refusal, refuse } from './endpoint';
import { areEqual, sum } from './money';
import { offices } from './offices';
import { type Fields, mainOf } from './proposals';
import { taskRowOf } from './registration';
import type { State } from './state';

/** Refuses a task that is somebody else's. */
function checkHandler({ handler }: Task, { userCode }: Worker): void {
  if (handler && handler.userCode !== userCode) {
    throw new Refusal(`该任务已由${handler.userName}占用，不能处理`);
  }
}

const findTasks = (state: State, query: Fields) =>
  tasksOf(state, 'compe')
    .filter(
      ({ claim, task }) =>
        task.status === query.compeStatus &&
        (['registno', 'claimno', 'policyno'] as const).every((key) =>
          claim[key].includes(query[key] ?? ''),
        ),
    )
    .map(({ claim, task }) => {
      const { riskcodecname, ...row } = taskRowOf(state, claim, task);
      const businessno = claim.compensateno || claim.claimno;
      return { ...row, businessno, riskcodename: riskcodecname };
    });

/** Who works on a task keeps others from it; one that only waits for its handler seems free. */
function checkTask({ body, state, user }: Call) {
  const { swflogflowid: flowid, swfloglogno: logno } = body;
  const task = openTask(claimOf(state, body.claimno), 'compe', { flowid, logno });
  if (task.status !== taskStatuses.waiting) checkHandler(task, user);
  return { checkFlag: 0 };
}

function takeUpTask({ body, state, user }: Call) {
  const claim = state.claims.find(({ flowid }) => flowid === body.flowId);
  if (!claim) return refuse('理算任务不存在');
  const task = openTask(claim, 'compe', { logno: body.logNo });
  checkHandler(task, user);
  takeUp(task, user);
  return {};
}

function basicFactsOf(state: State, claim: Claim) {
  const { registno, policyno, claimno, compensateno, record = {}, adjustment } = claim;
  const main = mainOf(policyOf(state, claim));
  const { sumKindLoss, sumClaimLossFee } = estimateOf(claim);
  const facts: Fields = {
    ...record,
    riskcode: main.riskcode,
    riskcodename: main.riskCodeName,
    insurestartdate: main.startdate,
    insurestartdatehour: main.starthour,
    insureenddate: main.enddate,
    insureenddatehour: main.endhour,
    statquantity: Number(main.statquantity),
    statunitcode: main.unitcode,
    statunitname: main.unitname,
    coinscode: main.comcode,
    coinsname: offices[main.comcode],
    coinsrate: 100,
    coinsflag: main.coinsflag,
    coinsflagname: main.coinsflagname,
    times: 1,
    lawsuitflag: '0',
    replevyflag: '0',
    sumclaimloss: sumKindLoss,
    sumclaimlossfee: sumClaimLossFee,
    ...adjustment?.saveAdjustBasicReqDto,
  };
  return {
    ...facts,
    registno,
    policyno,
    claimno,
    compensateno,
    lawsuitflagname: nameOf('YesOrNot', facts.lawsuitflag),
    replevyflagname: nameOf('ReplevyFlag', facts.replevyflag),
  };
}

/** Saves have the names of areas where replies have their codes. */
const withCodes = (payment: Fields): Fields => ({
  ...payment,
  province: payment.provincename,
  provincename: payment.province,
  city: payment.cityname,
  cityname: payment.city,
});

const paymentsOf = ({ adjustment }: Claim): Fields[] =>
  (adjustment?.prplclaimpaymentDtoList ?? []).map(withCodes);

/** Not rounded, as compensation isn't. */
const total = (amounts: (number | null)[]) =>
  amounts.reduce<number>((result, amount) => result + (amount ?? 0), 0);

function saveSheet({ body, state, user }: Call): object {
  const claim = claimOf(state, body.saveAdjustBasicReqDto.claimno);
  const task = openTask(claim, 'compe', body);
  checkHandler(task, user);
  const payments: Fields[] = body.prplclaimpaymentDtoList ?? [];
  const losses: Fields[] = body.prpllossDtoList ?? [];
  const isSubmitted = body.operateType === '4';
  if (isSubmitted) {
    const compensation = total(losses.map(({ sumrealpay }) => sumrealpay));
    const paid = total(payments.map(({ payreffee }) => payreffee));
    if (!areEqual(paid, compensation)) return refuse('支付金额合计与赔款金额不一致');
    if (!areEqual(body.saveSumPaidReqDto.sumdutypaid, compensation)) {
      return refuse('本次赔款与赔付标的的赔偿金额合计不一致');
    }
  }

  claim.compensateno ||= numberAfter(claim, '6');
  const sumthispaid = compensationOf(losses);
  claim.adjustment = { ...body, sumthispaid };
  if (isSubmitted) submit(state, claim, task, user);
  else takeUp(task, user);
  const { registno, policyno, claimno, compensateno } = claim;
  return {
    prplcompensateDto: { registno, policyno, claimno, compensateno, sumthispaid },
    prplclaimDto: claim.record,
  };
}

/** From now on payments are entered by another method; those of the old one are dropped. */
function switchMethod({ body, state, user }: Call) {
  const claim = claimOf(state, body.claimno);
  checkHandler(openTask(claim, 'compe'), user);
  const { paymenttype: paymententrymethod, saveAdjustmentReqDto } = body;
  const { prplclaimpaymentDtoList } = saveAdjustmentReqDto;
  claim.adjustment = { ...claim.adjustment, paymententrymethod, prplclaimpaymentDtoList };
  return {};
}

function reportOf({ adjustment, claimno, compensateno }: Claim) {
  const { saveAdjustReportExtDto, prplltextContexts } = adjustment ?? {};
  return { ...saveAdjustReportExtDto, prplltextContexts, claimno, compensateno };
}

const insurance = '/api/v1/insurance/public';
const adjustment = `${insurance}/adjustment`;
const claims = '/api/v1/claim-agriculture';
const payments = `${claims}/claimadjustment/auth/prplclaimpayment`;

export const adjustmentEndpoints: Endpoints = {
  [`POST ${adjustment}/queryAdjustmentAllList`]: ({ body, state }) =>
    bare(pageOf(findTasks(state, body), body.pageNum, body.pageSize)),

  [`POST ${adjustment}/checkAdjustment`]: checkTask,

  [`POST ${insurance}/JudgeNewAgriCaseApi/judgeNewAgriCase`]: ({ body, state }) => ({
    newAgriCase: !claimOf(state, body.claimNo).isOld,
  }),

  [`POST ${insurance}/AjustmentWorkFlowApi/takeUpTaskForAdjust`]: takeUpTask,

  [`POST ${adjustment}/queryAdjustmentBasic`]: ({ body, state }) =>
    basicFactsOf(state, claimOf(state, body.claimno)),

  [`POST ${insurance}/querycompensatehousehold/queryCompensateHouseholdList`]: ({
    body,
    state,
  }) => {
    const claim = claimOf(state, body.compensateNo);
    if (claim.policyno !== body.claimNo) return refuse('保单号与赔案不符');
    const households = householdsOf(claim);
    return {
      prplvirturlitemDtos: households,
      countExcel: households.filter(({ excelflag }) => excelflag === '1').length,
    };
  },

  [`POST ${claims}/claimcollection/auth/queryprepayhousedold/queryPrepayHouseholdPage`]: ({
    body,
    state,
  }) => ({
    pageInfo: pageOf(householdsOf(claimOf(state, body.registno)), body.pageNum, body.pageSize),
  }),

  [`POST ${insurance}/prplloss/queryPaidLoss`]: ({ body, state }) => ({
    prpllossDtoList: claimOf(state, body.compensateno).adjustment?.prpllossDtoList,
  }),

  [`POST ${insurance}/prplloss/formPaidLoss`]: ({ body, state }) => {
    const households: Fields[] = body.prplvirturlitemDtoList ?? [];
    // A quick claim has only the number of its report.
    const claim = claimOf(state, body.claimno || households[0]?.registno);
    return { prpllossDtoList: lossRowsOf(policyOf(state, claim), households) };
  },

  [`POST ${insurance}/prplcharge/queryPaidFee`]: ({ body, state }) => ({
    paidChargeDto: claimOf(state, body.compensateno).adjustment?.paidFeeDtoList,
  }),

  [`POST ${payments}/queryAdjustPayment`]: ({ body, state }) => {
    const claim = claimOf(state, body.claimno);
    const prplclaimpaymentDtoList = paymentsOf(claim);
    return {
      prplclaimpaymentDtoList,
      paymentfunction: claim.adjustment?.paymententrymethod,
      sumPaidAmt: sum(prplclaimpaymentDtoList.map(({ payreffee }) => payreffee ?? 0)),
    };
  },

  [`POST ${payments}/queryPageInfo`]: ({ body, state }) => {
    const claim = claimOf(state, body.businessno);
    const isInUse = claim.adjustment?.paymententrymethod === body.paymentchoosetype;
    return { pageInfo: pageOf(isInUse ? paymentsOf(claim) : [], body.pageNum, body.pageSize) };
  },

  [`POST ${payments}/savePrplclaimpaymentByPaymenttype`]: switchMethod,

  [`POST ${adjustment}/queryAdjustmentReport`]: ({ body, state }) =>
    reportOf(claimOf(state, body.claimno)),

  'POST /temp/api/v1/insurance/agriculture/prplctext/queryPaidProcess': ({ body, state }) => {
    const { compensateno } = body;
    const claim = findClaim(state, compensateno);
    return { compensateno, prplctextContext: claim && calculationOf(state, claim) };
  },

  [`POST ${adjustment}/checkpublicityforapp`]: ({ body, state }) =>
    claimOf(state, body.claimno).publicity === 'due' ? refuse('该案件尚未进行理赔公示') : {},

  [`POST ${insurance}/guangdong/uploadClaimPublicity`]: ({ body, state }) => {
    claimOf(state, body.compensateno).publicity = 'started';
    return {};
  },

  [`POST ${adjustment}/saveAdjustment`]: saveSheet,

  [`POST ${claims}/claimadjustment/auth/adjustment/cancelAjustment`]: ({ body, state }) => {
    withdraw(claimOf(state, body.claimno), 'compe', body);
    return {};
  },
};
