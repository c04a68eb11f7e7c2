import { underOverlay } from '@/controller/event/loading_event';
import { AppQueryByRegistnoReq } from '@/model/workbench/claimTasks/app_query_req';
import { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import { RegistDetailInfoReq } from '@/model/workbench/claimTasks/claim_query';
import { ClaimSwflogReqDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { QueryTheLatestPolicyInfoReqDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_req_dto';
import { QueryTheLatestCmainDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_res_dto';
import type { QuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import { PrplregistDto } from '@/model/workbench/claimTasks/regist_detail_info_resp';
import type { Unread } from '@/services/api/report_failure';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { QueryClaimListService } from '@/services/workbench/claimTasks/query_claim_list_service';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { SurveyAssisService } from '@/services/workbench/claimTasks/survey_assis_service';
import type { QuickClaimEditor } from './steps/quick_claim_editor';
import { startSurvey } from './steps/start_survey';

/** The status of claims that can be edited, and of the others. */
const open = ['1', '2'];
const closed = ['3', '4'];

/** Whether a claim can be edited: others may have submitted it, or given it up. Null when nobody knows. */
export async function isToBeDone({ registno }: QuickClaimQueryRespDto): Promise<boolean | null> {
  const isAmong = async (nodestatus: string) => {
    const query = { businessno: registno, insuredname: '', pageNum: 1, nodestatus };
    // The user hasn't asked for these lists, and needn't hear that one is refused.
    const unread: Unread = new Set();
    const page = await QuickClaimService.queryQuickClaimList(
      ClaimSwflogReqDto.with(query).toQuickJson(),
      { unread },
    );
    if (unread.size > 0) return null;
    return (page?.content ?? []).some((claim) => claim.registno === registno);
  };
  const isOpen = await Promise.all(open.map(isAmong));
  if (isOpen.includes(true)) return true;
  if (!isOpen.includes(null)) return false;
  // A refusal may mean that there is none. Only where it is found is it for sure.
  const isClosed = await Promise.all(closed.map(isAmong));
  return isClosed.includes(true) ? false : null;
}

/**
 * Reads what is known of a claim. What the gateway refuses is empty; null without an answer about what was
 * saved. Fails when any other answer doesn't come.
 */
export const loadQuickClaim = (
  task: QuickClaimQueryRespDto,
  canEdit: boolean,
  unread?: Unread,
): Promise<QuickClaimEditor | null> =>
  underOverlay(async () => {
    const { policyno } = task;
    const registno = task.registno ?? '';
    const [policy, quickClaim, report, survey] = await Promise.all([
      FilingCaseService.queryTheLatestPolicyInfo(QueryTheLatestPolicyInfoReqDto.with({ policyno })),
      QuickClaimService.queryQuickClaim(registno, { unread: canEdit ? unread : undefined }),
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
