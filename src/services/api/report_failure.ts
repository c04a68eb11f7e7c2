// How the gateway's refusals are read. An `rtnCode` other than "0000" refuses, whatever its words. A change needs that
// "0000", but the answer to a question may have no code at all: `withCode`.
//
// - Where something had to be done or found, that is the end: `succeeded`.
// - Where there may be nothing, it counts as an empty answer: `noteRefusal`. The user is told, or asked if the
//   next save would write over what wasn't shown.
//
// `ask_gateway.ts` asks and reads at once.
import { HttpError, type Json } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { isChange } from './api';

/** For a gateway that doesn't say why. */
const noWords = '服务异常!';

/** For a change that may have been made, though the gateway didn't say so, or not to what. */
export const noResult = '未收到结果，请先核对列表';

/** Tells the user that the gateway answered without doing what was asked, in its own words if it has any. */
export function reportFailure(url: string, message?: string | null): void {
  Alert(message || noWords);
  LogUtil.get().info(`请求URL:${url}`);
}

/**
 * Gives the answer to a question the `rtnCode` that everybody looks at. Some have none, or call it `code`. An error
 * that comes in place of an answer has none either, but a `message` or its name as `error`.
 */
export function withCode(url: string, reply: Json): Json {
  if (isChange(url) || typeof reply !== 'object' || Array.isArray(reply)) return reply;
  const otherwise = reply.message || reply.error ? '9999' : '0000';
  return { ...reply, rtnCode: reply.rtnCode || reply.code || otherwise };
}

/** Whether the gateway did what was asked; the user is told when it didn't. */
export function succeeded(url: string, reply: Json, otherwise?: string): boolean {
  if (reply?.rtnCode === '0000') return true;
  reportFailure(url, reply?.rtnMsg || otherwise);
  return false;
}

/** The words of refusals: there may be nothing, or it couldn't be read. */
export type Unread = Set<string>;

export interface Reading {
  /** What is asked for, in the user's words. */
  title?: string;
  /**
   * Takes the words of a refusal, in place of a message. Whoever saves over what was asked for, or makes
   * it anew, gives it and lets the user decide: `readStored` does both.
   */
  unread?: Unread;
}

/** Tells the user of a refusal, or notes it for a question. Gives whether the user decides what it means. */
export function noteRefusal(url: string, reply: Json, { title, unread }: Reading = {}): boolean {
  if (unread) unread.add(`${title?.replace('查询', '')}：${reply?.rtnMsg || noWords}`);
  else reportFailure(url, reply?.rtnMsg);
  return unread !== undefined;
}

/** For a question that has failed as on a lost connection, whatever has come in place of an answer. */
export const unanswered = (url: string, reason = 'The reply has no body') =>
  new HttpError('refused', reason, { url, method: 'POST', headers: new Headers() });

/**
 * Whether a page of a list has come. A list on the screen is empty after a refusal, but nobody else concludes that
 * there are no rows, unless `reading` lets the user decide. Without a reply the question has failed, as on a lost
 * connection.
 */
export function isPage(
  url: string,
  reply: Json,
  rows: unknown[] | null | undefined,
  reading?: Reading,
): boolean {
  if (!reply) throw unanswered(url);
  return Boolean(rows?.length) || reply.rtnCode === '0000' || noteRefusal(url, reply, reading);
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
