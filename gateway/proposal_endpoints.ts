// What the application asks about proposals, and about the policies that they become.
import { day, isWithin } from './dates';
import { nameOf } from './dictionaries';
import { type Endpoints, pageOf, refuse } from './endpoint';
import { withTypeName } from './farmers';
import { cents, sum, withoutTax } from './money';
import { branchOf, offices } from './offices';
import {
  applicantOf,
  type Fields,
  findProposal,
  insuredPersonOf,
  isDone,
  mainOf,
  type Proposal,
  type ProposalRecord,
  proposalNumber,
  selfPaidOf,
  stages,
  takeOver,
} from './proposals';
import type { State } from './state';
import { taskOf } from './underwriting';
import type { User } from './user';

const agriculture = '/temp/api/v1/insurance/agriculture';
const proposals = '/api/v1/agriculture/proposal/auth';
const households = '/api/v1/agriculture/household/auth/prptvirturlitem';

/** 何桂香's certificate is known under another name. */
const doubtfulCertificate = '320832196812224488';

const notFound = '投保单不存在';

/** The answers of underwriting carry their own keys. */
const done = { code: '0000', msg: '操作成功' };
const reject = (msg: string) => ({ code: '9999', msg });

function save(state: State, record: ProposalRecord, comcode: string) {
  const main = record.tmainQueryDetailRespDto;
  if (!main?.riskcode) return refuse('险种代码不能为空');
  if (main.enddate < main.startdate) return refuse('保险止期不能早于保险起期');
  const known = findProposal(state, main.proposalno);
  if (known && !['temporary', 'entered', 'returned'].includes(known.stage)) {
    return refuse('投保单已提交核保，不能修改');
  }
  const waiting = state.householdLists.get(String(record.redisKey));
  const insured = waiting ?? known?.households ?? [];
  if (insured.length === 0) return refuse('分户清单不能为空');

  // Under a temporary number, whoever has come to the special agreements, in the last step, saves
  // the proposal for good. A copy has an empty list of them from the start.
  const [agreements, before] = [record, known?.record].map((r) => r?.tengageQueryDetailRespDtos);
  const hasCome = agreements && (agreements.length > 0 || before?.length !== 0);
  const isTemporary =
    record.doType === '0' ||
    (!!main.proposalno && (known?.stage ?? 'temporary') === 'temporary' && !hasCome);
  const proposalno =
    known && (isTemporary || known.stage !== 'temporary')
      ? main.proposalno
      : proposalNumber(++state.lastProposal, isTemporary);
  if (main.proposalno && main.proposalno !== proposalno) {
    takeOver(state, main.proposalno, proposalno);
  }
  Object.assign(main, { proposalno, comcode: main.comcode || comcode });
  main.operatedate ||= day(0);
  const stage = isTemporary ? 'temporary' : 'entered';
  if (known) Object.assign(known, { stage, record, households: insured });
  else state.proposals.unshift({ stage, record, households: insured });
  state.householdLists.delete(String(record.redisKey));
  return { proposalno };
}

function submit(state: State, user: User, { proposalno, spcflag, reason }: Fields) {
  const proposal = findProposal(state, proposalno);
  if (!proposal) return reject(notFound);
  if (!['temporary', 'entered', 'returned'].includes(proposal.stage)) {
    return reject('投保单已提交核保，请勿重复提交');
  }
  // One that is saved for good may still have its temporary number.
  if (!mainOf(proposal).sumpremium) return reject('投保单尚未录入完整，请先计算保费');
  const instalments = (proposal.record.tplanQueryDetailRespDtos ?? []).map((line) => line.planfee);
  if (sum(instalments) !== cents(mainOf(proposal).sumpremium)) {
    return reject('缴费计划金额之和与总保费不一致');
  }
  const tasks = [...(proposal.tasks ?? []), taskOf(state, user)];
  Object.assign(proposal, { stage: 'underwriting', tasks });
  Object.assign(proposal.record, { spcflag, reason });
  return done;
}

