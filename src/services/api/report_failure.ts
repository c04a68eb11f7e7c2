// How the gateway's refusals are read. What another `rtnCode` than "0000" means depends on the question:
//
// - Where something had to be done or found, nothing but "0000" will do: `succeeded`.
// - What is offered to choose from may also come without a code: `refused`.
// - Where there may be nothing, many gateways refuse for that alone: `noteRefusal` takes it for an empty
//   answer, and `isPage` for a list that has no rows.
//
// All of them tell the user, unless a `Reading` says otherwise. `ask_gateway.ts` asks and reads at once.
import { HttpError, type Json } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { saysNothing } from '@/utils/nothing_found';

/** For a gateway that doesn't say why. */
const noWords = '服务异常!';

/** For a change that may have been made, though the gateway didn't say so, or not to what. */
export const noResult = '未收到结果，请先核对列表';

/** Tells the user that the gateway answered without doing what was asked, in its own words if it has any. */
export function reportFailure(url: string, message?: string | null): void {
  Alert(message || noWords);
  LogUtil.get().info(`请求URL:${url}`);
}

/** Whether the gateway did what was asked; the user is told when it didn't. */
export function succeeded(url: string, reply: Json, otherwise?: string): boolean {
  if (reply?.rtnCode === '0000') return true;
  reportFailure(url, reply?.rtnMsg || otherwise);
  return false;
}

/** The words of refusals that may mean that there is nothing, or that it couldn't be read. */
export type Unread = Set<string>;

export interface Reading {
  /**
   * Takes the words of a refusal, in place of a message. Whoever saves over what was asked for, or makes
   * it anew, gives it and lets the user decide: `readStored` does both.
   */
  unread?: Unread;
  /** Whether the user needn't hear that there is nothing, which is how every case begins. */
  isUsual?: boolean;
}

/**
 * Notes that a question about what there may be none of was refused, which counts as an empty answer:
 * many queries refuse where there is nothing. The user is told, or asked. Gives whether there is no doubt.
 */
export function noteRefusal(
  url: string,
  reply: Json,
  { unread, isUsual = false }: Reading = {},
): boolean {
  const isSure = saysNothing(reply.rtnMsg);
  if (unread && !isSure) unread.add(reply.rtnMsg || noWords);
  else if (!isUsual || !isSure) reportFailure(url, reply.rtnMsg);
  return isSure;
}

/** What came in place of a bare list: a refusal, or nothing, as some gateways send an empty one. */
export const noteMissingList = (url: string, reply: Json, reading?: Reading): boolean =>
  noteRefusal(url, reply || { rtnMsg: '无内容' }, reading);

/** Numbers, such as those of a page, tell nothing by themselves. */
const isBlank = (value: unknown): boolean =>
  typeof value === 'object' && value
    ? Object.values(value).every(isBlank)
    : typeof value !== 'string' || value === '';

/**
 * Whether a reply is a refusal and no more. What else it has counts without a code, and beside another than
 * "0000" if it is more than a text, which may be the number that was asked for.
 */
export function isBareRefusal({ rtnCode }: { rtnCode?: string | null }, record: object): boolean {
  const contents = Object.values({ ...record, rtnCode: null, rtnMsg: null });
  const isNothing = (value: unknown) => (rtnCode && typeof value === 'string') || isBlank(value);
  return rtnCode !== '0000' && contents.every(isNothing);
}

/** For a question that has failed as on a lost connection, whatever has come in place of an answer. */
export const unanswered = (url: string, reason = 'The reply has no body') =>
  new HttpError('refused', reason, { url, method: 'POST', headers: new Headers() });

/**
 * Whether a page of a list has come. A refusal may mean that there are no rows, but nobody concludes that
 * unless it is said or `reading` lets the user decide. Without a reply the question has failed, as on a
 * lost connection.
 */
export function isPage(
  url: string,
  reply: Json,
  rows: unknown[] | null | undefined,
  reading: Reading = {},
): boolean {
  if (!reply) throw unanswered(url);
  // Some pages come without a code.
  if (rows?.length || !reply.rtnCode || reply.rtnCode === '0000') return true;
  return noteRefusal(url, reply, reading) || reading.unread !== undefined;
}

/** Whether the gateway refused, of which the user is told. An answer may come without a code. */
export function refused(url: string, reply: Json): boolean {
  if (!reply?.rtnCode || reply.rtnCode === '0000') return false;
  reportFailure(url, reply.rtnMsg);
  return true;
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
