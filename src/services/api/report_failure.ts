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
