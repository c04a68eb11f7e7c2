import { underOverlay } from '@/controller/event/loading_event';
import { AppQueryByRegistnoReq } from '@/model/workbench/claimTasks/app_query_req';
import { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import { RegistDetailInfoReq } from '@/model/workbench/claimTasks/claim_query';
import { ClaimSwflogReqDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { QueryTheLatestPolicyInfoReqDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_req_dto';
import { QueryTheLatestCmainDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_res_dto';
import type { QuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import { PrplregistDto } from '@/model/workbench/claimTasks/regist_detail_info_resp';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { QueryClaimListService } from '@/services/workbench/claimTasks/query_claim_list_service';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { SurveyAssisService } from '@/services/workbench/claimTasks/survey_assis_service';
import type { QuickClaimEditor } from './steps/quick_claim_editor';
import { startSurvey } from './steps/start_survey';

const waiting = '1';
const returned = '2';

/** Whether a claim can be edited: others may have submitted it, or given it up. Null when nobody knows. */
export async function isToBeDone({ registno }: QuickClaimQueryRespDto): Promise<boolean | null> {
  const query = { businessno: registno, insuredname: '', pageNum: 1 };
  const pages = await Promise.all(
    [waiting, returned].map((nodestatus) =>
      QuickClaimService.queryQuickClaimList(
        ClaimSwflogReqDto.with({ ...query, nodestatus }).toQuickJson(),
      ),
    ),
  );
  if (pages.includes(null)) return null;
  return pages.some((page) => page!.content!.some((claim) => claim.registno === registno));
}

/**
 * Reads what is known of a claim. What the gateway refuses is empty; null when what was saved can't be
 * had, which the next save would overwrite. Fails when any answer doesn't come.
 */
export const loadQuickClaim = (
  task: QuickClaimQueryRespDto,
  canEdit: boolean,
): Promise<QuickClaimEditor | null> =>
  underOverlay(async () => {
    const { policyno } = task;
    const registno = task.registno ?? '';
    const [policy, quickClaim, report, survey] = await Promise.all([
      FilingCaseService.queryTheLatestPolicyInfo(QueryTheLatestPolicyInfoReqDto.with({ policyno })),
      QuickClaimService.queryQuickClaim(registno, { mustBeSaid: task.status === returned }),
      QueryClaimListService.queryRegistDetailInfo(RegistDetailInfoReq.with({ registno })),
      SurveyAssisService.queryDetialInfo(AppQueryByRegistnoReq.with({ registNo: registno })),
    ]);
    if (!quickClaim) return null;
    const editor: QuickClaimEditor = {
      canEdit,
      task,
      quickClaim,
      policy: policy.queryTheLatestCmainDto ?? new QueryTheLatestCmainDto(),
      report: report?.prplregistDto ?? new PrplregistDto(),
      survey: survey ?? new CheckResp(),
      persons: null,
      step: null,
    };
    await startSurvey(editor);
    return editor;
  });
