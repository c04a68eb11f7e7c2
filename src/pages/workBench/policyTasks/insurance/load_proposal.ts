// Reads what the editor shows: a stored proposal, a copy of one, or an issued policy.
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTmainagri } from '@/model/workbench/policyTasks/proposal/prp_tmainagri';
import type { Reading, Unread } from '@/services/api/report_failure';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { UnderwritingManagementService } from '@/services/workbench/policyTasks/underwriting_management_service';
import { assign } from '@/utils/assign';
import { personsOf } from './proposal_persons';

export interface OpenedProposal {
  proposal: ProposalSaveReq;
  households: CustomerListRespDto[];
}

/** What the screens that open the editor tell it. */
export interface ProposalAddress {
  proposalno?: string;
  /** An issued policy, which can only be looked at. */
  policyno?: string;
  canEdit?: boolean;
  /** Whether to make a new proposal of the stored one. */
  copy?: boolean;
}

/** Null, after a message, unless everything could be had: a part that is missing must not be saved. */
export async function loadProposal(
  address: ProposalAddress,
  unread?: Unread,
): Promise<OpenedProposal | null> {
  const number = address.proposalno || address.policyno;
  if (!number) return null;
  const [proposal, households, selfPaid] = await Promise.all([
    address.policyno ? loadPolicy(address.policyno) : loadStored(number, address),
    loadHouseholds(number, { unread: address.canEdit === false ? undefined : unread }),
    UnderwritingManagementService.queryUnderwriterPeriumInfo(number),
  ]);
  if (!proposal.tmainQueryDetailRespDto || !households) return null;

  const { spcflag, reason } = selfPaid.spcflag ? selfPaid : proposal;
  assign(proposal, { spcflag, reason, spcflagname: paymentWayOf(spcflag) });
  if (address.canEdit !== undefined) await rateRisks(proposal);
  if (address.copy && !(await makeCopy(proposal, households))) return null;
  return { proposal, households };
}

/** Whom a proposal or a policy insures; null, after a message, without an answer. */
export async function loadHouseholds(
  number: string,
  reading?: Reading,
): Promise<CustomerListRespDto[] | null> {
  const rows = await ProposalQueries.queryAppHouseHoldList(number, reading);
  return (
    rows?.map((row) => {
      const household = CustomerListRespDto.fromJsonWithPC(row.toJson());
      household.exportCustomerType();
      return household;
    }) ?? null
  );
}

const paymentWays: Record<string, string> = { '1': '正常缴费', '2': '自缴保费代收、统收' };

export const paymentWayOf = (spcflag: string | null) => paymentWays[spcflag ?? ''] ?? '';

async function loadStored(proposalno: string, { canEdit = true }: ProposalAddress) {
  const proposal = await ProposalQueries.queryProposalQueryDetailReq(proposalno);
  return assign(proposal, {
    canEdit: canEdit && proposal.appModifyFlag !== '0',
    doType: '2',
    premiumCalculated: true,
    maxStep: 5,
  });
}

async function loadPolicy(policyno: string) {
  const policy = await ProposalQueries.queryPolicyInfoByPolicyNo(policyno);
  policy.initProposal();
  policy.tmainagriDto ??= new PrpTmainagri();
  return assign(policy, { canEdit: false, doType: '2', maxStep: 5 });
}

/** Tells whether the copy has all that its original insures. */
async function makeCopy(
  proposal: ProposalSaveReq,
  households: CustomerListRespDto[],
): Promise<boolean> {
  // The gateway knows the targets under the old number only.
  if (!(await ProposalQueries.loadTargets(proposal, households))) return false;
  assign(proposal.tmainQueryDetailRespDto!, {
    proposalno: '',
    edittype: '2',
    edittypename: '复制投保单',
  });
  assign(proposal, { doType: '1', householdChanged: true });
  return true;
}

/** Takes over how risky the insurer finds the applicant and the insured. */
export const rateRisks = (proposal: ProposalSaveReq) =>
  Promise.all(
    personsOf(proposal)
      .filter(({ insuredcode }) => insuredcode)
      .map(PersonService.rateRisk),
  );
