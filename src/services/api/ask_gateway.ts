import type { HttpResponse, Json } from '@/platform/http';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { netUtils } from './net_utils';
import { reportFailure } from './report_failure';

interface Options {
  /** Whether the loading overlay covers the screen meanwhile. */
  showLoading?: boolean;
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
    send = () => netUtils.post(url, request, { showLoading }),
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
  return data;
}
