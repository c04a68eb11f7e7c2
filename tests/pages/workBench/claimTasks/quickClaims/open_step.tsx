// One step of a quick claim, as the wizard shows it.
import type { ComponentType } from 'react';
import { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import { QueryTheLatestCmainDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_res_dto';
import { QuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import {
  PrplQuickCheckDto,
  SaveQuickClaimReqDto,
} from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { PrplregistDto } from '@/model/workbench/claimTasks/regist_detail_info_resp';
import type {
  QuickClaimEditor,
  StepProps,
} from '@/pages/workBench/claimTasks/quickClaims/steps/quick_claim_editor';
import { StepEditor } from '@/widgets/controls/step_editor';
import { openScreen } from '../../../../support/screens';

/** Losses that were reported for policies of the sample gateway. */
export const samples = {
  rice: { registno: '43208322026000011', policyno: '23208322026000034', riskcode: '3101' },
  sow: { registno: '43208322026000013', policyno: '23208322026000033', riskcode: '3201' },
};

/** A claim whose survey has found this. */
export const claimOf = (
  task: Partial<QuickClaimQueryRespDto>,
  survey: Partial<PrplQuickCheckDto> | null,
  parts: Partial<SaveQuickClaimReqDto> = {},
): QuickClaimEditor => ({
  canEdit: true,
  task: QuickClaimQueryRespDto.with(task),
  quickClaim: SaveQuickClaimReqDto.with({
    prplQuickCheckDto: survey && PrplQuickCheckDto.with(survey),
    policyUnitName: '亩',
    ...parts,
  }),
  policy: new QueryTheLatestCmainDto(),
  report: new PrplregistDto(),
  survey: new CheckResp(),
  persons: null,
  step: null,
});

/** Shows the step anew, as coming back to it does. */
export async function showStep(Step: ComponentType<StepProps>, editor: QuickClaimEditor) {
  const view = () => (
    <main className="page">
      <StepEditor steps={[]} current={0} onStep={() => {}} actions={null}>
        <Step editor={editor} />
      </StepEditor>
    </main>
  );
  await openScreen(view);
}
