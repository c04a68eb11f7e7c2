// The one road to the insurer's gateway: JSON over HTTPS.
import { showLoading as openLoading } from '@/controller/event/loading_event';
import { AuthService } from '@/controller/session/auth_service';
import {
  HttpError,
  type HttpRequest,
  type HttpResponse,
  type Json,
  sendRequest,
  withQuery,
} from '@/platform/http';
import { whileReachable } from '@/platform/network';
import { LogUtil } from '@/utils/log_util';
import { printable, printableAddress } from '@/utils/secrets';
import { Env } from './env';
import {
  ChangeInterceptors,
  ErrorInterceptors,
  HeaderInterceptors,
  type Interceptor,
  LoadingInterceptors,
  LoginInterceptors,
  LogsInterceptors,
} from './interceptors';
import { reportFailure } from './report_failure';

export interface CallOptions {
  /** Whether the loading overlay covers the screen meanwhile. */
  showLoading?: boolean;
  /** Whether the user is told of a failure; false for what nobody waits for. */
  reportErrors?: boolean;
  /** Whether the phone can go on without an answer: then nobody waits for one once the line is dead. */
  isDispensable?: boolean;
}

interface PostOptions extends CallOptions {
  headers?: Record<string, string>;
  /** Give the reply's body alone; a reply without one fails the call. */
  dealResponse?: boolean;
}

/** For what the user neither asked for nor waits for. */
export const inBackground: CallOptions = { showLoading: false, reportErrors: false };

const timeoutMs = 300_000;

class NetUtils {
  /** How requests leave the page; tests answer them with the sample gateway. */
  fetch: typeof fetch = (input, init) => globalThis.fetch(input, init);

  private readonly loading = new LoadingInterceptors();
  private readonly errors = new ErrorInterceptors();
  private readonly header = new HeaderInterceptors();
  private readonly login = new LoginInterceptors();

  post(url: string, body: unknown, options: PostOptions & { dealResponse: true }): Promise<Json>;
  post(url: string, body: unknown, options?: PostOptions): Promise<HttpResponse>;
  async post(
    url: string,
    body: unknown,
    { headers, dealResponse = false, ...options }: PostOptions = {},
  ): Promise<Json> {
    const request = { url, method: 'POST', headers: new Headers(headers), body } as const;
    const response = await this.call(request, options);
    return dealResponse ? bodyOf(response, options) : response;
  }

  async get(url: string, query?: Record<string, unknown>, options?: CallOptions): Promise<Json> {
    if (query) LogUtil.get().debug(`请求参数: ${printable(query)}`);
    const request = { url: withQuery(url, query), method: 'GET', headers: new Headers() } as const;
    return bodyOf(await this.call(request, options), options);
  }

  /** Posts query parameters without a body; a failed request gives null and no message. */
  async postParam(url: string, query: Record<string, unknown>): Promise<HttpResponse | null> {
    const headers = new Headers({ 'content-type': 'application/json' });
    try {
      const request = { url: withQuery(url, query), method: 'POST', headers } as const;
      return await this.call(request, { reportErrors: false });
    } catch (error) {
      if (!(error instanceof HttpError)) throw error;
      LogUtil.get().info(`请求报错---------${error.message}`);
      LogUtil.get().info(`请求地址：${printableAddress(url)}`);
      return null;
    }
  }

  postNoparams(url: string): Promise<HttpResponse> {
    return this.call({ url, method: 'POST', headers: new Headers() });
  }

  private async call(
    request: HttpRequest,
    { showLoading = true, reportErrors = true, isDispensable = false }: CallOptions = {},
  ): Promise<HttpResponse> {
    const interceptors: Interceptor[] = [
      ...(showLoading ? [this.loading] : []),
      ...(reportErrors ? [this.errors] : []),
      new ChangeInterceptors(),
      this.header,
      this.login,
      ...(Env.isPro ? [] : [new LogsInterceptors()]),
    ];
    const { session } = AuthService;
    if (showLoading) openLoading();
    try {
      for (const interceptor of interceptors) await interceptor.onRequest?.(request);
      const send = (signal: AbortSignal) => sendRequest(request, signal, this.fetch);
      const response = await (isDispensable
        ? whileReachable(timeoutMs, send)
        : send(AbortSignal.timeout(timeoutMs)));
      // A save can take several requests, and the next user's token isn't for the rest of them.
      if (showLoading && session.aborted && (await AuthService.getToken())) {
        throw new HttpError('cancelled', 'Another user has signed in', request);
      }
      for (const interceptor of interceptors) interceptor.onResponse?.(response);
      return response;
    } catch (error) {
      const failure =
        error instanceof HttpError ? error : new HttpError('connection', String(error), request);
      for (const interceptor of interceptors) interceptor.onError?.(failure);
      throw error;
    }
  }
}

/** What a reply says. One that says nothing fails its call, as if it hadn't come. */
function bodyOf({ data, request }: HttpResponse, { reportErrors = true }: CallOptions = {}): Json {
  if (data !== null && data !== '') return data;
  if (reportErrors) reportFailure(request.url);
  throw new HttpError('refused', 'The reply has no body', request);
}

export const netUtils = new NetUtils();
