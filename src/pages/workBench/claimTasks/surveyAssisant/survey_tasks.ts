import { AuthService } from '@/controller/session/auth_service';
import {
  ClaimListQueryReq,
  type ClaimListQueryResp,
  type ClaimQueryListContent,
} from '@/model/workbench/claimTasks/claim_list_query';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { QueryClaimListService } from '@/services/workbench/claimTasks/query_claim_list_service';
import { taskNow } from '../widgets/task_now';

/** The status of the tasks under each tab. */
export const tabs = {
  待处理: TaskStatus.untouched,
  处理中: TaskStatus.underWay,
  已处理: TaskStatus.done,
};

/**
 * The surveys of an institution, the user's own unless the search names one. An assistant has those that
 * were given to them, whatever the institution, and each by their own status. Null, after a message,
 * when they can't be had.
 */
export async function querySurveys(
  nodestatus: string,
  pageNum: number,
  search: ClaimListQueryReq,
  isDispensable = false,
): Promise<ClaimListQueryResp | null> {
  const { comCode, usercode, isAgent } = await AuthService.getUserInfo();
  const reply = await QueryClaimListService.queryClaimListInfo(
    ClaimListQueryReq.pickFrom({
      ...search,
      comcode: search.comcode || comCode,
      nodestatus,
      pageNum,
      coinsurerflag: isAgent ? '1' : '0',
      coinsurercode: isAgent ? usercode : null,
      completionstatus: isAgent ? nodestatus : null,
    }),
    isDispensable,
  );
  if (!reply) return null;
  for (const row of reply.appClaimShowBaseDtoPageInfo?.content ?? []) row.nodestatus = nodestatus;
  return reply;
}

export const surveyNow = (
  task: ClaimQueryListContent,
  isDispensable = false,
): Promise<ClaimQueryListContent | null> =>
  taskNow(task, Object.values(tabs), async (status) => {
    // The list may have been that of another institution than the user's.
    const { registno: participation, comcode } = task;
    const search = ClaimListQueryReq.with({ participation, comcode });
    const reply = await querySurveys(status, 0, search, isDispensable);
    return reply && (reply.appClaimShowBaseDtoPageInfo?.content ?? []);
  });