/** A proposal as the lists show it. */
export function rowOf(proposal: Proposal) {
  const { stage, record } = proposal;
  const main = record.tmainQueryDetailRespDto;
  return {
    ...main,
    appliname: applicantOf(proposal).insuredname ?? '',
    insuredname: insuredPersonOf(proposal).insuredname ?? '',
    comname: offices[main.comcode],
    riskname: main.riskCodeName,
    selfinsurancepremium: selfPaidOf(proposal)?.planfee ?? 0,
    statunitname: nameOf('UnitCode', main.statunitcode),
    underwriteflag: stages[stage],
    templatename: main.classcodename,
    invokesystem: 'APP',
    invokesystemname: '移动端',
  };
}

function search(state: State, query: Record<string, string>): Proposal[] {
  const classes: Record<string, string> = { '31': '1', '32': '2' };
  const holds = (text: string, part: string | null) => text.includes(part?.trim() ?? '');
  return state.proposals.filter(({ stage, record, households }) => {
    const main = record.tmainQueryDetailRespDto;
    const names = [main.proposalno, ...households.map(({ insuredName }) => insuredName)];
    return (
      main.comcode.startsWith(branchOf(query.comCode ?? '')) &&
      (!query.querystatus || (query.querystatus === '1') === isDone(stage)) &&
      (!query.querytype || query.querytype === (classes[main.classcode] ?? '3')) &&
      (!query.status || query.status === stages[stage]) &&
      (!query.riskcode || query.riskcode === main.riskcode) &&
      isWithin(main.operatedate, query.inputStartDate, query.inputEndDate) &&
      holds(applicantOf({ record }).insuredname ?? '', query.appliName ?? '') &&
      names.some((name) => holds(name, query.participation ?? ''))
    );
  });
}

/** A policy has the parts of its proposal under other keys. */
function policyOf({ record }: Proposal) {
  const main = record.tmainQueryDetailRespDto;
  const { coinsflag, arguesolution, judicalscope, remark, underwritename } = main;
  return {
    coinsflag,
    arguesolution,
    judicalscope,
    remark,
    underwritename,
    policyPrpcmainDto: main,
    policyPrpcfeeDto: record.tfeeQueryDetailRespDtos,
    policyPrpcitemkindDtoList: [
      ...(record.titemkindMainQueryDetailRespDtos ?? []).map((line) => ({
        ...line,
        kindflag: '1',
      })),
      ...(record.titemkindAttachQueryDetailRespDtos ?? []).map((line) => ({
        ...line,
        kindflag: '2',
      })),
    ],
    policyApplicantInfoDtoList: record.tappliQueryDetailjRespDtos,
    policyInsuredInfoDtoList: record.tinsuredQueryDetailjRespDtos,
    policyPrpcplanDtoList: record.tplanQueryDetailRespDtos,
    policyPrpCsubsidyDtoList: record.tsubsidyQueryDetailRespDtos,
    policyPrpcexpenseDtoList: record.texpenseQueryDetailRespDtos,
    prpCengageDtoList: record.tengageQueryDetailRespDtos,
    prpCaddressDtoList: record.taddressQueryDetailRespDtos,
  };
}

/** What a row of a household insures: greenhouses name it, else it is the proposal's. */
function itemOf(proposal: Proposal, { itemName }: Fields) {
  const [first] = proposal.record.titemkindMainQueryDetailRespDtos ?? [];
  const [itemCode, ...name] = itemName.split('-');
  return name.length > 0
    ? { itemCode, itemCodeName: name.join('-') }
    : { itemCode: first?.itemcode, itemCodeName: first?.itemdetailname };
}

function householdsOf(proposal: Proposal) {
  const unique = new Map<string, object>();
  for (const row of proposal.households) {
    const item = itemOf(proposal, row);
    unique.set(`${row.identifyNumber} ${item.itemCode}`, {
      ...item,
      name: row.insuredName,
      identifyType: row.identifytype,
      identifyTypecName: nameOf('IdentifyType', row.identifytype),
      identifyNumber: row.identifyNumber,
      contactWay: row.contactWay,
      accountNum: row.cardNumber,
      openBank: row.bankName,
      poorHouseHoldFlag: '00',
    });
  }
  return [...unique.values()];
}

