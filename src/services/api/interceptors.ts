// What happens around every call of the gateway, in the order of the classes here.
import { CommonTools } from '@/controller/event/common_tools';
import { eventBus, NetWorkErrorEvent } from '@/controller/event/event_declaration';
import { closeLoading } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import type { HttpError, HttpRequest, HttpResponse } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { CurlGenerator } from '@/utils/curl';
import { LogUtil } from '@/utils/log_util';
import { printable, printableAddress } from '@/utils/secrets';
import { Api, isChange, mustBeOnce } from './api';
import { noResult } from './report_failure';

export interface Interceptor {
  onRequest?(request: HttpRequest): void | Promise<void>;
  onResponse?(response: HttpResponse): void;
  /** Runs beside the caller, who gets the error at once. */
  onError?(error: HttpError): void | Promise<void>;
}

/** Whether an address belongs to the gateway, the only one who may see the sign-in token. */
function isGateway(url: string): boolean {
  const { href } = new URL(url, location.href);
  return ['/api/', '/temp/api/'].some((path) => href.startsWith(Api.TEST_OPEN_URL + path));
}

export class LoadingInterceptors implements Interceptor {
  onResponse() {
    closeLoading();
  }
  onError() {
    closeLoading();
  }
}

/** The requests of the signed-in user; the others carry a token of their caller's, or none. */
const signed = new WeakSet<HttpRequest>();

/** Whether the gateway no longer knows the user. */
const endsSession = ({ request, response }: HttpError) =>
  response?.status === 401 && signed.has(request);

/** Whether the gateway may have made a change, though it didn't say so. */
const isUnanswered = (error: HttpError) => error.isUnanswered && isChange(error.request.url);

export class ErrorInterceptors implements Interceptor {
  onError(error: HttpError) {
    eventBus.fire(new NetWorkErrorEvent());
    if (endsSession(error)) return;
    const message = this.message(error);
    if (message) Alert(message);
  }

  private message(error: HttpError): string | undefined {
    const { reason, message, response } = error;
    if (reason === 'cancelled' || message.includes('connection abort')) return undefined;
    if (isUnanswered(error)) return noResult;
    if (reason === 'timeout') return '网络超时，请稍候再试';
    if (response?.status === 500) return '服务器异常 500';
    return `网络错误，请稍候再试(${response?.status ?? 'ERROR'})`;
  }
}

/** Lets the lists read again what nobody knows the outcome of. */
export class ChangeInterceptors implements Interceptor {
  onError(error: HttpError) {
    if (isUnanswered(error)) CommonTools.unanswered.notifyListeners();
  }
}

export class HeaderInterceptors implements Interceptor {
  async onRequest({ headers, url }: HttpRequest) {
    if (isGateway(url) && !headers.get('Authorization')) {
      headers.set('Authorization', await AuthService.getToken());
    }
    headers.set('accept-language', 'zh-cn');
    headers.set('channelCode', 'DP_KWT');
    // Browsers repeat requests by themselves; our server does these once.
    if (mustBeOnce(url)) headers.set('X-Change-Id', crypto.randomUUID());
  }
}

/** Ends the session when the gateway no longer knows its token. */
export class LoginInterceptors implements Interceptor {
  async onRequest(request: HttpRequest) {
    const token = await AuthService.getToken();
    const isSigned = token && request.headers.get('Authorization') === token;
    if (isSigned && isGateway(request.url)) signed.add(request);
  }

  async onError(error: HttpError) {
    if (!endsSession(error)) return;
    // What comes late from a session that has ended is no news.
    if (error.request.headers.get('Authorization') !== (await AuthService.getToken())) return;
    Alert('用户账号已失效,请重新登录');
    // The token is gone at once; the rest needn't hold the user up.
    AuthService.loginOut();
    RouterUtil.navigateTo('/userLogin/', { clearStack: true });
  }
}

/** Prints requests and replies for developers; never attached in production. */
export class LogsInterceptors implements Interceptor {
  onRequest({ headers, ...request }: HttpRequest) {
    const command = CurlGenerator.printCurl({ ...request, headers: Object.fromEntries(headers) });
    if (command) LogUtil.get().debug(command);
  }
  onResponse({ request, data }: HttpResponse) {
    LogUtil.get().debug(`URL:${printableAddress(request.url)}返回参数: ${printable(data)}`);
  }
  onError({ request, message, response }: HttpError) {
    LogUtil.get().debug(
      `请求异常: + ${message}\n请求异常信息:${response ? printable(response.data) : ''}\n请求地址信息: ${printableAddress(request.url)}`,
    );
  }
}
