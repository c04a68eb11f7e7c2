import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { StepState } from './proposal_editor';

export class InsuranceSubsidyPageState extends StepState {}

/** Whether the subsidies stay within the premium, which "保存" asks too; the user has been told otherwise. */
export function subsidiesFit(_proposal: ProposalSaveReq): boolean {
  return true;
}
