// Surveys that were opened lately, as the gateway had them. A browser in the background may be ended, and
// in the fields there may be no signal to ask for them again.
import { CacheManager } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import { ClaimQueryListContent } from '@/model/workbench/claimTasks/claim_list_query';
import { dayMs } from '@/services/common/stored_answer';

interface OpenedSurvey {
  task: ClaimQueryListContent;
  check: CheckResp;
}

/** Another user never sees them. */
async function prefix(): Promise<string> {
  const { usercode } = await AuthService.getUserInfo();
  return `OPENED_SURVEY_${usercode}_`;
}

export async function keepOpened(survey: OpenedSurvey): Promise<void> {
  // The form changes them from now on.
  const copy = structuredClone({ task: { ...survey.task }, check: { ...survey.check } });
  await CacheManager.openCache().saveWithTime((await prefix()) + survey.task.businessno, copy);
}

export async function forgetOpened({ businessno }: ClaimQueryListContent): Promise<void> {
  await CacheManager.openCache().delete((await prefix()) + businessno);
}

/** Those that were opened within the last day, with a signal or without. */
export async function openedSurveys(): Promise<OpenedSurvey[]> {
  const cache = CacheManager.openCache();
  const keys = await cache.keys(await prefix());
  const copies = await Promise.all(keys.map((key) => cache.getWithTime<OpenedSurvey>(key, dayMs)));
  return copies
    .filter((copy) => copy !== null)
    .map((copy) => structuredClone(copy))
    .map(({ task, check }) => ({
      task: ClaimQueryListContent.revive(task),
      check: CheckResp.revive(check),
    }));
}
