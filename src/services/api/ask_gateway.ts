import type { HttpResponse, Json } from '@/platform/http';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { netUtils } from './net_utils';
import { reportFailure } from './report_failure';

interface Options {
  /** How the request is sent: as the body of a POST, unless said otherwise. */
  send?: () => Promise<HttpResponse>;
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
    send = () => netUtils.post(url, request),
    answered = `${title}返回信息：`,
    failure,
  }: Options = {},
): Promise<Json> {
  LogUtil.get().info(`${title}请求信息：${printable(request)}`);
  const { data } = await send();
  if (!data) {
    reportFailure(url, failure);
    return null;
  }
  LogUtil.get().info(answered + printable(data));
  return data;
}
