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

const box = CacheManager.openOffline();
/** Where earlier releases kept them. */
const formerBox = CacheManager.openCache();
const anyUser = 'OPENED_SURVEY_';

/** Another user never sees them. */
async function prefix(): Promise<string> {
  const { usercode } = await AuthService.getUserInfo();
  return `${anyUser}${usercode}_`;
}

export async function keepOpened(survey: OpenedSurvey): Promise<void> {
  // The form changes them from now on.
  const copy = structuredClone({ task: { ...survey.task }, check: { ...survey.check } });
  const key = (await prefix()) + survey.task.businessno;
  // Nobody else clears them away.
  for (const other of await box.keys(anyUser)) {
    if (!(await box.getWithTime(other, dayMs))) await box.delete(other);
  }
  await box.saveWithTime(key, copy);
  await formerBox.delete(key);
}

export async function forgetOpened({ businessno }: ClaimQueryListContent): Promise<void> {
  await box.delete((await prefix()) + businessno);
}

/** Those that were opened within the last day, with a signal or without. */
export async function openedSurveys(): Promise<OpenedSurvey[]> {
  const start = await prefix();
  const copies: (OpenedSurvey | null)[] = [];
  for (const place of [box, formerBox]) {
    for (const key of await place.keys(start)) copies.push(await place.getWithTime(key, dayMs));
  }
  return copies
    .filter((copy) => copy !== null)
    .map((copy) => structuredClone(copy))
    .map(({ task, check }) => ({
      task: ClaimQueryListContent.revive(task),
      check: CheckResp.revive(check),
    }));
}
