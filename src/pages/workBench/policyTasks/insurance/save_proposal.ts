import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { PrpTactualcontroller } from '@/model/workbench/policyTasks/proposal/unit_people';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { Alert } from '@/utils/alert';
import type { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import type { OpenedProposal } from './load_proposal';
import { applicantOf, insuredOf } from './proposal_persons';
import type { ProposalEditor } from './steps/proposal_editor';

/** Tells whether the proposal was saved, which has its number then; the user has been told otherwise. */
export async function saveProposal(
  editor: ProposalEditor,
  entries: UnsavedEntries,
  isDraft: boolean,
): Promise<boolean> {
  const { proposal, households } = editor;
  const main = proposal.tmainQueryDetailRespDto!;
  const problem = await problemOf(editor, isDraft);
  if (problem) Alert(problem);
  if (problem) return false;

  const { householdChanged } = proposal;
  if (householdChanged && !(await ProposalService.saveHousehold(proposal, households))) {
    return false;
  }
  proposal.modifyHouseholdFlag = householdChanged ? '1' : null;
  proposal.tactualcontrollerDtos = [
    controllerOf(applicantOf(proposal), '2'),
    controllerOf(insuredOf(proposal), '1'),
  ];
  // A number that was only reserved, for plots and photos, makes no stored proposal.
  const isStored = proposal.doType === '2' || main.proposalno?.startsWith('T');
  if (isStored) proposal.doType = '2';
  else proposal.doType = isDraft && !main.proposalno ? '0' : '1';

  const number = await PhotoUpload.renumber(main.proposalno, async () => {
    const reply = await entries.save(
      () => ProposalService.saveProposal(proposal),
      (reply) => reply && reply.rtnCode === '0000',
    );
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

async function problemOf(
  { proposal, households }: OpenedProposal,
  isDraft: boolean,
): Promise<string | null> {
  if (households.length === 0) return '请先选择分户';
  if (!proposal.premiumCalculated) return '请先点击计算总保额及总保费';
  // Their step makes the persons, and can be passed over after a change of households.
  if (!isDraft && !applicantOf(proposal)?.insuredname) return '请填写投保人名称';
  const { repolicyflag, repolicyno, riskcode } = proposal.tmainQueryDetailRespDto!;
  if (repolicyflag !== '1') return null;
  const renewed = await ProposalQueries.checkPolicyNo(repolicyno ?? '');
  if (!renewed) return '基础信息里的续保投保单/保单号无效！';
  return renewed === riskcode ? null : '基础信息里的续保投保单/保单号和承保险种不一致！';
}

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