/** What a household insures, as the farmer register has it: its plots together, each herd apart. */
function targetsOf(proposal: Proposal, rows: Fields[]) {
  const main = mainOf(proposal);
  const areas = [1, 2, 3, 4, 5].map((level) => ({
    [`administration${level}`]: main[`administration${level}`],
    [`administrationcname${level}`]: main[`administrationname${level}`],
  }));
  const target = Object.assign({ templateCode: main.templatecode }, ...areas);
  const unitOf = ({ calculateUnit }: Fields) => ({
    unit: calculateUnit,
    unitName: nameOf('UnitCode', calculateUnit),
  });
  if (main.templatecode === 'T02') {
    const herdOf = ({ breedAddress, groupName }: Fields) => `${breedAddress} ${groupName}`;
    const herds = [...new Set(rows.map(herdOf))];
    return herds.map((herd) => {
      const ranges = rows.filter((row) => herdOf(row) === herd);
      const [row] = ranges as [Fields];
      return {
        ...target,
        ...unitOf(row),
        breedAddress: row.breedAddress,
        groupName: row.groupName,
        quantityNumber: row.quantity,
        animalAge: row.age,
        breedType: row.breedWay,
        breedTypeName: nameOf('CoverStyle', row.breedWay),
        customerTargetEarNoDtoList: ranges.map(({ batchNumber }) => {
          const [startEarLab, endEarLab] = batchNumber.split('-');
          return { startEarLab, endEarLab };
        }),
      };
    });
  }
  const plots = rows.map((row) => ({
    ...unitOf(row),
    areaPlotNo: row.areaPlotNo,
    areaPlotName: row.areaPlotName,
    areaPlotacreage: row.areaPlotInsureAcreage,
    groupName: row.groupName,
    forestPowerNumber: row.forestPowerNumber,
    forestCertificate: row.forestNumber,
    forestArea: row.forestAcreage,
  }));
  const list =
    main.templatecode === 'T03' ? 'customerForestTargetDtoList' : 'customerTargetPlantNoDtoList';
  return [{ ...target, [list]: plots }];
}

function household(state: State, query: Fields) {
  const proposal = findProposal(state, query.businessNo);
  const rows = proposal?.households.filter(
    (row) =>
      row.identifyNumber === query.identifyNumber &&
      (!query.itemCode || itemOf(proposal, row).itemCode === query.itemCode),
  );
  if (!proposal || !rows?.length) return refuse('分户信息不存在');
  const farmer = state.farmers.find(
    ({ customerBasicInfoDto: base }) => base.identifyNumber === query.identifyNumber,
  );
  const bank = farmer?.customerBankInfoDto;
  const [{ insuredName, identifytype, contactWay, bankName, cardNumber }] = rows as [Fields];
  return {
    householdBasicRespDto: withTypeName({
      customerType: ['71', '73'].includes(identifytype) ? '2' : '1',
      customerName: insuredName,
      identifyType: identifytype,
      identifyTypecName: nameOf('IdentifyType', identifytype),
      identifyNumber: query.identifyNumber,
      phoneNumber: contactWay,
      ...farmer?.customerBasicInfoDto,
      ...bank,
      openBankProvinceName: nameOf('Administration1', bank?.openBankProvince ?? ''),
      openBankCityName: nameOf('AdminDivisionCode', bank?.openBankCity ?? ''),
      openBank: bankName,
      accountNum: cardNumber,
    }),
    householdTargetRespDto: targetsOf(proposal, rows),
  };
}

