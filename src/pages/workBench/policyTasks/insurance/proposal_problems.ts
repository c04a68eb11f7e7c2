// What keeps a proposal from being saved for good, and a draft from the underwriters. The steps say the same when
// the user goes on.
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import type { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { subsidyProblem } from '@/services/workbench/policyTasks/insurance_service';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { lookUp } from '@/utils/filled_in';
import { NumUtil } from '@/utils/num_util';
import { applicantOf } from './proposal_persons';
import { subsidies } from './steps/looked_up';

/** Up to this much a unit may pay without telling who controls it. */
const anonymousPremium = 200_000;

const neededOfController = [
  ['otherpersontype', '客户类型'],
  ['otherpersonname', '客户名称'],
  ['otherpersonidentifytype', '证件类型'],
  ['otherpersonidentifyno', '证件号'],
  ['otherpersonidentifyval', '证件有效止期'],
] as const;

/** How to reach somebody, and where claims are paid to. */
const neededOf = ({ isUnit }: PrpTinsured): [field: keyof PrpTinsured, title: string][] => [
  ['identifynumber', '证件号'],
  isUnit ? ['linkermobile', '联系人手机号'] : ['mobile', '手机号'],
  ['bank', '开户银行'],
  ['account', '账户'],
];

const rolesIn = (proposal: ProposalSaveReq) => ({
  投保人: applicantOf(proposal),
  被保人: proposal.tinsuredQueryDetailjRespDtos?.[0],
});

/** The step of the persons asks for more, but can be passed over. */
function personProblem(proposal: ProposalSaveReq): string {
  for (const [role, person] of Object.entries(rolesIn(proposal))) {
    const missing = person && neededOf(person).find(([key]) => !person[key]);
    if (missing) return `请填写${role}${missing[1]}`;
  }
  return '';
}

/** Who controls a unit must be known when it pays much, with all that it has paid so far. */
export async function controllerProblem(proposal: ProposalSaveReq): Promise<string> {
  const { sumpremium, startdate } = proposal.tmainQueryDetailRespDto!;
  for (const [role, person] of Object.entries(rolesIn(proposal))) {
    if (!person?.isUnit) continue;
    await PersonService.recognise(person, startdate);
    const premiums = [sumpremium ?? 0, person.totalPremium ?? 0];
    const missing = neededOfController.find(([key]) => !person[key]);
    if (missing && NumUtil.sumDec(premiums).gt(anonymousPremium)) {
      return `请填写${role}${missing[1]}`;
    }
  }
  return '';
}

export const reasonProblem = ({ isCollected, reason }: ProposalSaveReq): string =>
  isCollected && !reason?.trim() ? '请输入申请理由' : '';

/**
 * Whether a draft was saved before its subsidies were known, so that the whole premium is left to the farmers;
 * also where that can't be told.
 */
export async function lacksSubsidies(proposal: ProposalSaveReq): Promise<boolean> {
  const hasSome = () => Boolean(proposal.tsubsidyQueryDetailRespDtos?.length);
  return !hasSome() && (!(await lookUp([proposal], subsidies)) || hasSome());
}

async function unknownSubsidies(proposal: ProposalSaveReq): Promise<string> {
  if (!(await lacksSubsidies(proposal))) return '';
  proposal.premiumCalculated = false;
  return '请重新计算保费，并核对补贴信息';
}

/** What is still unknown of the applicant and the insured: a draft may lack it. */
export async function personsProblem(proposal: ProposalSaveReq): Promise<string> {
  // The step of the persons makes them, and can be passed over.
  if (!applicantOf(proposal)?.insuredname) return '请填写投保人名称';
  if (proposal.hasNewPersons) return '投保人或被保人已随分户更改，请核对人员信息';
  return personProblem(proposal) || controllerProblem(proposal);
}

/** The first of them, in the order of the steps. */
export async function problemOf(proposal: ProposalSaveReq): Promise<string> {
  return (
    (await personsProblem(proposal)) ||
    (await unknownSubsidies(proposal)) ||
    subsidyProblem(proposal) ||
    reasonProblem(proposal)
  );
}
