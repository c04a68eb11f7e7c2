import type { HttpResponse, Json } from '@/platform/http';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { type CallOptions, netUtils } from './net_utils';
import {
  isPage,
  noteRefusal,
  type Reading,
  readReply,
  reportFailure,
  succeeded,
  withCode,
} from './report_failure';

interface Options extends Pick<CallOptions, 'showLoading' | 'isDispensable'> {
  /** How the request is sent: as the body of a POST, unless said otherwise. */
  send?: () => Promise<HttpResponse>;
  /** The request in the log. */
  asked?: string;
  /** Stands before the reply in the log. */
  answered?: string;
  /** Told when there is no reply. */
  failure?: string;
}

/**
 * The gateway's reply, a refusal too; null, after a message, when there is none. Both ways are
 * logged under `title`.
 */
export async function askGateway(
  title: string,
  url: string,
  request: object,
  {
    showLoading = true,
    isDispensable,
    send = () => netUtils.post(url, request, { showLoading, isDispensable }),
    asked = `${title}请求信息：${printable(request)}`,
    answered = `${title}返回信息：`,
    failure,
  }: Options = {},
): Promise<Json> {
  LogUtil.get().info(asked);
  const { data } = await send();
  if (!data) {
    reportFailure(url, failure);
    return null;
  }
  LogUtil.get().info(answered + printable(data));
  return withCode(url, data);
}

/** The reply of a gateway that has done what it was asked; else null, after a message. */
export async function askSucceeding(
  title: string,
  url: string,
  request: object,
  options?: Options,
): Promise<Json> {
  const reply = await askGateway(title, url, request, options);
  return reply && succeeded(url, reply) ? reply : null;
}

export interface RecordType {
  new (): object;
  fromJson(json: unknown): object;
}

const recordOf = <T extends RecordType>(
  type: T,
  url: string,
  reply: Json,
): InstanceType<T> | null => reply && readReply(url, () => type.fromJson(reply) as InstanceType<T>);

/** The reply as a record, a refusal too; null, after a message, when there is none or it can't be read. */
export async function askRecord<T extends RecordType>(
  type: T,
  title: string,
  url: string,
  request: object,
  options?: Options,
): Promise<InstanceType<T> | null> {
  return recordOf(type, url, await askGateway(title, url, request, options));
}

/**
 * The same for what there may be none of, such as the parts of a case: a refusal counts as an empty record.
 * Null is what nobody may go on with.
 */
export async function askContents<T extends RecordType>(
  type: T,
  title: string,
  url: string,
  request: object,
  options: Options & Reading = {},
): Promise<InstanceType<T> | null> {
  const reply = await askGateway(title, url, request, options);
  if (reply && reply.rtnCode !== '0000') noteRefusal(url, reply, { title, ...options });
  return recordOf(type, url, reply);
}

/**
 * A page of a list; null, after a message, when it is refused. Without one the question fails, as on a lost
 * connection.
 */
export async function askPage<T extends RecordType>(
  type: T,
  title: string,
  url: string,
  request: object,
  rowsOf: (page: InstanceType<T>) => unknown[] | null | undefined,
  options: Options & Reading = {},
): Promise<InstanceType<T> | null> {
  const reply = await askGateway(title, url, request, { showLoading: false, ...options });
  const page = recordOf(type, url, reply);
  return isPage(url, page && reply, page && rowsOf(page), { title, ...options }) ? page : null;
}
