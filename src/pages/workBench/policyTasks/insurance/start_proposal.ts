// What a new proposal is made of: the user's last choices, an earlier proposal, or a policy to renew.
import { CacheManager } from '@/controller/cache/cache_manager';
import { type AdministrationModel, areaName } from '@/model/common/administration_model';
import { PrpTaddress } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import {
  ProposalSaveReq,
  usualDates,
} from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { PrpTmainagri } from '@/model/workbench/policyTasks/proposal/prp_tmainagri';
import { WorkArea } from '@/services/workbench/offline/work_area';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { assign } from '@/utils/assign';
import { DateUtil } from '@/utils/date_util';
import { loadHouseholds, rateRisks } from './load_proposal';
import { followHouseholds } from './steps/update_persons';

/** Where the last risk is kept. */
const riskKey = 'insurance_guide_page';

type LastRisk = Record<
  'classcode' | 'classcodename' | 'riskcodename' | 'riskcode' | 'templatecode',
  string | null
>;

export async function newProposal(): Promise<ProposalSaveReq> {
  const proposal = ProposalSaveReq.init();
  const area = await WorkArea.read();
  if (area) setArea(proposal, area);
  const risk = await CacheManager.openData().get<LastRisk>(riskKey);
  if (risk) {
    const { riskcodename: riskCodeName, ...others } = risk;
    assign(proposal.tmainQueryDetailRespDto!, { ...others, riskCodeName });
  }
  return proposal;
}

/** Lets the next new proposal begin with the class, the risk and the area of this one. */
export function rememberChoices(main: PrpTmain): void {
  const { classcode, classcodename, riskCodeName: riskcodename, riskcode, templatecode } = main;
  const risk: LastRisk = { classcode, classcodename, riskcodename, riskcode, templatecode };
  CacheManager.openData().save(riskKey, risk);
  WorkArea.keep(main);
}

/** Null, after a message, when the earlier one can't be had. */
export async function copyProposal(proposalno: string): Promise<ProposalSaveReq | null> {
  const proposal = await ProposalQueries.queryProposalQueryDetailReq(proposalno);
  return startAgain(proposal, proposalno, {
    edittype: '2',
    edittypename: '复制投保单',
    proposalno: '',
  });
}

/** Null, after a message, when the policy can't be had. */
export async function renewPolicy(policyno: string): Promise<ProposalSaveReq | null> {
  const proposal = await ProposalQueries.queryPolicyInfoByPolicyNo(policyno);
  proposal.initProposal();
  proposal.tmainagriDto ??= new PrpTmainagri();
  return startAgain(proposal, policyno, {
    edittype: '1',
    edittypename: '续保',
    repolicyflag: '1',
    repolicyno: policyno,
    policyno: '',
    proposalno: '',
    appflag: '1',
    ...periodAfter(proposal.tmainQueryDetailRespDto?.enddate),
  });
}

async function startAgain(
  proposal: ProposalSaveReq,
  original: string,
  changes: Partial<PrpTmain>,
): Promise<ProposalSaveReq | null> {
  const main = proposal.tmainQueryDetailRespDto;
  const households = main && (await loadHouseholds(original));
  if (!households) return null;
  const noSums = { sumamount: 0, sumpremium: 0, sumnotaxpremium: 0 };
  assign(main, { ...usualDates(), ...noSums, ...changes });
  // These are the original's own.
  assign(proposal.tmainagriDto!, {
    proposalno: '',
    publicitystarttime: '',
    publicityendtime: '',
  });
  assign(proposal, {
    canEdit: true,
    doType: '1',
    // The editor makes them anew.
    tplanQueryDetailRespDtos: [],
    tsubsidyQueryDetailRespDtos: [],
    tengageQueryDetailRespDtos: [],
  });
  // Persons who are households of the original make room for those of the new one.
  followHouseholds({ proposal, households });
  await rateRisks(proposal);
  return proposal;
}

/** Goes on where the old period ends, unless that was too long ago. */
function periodAfter(lastDay: string | null | undefined): Partial<PrpTmain> {
  if (DateUtil.daysBetween(lastDay, DateUtil.getNowDateStr()) > 1) return {};
  const last = DateUtil.getDateTime(lastDay);
  return { startdate: DateUtil.inDays(1, last), enddate: DateUtil.inDays(365, last) };
}

/**
 * Lets an insurance that was to begin while its proposal lay on the phone begin tomorrow, for as long as
 * before. Tells whether that was so.
 */
export function beginLater(main: PrpTmain): boolean {
  const { startdate, enddate, operatedate } = main;
  const today = DateUtil.getNowDateStr();
  // One that had begun before it was entered was meant to.
  if (!startdate || startdate >= today || startdate < (operatedate ?? '')) return false;
  const days = DateUtil.daysBetween(startdate, enddate);
  assign(main, { ...usualDates(), enddate: DateUtil.inDays(1 + days) });
  return true;
}

/** Empties what another risk has its own codes for, and its own agents. */
export function forgetRisk({ tmainQueryDetailRespDto: main, tmainagriDto }: ProposalSaveReq): void {
  assign(main!, {
    ...noAgent,
    awardfill: null,
    awardfillname: null,
    counted: null,
    forestmaintype: null,
    forestmaintypename: null,
    holsteinflag: '0',
    statunitcode: null,
    statunitname: null,
    unitcode: null,
    unitname: null,
  });
  if (!tmainagriDto) return;
  const { riskcode } = main!;
  const none = { forestry: null, forestryname: null, plotType: null, plotTypeName: null };
  assign(tmainagriDto, { riskcode, ...none });
}

export const noAgent = { agentcode: '', agentcodeName: '', agreementno: '' };

/** Gives a proposal to an institution; whoever sold it belongs to the one before. */
export function giveTo(main: PrpTmain, comcode: string | null, comName: string | null): void {
  const isOther = comcode !== main.comcode;
  assign(main, { comcode, comName });
  if (isOther) {
    assign(main, { makecom: comcode, handler1code: '', tHandler1Name: '', ...noAgent });
  }
}

export function setArea(proposal: ProposalSaveReq, area: AdministrationModel): void {
  const main = proposal.tmainQueryDetailRespDto!;
  assign(
    main,
    area.toFields((level) => `administrationname${level}`),
  );
  proposal.taddressQueryDetailRespDtos = [
    PrpTaddress.with({ addressno: 1, addressname: areaName(main) }),
  ];
}
