import { isDraft, type PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { areSimilar } from '@/utils/merge_changes';
import type { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import { renewHouseholds } from '../customer/corrected_household';
import { numbersOf } from './arrived_proposal';
import type { OpenedProposal } from './load_proposal';
import { problemOf } from './proposal_problems';
import { shownOf } from './shown_proposal';
import { updateQuantities } from './steps/household_quantities';
import type { ProposalEditor, ProposalEntries } from './steps/proposal_editor';
import { updatePersons } from './steps/update_persons';

/** Tells whether the proposal was saved, which has its number then; the user has been told otherwise. */
export async function saveProposal(
  editor: ProposalEditor,
  entries: UnsavedEntries<ProposalEntries>,
  isForGood: boolean,
): Promise<boolean> {
  const { proposal, households } = editor;
  const main = proposal.tmainQueryDetailRespDto!;
  const refuse = (problem: string) => {
    Alert(problem);
    return false;
  };
  // Nobody has to wait for the farmer register to learn what is missing.
  const lack =
    lackOf(editor) || (isForGood && (await updatePersons(editor)) && (await problemOf(proposal)));
  if (lack) return refuse(lack);
  // A colleague may have corrected a farmer since they were chosen, or deleted them.
  if (!(await renewHouseholds(households))) return false;
  if (!(await updateQuantities(editor)) || !(await updatePersons(editor))) return false;
  const problem =
    (!proposal.premiumCalculated && '承保数量已随分户标的更新，请核对后重新计算保费') ||
    (await renewalProblemOf(main)) ||
    (isForGood && (await problemOf(proposal)));
  if (problem) return refuse(problem);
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
    const reply = await entries.save(async () => {
      const before = numbersOf(entries.stored.households ?? []);
      if (householdChanged || areSimilar(before, numbersOf(households))) {
        return ProposalService.saveProposal(request);
      }
      // The gateway would keep a colleague's households under these figures.
      const rtnMsg = '分户已有更新，无法覆盖。请返回后重新打开，选择“放弃”再录入';
      return { rtnCode: null, rtnMsg, proposalno: null };
    });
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

function lackOf({ proposal, households }: OpenedProposal): string {
  if (households.length === 0) return '请先选择分户';
  return proposal.premiumCalculated ? '' : '请先点击计算总保额及总保费';
}

async function renewalProblemOf({ isRenewal, repolicyno, riskcode }: PrpTmain): Promise<string> {
  if (!isRenewal) return '';
  const renewed = await ProposalQueries.checkPolicyNo(repolicyno ?? '');
  if (!renewed) return '基础信息里的续保投保单/保单号无效！';
  return renewed === riskcode ? '' : '基础信息里的续保投保单/保单号和承保险种不一致！';
}
