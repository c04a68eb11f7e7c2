// A proposal as its form shows it, which is what the gateway gets.
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import {
  PrpTactualcontroller,
  PrpTbeneficialowner,
} from '@/model/workbench/policyTasks/proposal/unit_people';
import { isAsProposed } from '@/utils/filled_in';
import { applicantOf, insuredOf } from './proposal_persons';

/** How the premium is paid. That it is collected counts only where the insured pay any. */
export const paymentOf = ({ isCollected, spcflag, reason }: ProposalSaveReq) =>
  isCollected ? { spcflag, reason } : { spcflag: spcflag && '1', reason: '' };

/** A copy without what the form hides since the user has chosen otherwise. */
export function shownOf(proposal: ProposalSaveReq): ProposalSaveReq {
  const main = proposal.tmainQueryDetailRespDto!;
  const hasRenewed = main.isRenewal || isAsProposed(main, 'repolicyflag');
  const hasBoard = main.isArbitrated || isAsProposed(main, 'arguesolution');
  const copy = ProposalSaveReq.with({
    ...proposal,
    ...paymentOf(proposal),
    tmainQueryDetailRespDto: PrpTmain.with({
      ...main,
      repolicyno: hasRenewed ? main.repolicyno : '',
      arbitboardname: hasBoard ? main.arbitboardname : '',
    }),
    tappliQueryDetailjRespDtos: proposal.tappliQueryDetailjRespDtos?.map(shownPerson) ?? null,
    tinsuredQueryDetailjRespDtos: proposal.tinsuredQueryDetailjRespDtos?.map(shownPerson) ?? null,
  });
  const [applicant, insured] = [applicantOf(copy), insuredOf(copy)];
  if (applicant?.isNoUnitNow) copy.tbeneficialownerDtos = [new PrpTbeneficialowner()];
  copy.tactualcontrollerDtos = [controllerOf(applicant, '2'), controllerOf(insured, '1')];
  return copy;
}

/** Whoever has become a person is the only one to be asked. */
const shownPerson = (person: PrpTinsured): PrpTinsured =>
  PrpTinsured.with({
    ...person,
    ...person.unitPart,
    linkermobile: person.isNoUnitNow ? person.mobile : person.linkermobile,
  });

/** Who controls a person of the proposal, as a row of its own. */
const controllerOf = (person = new PrpTinsured(), befinsuredflag: string) =>
  PrpTactualcontroller.with({
    befinsuredflag,
    name: person.otherpersonname,
    identitytype: person.otherpersonidentifytype,
    identitynumber: person.otherpersonidentifyno,
    identifyvalidperiod: person.otherpersonidentifyval,
    otherpersontype: person.otherpersontype,
    otherpersontypename: person.otherpersontypename,
  });