export const proposalEndpoints: Endpoints = {
  [`POST ${agriculture}/premiumvat/vatCalculate`]: ({ body }) => {
    const lines: Fields[] = body.itemKindList;
    if (lines.some(({ kindCode }) => !kindCode)) return refuse('险别代码不能为空');
    if (lines.some(({ startDate, endDate }) => endDate < startDate)) {
      return refuse('保险止期不能早于保险起期');
    }
    const itemKindList = lines.map((line) => {
      const noTaxPremium = withoutTax(line.premium);
      const taxFee = cents(line.premium - noTaxPremium);
      return { ...line, noTaxPremium, taxFee, taxFlag: '1', taxRate: 6 };
    });
    return {
      ...body,
      rtnCode: '0000',
      itemKindList,
      sumPremium: sum(lines.map(({ premium }) => premium)),
      sumNoTaxPremium: sum(itemKindList.map(({ noTaxPremium }) => noTaxPremium)),
      sumTaxFee: sum(itemKindList.map(({ taxFee }) => taxFee)),
    };
  },

  [`POST ${agriculture}/prptvirturlitem/savehouseholdRedis`]: ({ body, state }) => {
    if (!body.saveRedisList?.length) return refuse('分户清单不能为空');
    const redisKey = crypto.randomUUID();
    state.householdLists.set(redisKey, body.saveRedisList);
    return { redisKey, listType: '1' };
  },

  [`POST ${agriculture}/proposal/saveProposal`]: ({ body, state, user }) =>
    save(state, body, user.institutions[0]!.comCode),

  [`POST ${agriculture}/proposal/queryProposalList`]: ({ body, state }) => {
    const found = search(state, body);
    const countOf = (template: string) =>
      found.filter((proposal) => mainOf(proposal).templatecode === template).length;
    return {
      appQueryProposalBaseInfolist: pageOf(found.map(rowOf), body.pageNum, body.pageSize, 0),
      sumcount: found.length,
      t01count: countOf('T01'),
      t02count: countOf('T02'),
      t03count: countOf('T03'),
    };
  },

  [`POST ${agriculture}/prptmain/queryProposalMainDetail`]: ({ body, state }) =>
    findProposal(state, body.proposalno)?.record ?? refuse(notFound),

  [`POST ${agriculture}/queryPolicyInfoByPolicyNo`]: ({ query, state }) => {
    const proposal = findProposal(state, query.policyno ?? '');
    return proposal?.stage === 'policy' ? policyOf(proposal) : refuse('保单不存在');
  },

  'POST /api/v1/agriculture/policy/auth/renewpolicy/queryReNewPolicy': ({ body, state }) => {
    const proposal = findProposal(state, body.businessNo);
    // The key says class, the application wants the risk.
    return proposal?.stage === 'policy'
      ? { classcode: mainOf(proposal).riskcode }
      : refuse('保单不存在或不能续保');
  },

  [`POST ${proposals}/proposal/checklinkedProposalNo`]: ({ body, state }) =>
    findProposal(state, body.proposalno) ? {} : refuse(notFound),

  [`POST ${households}/queryAppHouseHoldList`]: ({ query, state }) => {
    const proposal = findProposal(state, query.businessNo ?? '');
    return proposal ? { houseHoldListRespList: householdsOf(proposal) } : refuse(notFound);
  },

  [`POST ${households}/queryAppHouseHoldDetailInfo`]: ({ body, state }) => household(state, body),

  [`POST ${proposals}/getResponseData`]: ({ body, state }) => {
    const doubtful = findProposal(state, body.proposalNo)?.households.find(
      ({ identifyNumber }) => identifyNumber === doubtfulCertificate,
    );
    return doubtful
      ? {
          ...refuse('四要素校验不通过'),
          messageList: [`${doubtful.insuredName}：姓名与证件号码不一致`],
        }
      : {};
  },

  // Planting insurance with money of the state has to be confirmed by text message.
  'POST /api/v1/insurance/public/prpdconfigassist/checkConfigForAgrInsurance': ({ body }) => ({
    electronicAgriFlag: body.businesstype === '01' && body.riskcode?.startsWith('31'),
  }),

  [`POST ${proposals}/proposal/submitUnderwrittenQuery`]: ({ body, state, user }) =>
    submit(state, user, body.submitUnderwrittenBaseReqDtos[0]),

  [`POST ${proposals}/beUnderwrittenCancel/findBeUnderwrittenCancel`]: ({ body, state }) => {
    const proposal = findProposal(state, body.proposalno);
    if (proposal?.stage !== 'underwriting') return reject('投保单不在核保中，不能撤回');
    if (proposal.tasks?.at(-1)?.underwriter) return reject('核保任务已被领取，不能撤回');
    const stage = body.proposalno.startsWith('T') ? 'temporary' : 'entered';
    Object.assign(proposal, { stage, tasks: proposal.tasks?.slice(0, -1) });
    return done;
  },

  [`POST ${proposals}/proposalDelete/findProposalDelete`]: ({ body, state }) => {
    const [{ proposalno }] = body.proposalDeleteReqDtoList;
    const proposal = findProposal(state, proposalno);
    if (!proposal) return refuse(notFound);
    if (proposal.stage === 'underwriting') return refuse('投保单正在核保，请先撤回');
    if (isDone(proposal.stage)) return refuse('投保单已核保通过，不能删除');
    state.proposals.splice(state.proposals.indexOf(proposal), 1);
    return {};
  },
};
