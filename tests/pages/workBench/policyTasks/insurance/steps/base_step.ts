import { loadProposal } from '@/pages/workBench/policyTasks/insurance/load_proposal';
import { HouseholdListState } from '@/pages/workBench/policyTasks/insurance/steps/household_list_state';
import { InsuranceBaseInfoPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_base_info_page_state';
import { ProposalEditor } from '@/pages/workBench/policyTasks/insurance/steps/proposal_editor';
import { newRoute, startState } from '../../../../../support/screens';

/** Proposals of the sample gateway. */
export const samples = {
  /** Rice of 周德贵 and 徐兰英. */
  rice: 'T3208322026000118',
  /** One herd of 王宝林's two. */
  herd: 'T3208322026000119',
  /** Rice of six households, of which 何桂香 has a doubtful certificate. */
  sixHouseholds: '1313208322026000121',
  /** Greenhouses of 刘长富. */
  greenhouses: '1313208322026000122',
};

export async function openBaseStep(proposalno: string) {
  const { proposal, households } = (await loadProposal({ proposalno }))!;
  const editor = new ProposalEditor(proposal, households);
  return { proposal, households, ...showBaseStep(editor) };
}

/** As when the user comes back from another step. */
export function showBaseStep(editor: ProposalEditor) {
  const step = startState(new InsuranceBaseInfoPageState(newRoute(), editor));
  const list = startState(new HouseholdListState(newRoute(), step));
  return { editor, step, list, main: step.main };
}
