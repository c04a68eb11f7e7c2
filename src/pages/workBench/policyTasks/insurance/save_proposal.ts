import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { isDraft, PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import {
  PrpTactualcontroller,
  PrpTbeneficialowner,
} from '@/model/workbench/policyTasks/proposal/unit_people';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { isAsProposed } from '@/utils/filled_in';
import type { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import type { OpenedProposal } from './load_proposal';
import { applicantOf, insuredOf } from './proposal_persons';
import { problemOf } from './proposal_problems';
import { updateQuantities } from './steps/household_quantities';
import type { ProposalEditor } from './steps/proposal_editor';
import { updatePersons } from './steps/update_persons';

/** Tells whether the proposal was saved, which has its number then; the user has been told otherwise. */
export async function saveProposal(
  editor: ProposalEditor,
  entries: UnsavedEntries,
  isForGood: boolean,
): Promise<boolean> {
  const { proposal, households } = editor;
  const main = proposal.tmainQueryDetailRespDto!;
  if (!(await updateQuantities(editor)) || !(await updatePersons(editor))) return false;
  const problem = (await draftProblemOf(editor)) || (isForGood && (await problemOf(proposal)));
  if (problem) Alert(problem);
  if (problem) return false;
  // The step of the payment can be passed over.
  if (isForGood) proposal.spcflag ||= '1';

  const { householdChanged } = proposal;
  if (householdChanged && !(await ProposalService.saveHousehold(proposal, households))) {
    return false;
  }
  // A number that was only reserved, for plots and photos, makes no stored proposal.
  const isStored = proposal.doType === '2' || isDraft(main.proposalno);
  const request = assign(shownOf(proposal), {
    modifyHouseholdFlag: householdChanged ? '1' : null,
    doType: isStored ? '2' : isForGood || main.proposalno ? '1' : '0',
  });

  const number = await PhotoUpload.renumber(main.proposalno, async () => {
    const reply = await entries.save(() => ProposalService.saveProposal(request));
    if (reply?.rtnCode === '0000') return reply.proposalno ?? '';
    if (reply) Alert(reply.rtnMsg || '保存失败');
    return null;
  });
  if (number === null) return false;
  main.proposalno = number;
  proposal.doType = '2';
  editor.isStored = true;
  return true;
}

async function draftProblemOf({ proposal, households }: OpenedProposal): Promise<string> {
  if (households.length === 0) return '请先选择分户';
  if (!proposal.premiumCalculated) return '请先点击计算总保额及总保费';
  const { isRenewal, repolicyno, riskcode } = proposal.tmainQueryDetailRespDto!;
  if (!isRenewal) return '';
  const renewed = await ProposalQueries.checkPolicyNo(repolicyno ?? '');
  if (!renewed) return '基础信息里的续保投保单/保单号无效！';
  return renewed === riskcode ? '' : '基础信息里的续保投保单/保单号和承保险种不一致！';
}

/** How the premium is paid. That it is collected counts only where the insured pay any. */
export const paymentOf = ({ isCollected, spcflag, reason }: ProposalSaveReq) =>
  isCollected ? { spcflag, reason } : { spcflag: spcflag && '1', reason: '' };

/** A copy without what the form hides since the user has chosen otherwise. */
function shownOf(proposal: ProposalSaveReq): ProposalSaveReq {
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
