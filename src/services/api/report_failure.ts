import type { Json } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';

/** Tells the user that the gateway answered without doing what was asked, in its own words if it has any. */
export function reportFailure(url: string, message?: string | null): void {
  Alert(message || '服务异常!');
  LogUtil.get().info(`请求URL:${url}`);
}

/** Whether the gateway did what was asked; the user is told when it didn't. */
export function succeeded(url: string, reply: Json, otherwise?: string): boolean {
  if (reply?.rtnCode === '0000') return true;
  reportFailure(url, reply?.rtnMsg || otherwise);
  return false;
}

/** How the gateway says that it has found nothing, where it refuses instead of sending an empty list. */
const nothingFound =
  /(未|没有?)(查询|查|找)到|暂无|(无|没有)(相关|对应)?(数据|记录|信息)|(数据|记录|信息|报告)(不存在|为空)/;

export interface Reading {
  /**
   * Whether only the gateway's own word counts for there being nothing, because the next save writes over
   * it, or somebody concludes from it that something is gone.
   */
  mustBeSaid?: boolean;
  /** Whether the user needn't hear that there is nothing, which is how every case begins. */
  isUsual?: boolean;
}

/**
 * Whether one can go on with the reply to a question about what there may be none of. Only a missing
 * answer holds the user up: a refusal is told, and counts as an empty answer, since many queries refuse
 * where there is nothing.
 */
export function isAnswer(
  url: string,
  reply: Json,
  { mustBeSaid = false, isUsual = false }: Reading = {},
): boolean {
  if (reply?.rtnCode === '0000') return true;
  const isSaid = nothingFound.test(reply?.rtnMsg);
  if (!isSaid || !isUsual) reportFailure(url, reply?.rtnMsg);
  return isSaid || (Boolean(reply) && !mustBeSaid);
}

/** The same for a page of a list: rows count whatever the code, and none only if the gateway says so. */
export const isPage = (url: string, reply: Json, rows: unknown[] | null | undefined): boolean =>
  Boolean(rows?.length) || isAnswer(url, reply, { mustBeSaid: true });

/** Whether a reply without entries is a refusal, of which the user is told, and not an empty offer. */
export function isRefusal(url: string, reply: Json): boolean {
  if (!reply?.rtnCode || reply.rtnCode === '0000') return false;
  reportFailure(url, reply.rtnMsg);
  return true;
}

/** Tells the user of a refusal whose reply is shown all the same. */
export function reportRefusal(reply: Json): void {
  if (reply?.rtnCode && reply.rtnCode !== '0000') Alert(reply.rtnMsg);
}

/**
 * What `read` makes of a reply; null, after a message, when the reply has values of other types than
 * its record takes.
 */
export function readReply<T>(url: string, read: () => T): T | null {
  try {
    return read();
  } catch (error) {
    if (!(error instanceof TypeError)) throw error;
    reportFailure(url);
    LogUtil.get().info(`返回信息格式错误：${error.message}`);
    return null;
  }
}
