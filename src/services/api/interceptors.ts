// What happens around every call of the gateway, in the order of the classes here.
import {
  type AxiosError,
  type AxiosResponse,
  type InternalAxiosRequestConfig,
  isCancel,
} from 'axios';
import { eventBus, NetWorkErrorEvent } from '@/controller/event/event_declaration';
import { closeLoading } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { Alert } from '@/utils/alert';
import { CurlGenerator } from '@/utils/curl';
import { LogUtil } from '@/utils/log_util';
import { ObjectUtil } from '@/utils/object_util';
import { printable, printableAddress } from '@/utils/secrets';
import { Api } from './api';

export interface Interceptor {
  onRequest?(request: InternalAxiosRequestConfig): void | Promise<void>;
  onResponse?(response: AxiosResponse): void;
  /** Runs beside the caller, who gets the error at once. */
  onError?(error: AxiosError): void | Promise<void>;
}

/** Whether an address belongs to the gateway, the only one who may see the sign-in token. */
export function isGateway(url: string | undefined): boolean {
  const { href } = new URL(url ?? '', location.href);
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

const failureMessage = (status: number | string) => `网络错误，请稍候再试(${status})`;

export class ErrorInterceptors implements Interceptor {
  onError(error: AxiosError) {
    eventBus.fire(new NetWorkErrorEvent());
    const { response } = error;
    if (isCancel(error) || (response?.status === 401 && isGateway(response.config.url))) return;
    const message = this.message(error);
    if (message) Alert(message);
  }

  private message({ code, message, response }: AxiosError): string | undefined {
    if (code === 'ECONNABORTED' || code === 'ETIMEDOUT') return '网络超时，请稍候再试';
    if (response?.status === 500) return '服务器异常 500';
    if (response && (response.status < 200 || response.status > 299)) {
      return failureMessage(response.status);
    }
    const explained = (response?.data as { message?: unknown } | undefined)?.message;
    if (ObjectUtil.isNotEmpty(explained)) return String(explained);
    return message.includes('connection abort') ? undefined : failureMessage('ERROR');
  }
}

export class HeaderInterceptors implements Interceptor {
  async onRequest({ headers, url }: InternalAxiosRequestConfig) {
    if (isGateway(url) && !headers.get('Authorization')) {
      headers.set('Authorization', await AuthService.getToken());
    }
    headers.set('accept-language', 'zh-cn');
    headers.set('channelCode', 'DP_KWT');
  }
}

/** Ends the session when the gateway no longer knows its token. */
export class LoginInterceptors implements Interceptor {
  private endedToken?: string;

  async onError({ response }: AxiosError) {
    if (response?.status !== 401 || !isGateway(response.config.url)) return;
    const sent = String(response.config.headers.get('Authorization') ?? '');
    const current = await AuthService.getToken();
    // Other calls of the session that has just ended are no news.
    if (sent === this.endedToken && (await AuthService.getToken()) !== sent) return;
    if (sent !== current) {
      Alert(failureMessage(401));
      return;
    }
    this.endedToken = sent;
    Alert('用户账号已失效,请重新登录');
    // The token is gone at once; the rest needn't hold the user up.
    AuthService.loginOut();
    RouterUtil.navigateTo('/userLogin/', { clearStack: true });
  }
}

/** Prints requests and replies for developers; never attached in production. */
export class LogsInterceptors implements Interceptor {
  onRequest({ url = '', method = '', headers, data }: InternalAxiosRequestConfig) {
    const command = CurlGenerator.printCurl({ url, method, headers: headers.toJSON(), body: data });
    if (command) LogUtil.get().debug(command);
  }
  onResponse({ config, data }: AxiosResponse) {
    LogUtil.get().debug(`URL:${printableAddress(config.url ?? '')}返回参数: ${printable(data)}`);
  }
  onError({ config, message, response }: AxiosError) {
    LogUtil.get().debug(
      `请求异常: + ${message}\n请求异常信息:${response ? printable(response.data) : ''}\n请求地址信息: ${printableAddress(config?.url ?? '')}`,
    );
  }
}
