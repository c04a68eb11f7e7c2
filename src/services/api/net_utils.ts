// The one road to the insurer's gateway: JSON over HTTPS.
import axios, { AxiosError, type AxiosInstance, type AxiosResponse } from 'axios';
import { showLoading as openLoading } from '@/controller/event/loading_event';
import { LogUtil } from '@/utils/log_util';
import { printable, printableAddress } from '@/utils/secrets';
import { Env } from './env';
import {
  ErrorInterceptors,
  HeaderInterceptors,
  type Interceptor,
  LoadingInterceptors,
  LoginInterceptors,
  LogsInterceptors,
} from './interceptors';

// biome-ignore lint/suspicious/noExplicitAny: the gateway's JSON; records read it
type Json = any;

interface CallOptions {
  /** Whether the loading overlay covers the screen meanwhile. */
  showLoading?: boolean;
  /** Whether the user is told of a failure; false for what nobody waits for. */
  reportErrors?: boolean;
}

interface PostOptions extends CallOptions {
  headers?: Record<string, string>;
  /** Give the reply's body alone; a reply without one fails the call. */
  dealResponse?: boolean;
}

const timeoutMs = 300_000;

class NetUtils {
  /** How requests leave the page; tests answer them with the sample gateway. */
  fetch: typeof fetch = (input, init) => globalThis.fetch(input, init);

  private readonly loading = new LoadingInterceptors();
  private readonly errors = new ErrorInterceptors();
  private readonly header = new HeaderInterceptors();
  private readonly login = new LoginInterceptors();

  post(url: string, body: unknown, options: PostOptions & { dealResponse: true }): Promise<Json>;
  post(url: string, body: unknown, options?: PostOptions): Promise<AxiosResponse<Json>>;
  async post(
    url: string,
    body: unknown,
    { showLoading = true, reportErrors, headers, dealResponse = false }: PostOptions = {},
  ): Promise<Json> {
    const response = await this.getDio(showLoading, reportErrors).post(url, body, { headers });
    return dealResponse ? bodyOf(response) : response;
  }

  async get(
    url: string,
    query?: Record<string, unknown>,
    { showLoading = true, reportErrors }: CallOptions = {},
  ): Promise<Json> {
    if (query) LogUtil.get().debug(`请求参数: ${printable(query)}`);
    return bodyOf(await this.getDio(showLoading, reportErrors).get(url, { params: query }));
  }

  /** Posts query parameters without a body; a failed request gives null and no message. */
  async postParam(
    url: string,
    query: Record<string, unknown>,
  ): Promise<AxiosResponse<Json> | null> {
    try {
      return await this.getDio(true, false).post(url, undefined, {
        params: query,
        headers: { 'content-type': 'application/json' },
      });
    } catch (error) {
      if (!(error instanceof AxiosError)) throw error;
      LogUtil.get().info(`请求报错---------${error.message}`);
      LogUtil.get().info(`请求地址：${printableAddress(url)}`);
      return null;
    }
  }

  postNoparams(url: string): Promise<AxiosResponse<Json>> {
    return this.getDio(true).post(url);
  }

  /** A client for one call, with what surrounds it. */
  private getDio(showLoading: boolean, reportErrors = true): AxiosInstance {
    const client = axios.create({
      adapter: 'fetch',
      env: { fetch: this.fetch },
      timeout: timeoutMs,
    });
    if (showLoading) openLoading();
    const interceptors: Interceptor[] = [
      ...(showLoading ? [this.loading] : []),
      ...(reportErrors ? [this.errors] : []),
      this.header,
      this.login,
      ...(Env.isPro ? [] : [new LogsInterceptors()]),
    ];
    for (const interceptor of interceptors) {
      client.interceptors.response.use(
        (response) => {
          interceptor.onResponse?.(response);
          return response;
        },
        (error) => {
          interceptor.onError?.(error);
          return Promise.reject(error);
        },
      );
    }
    // The client runs what was added last first.
    for (const interceptor of interceptors.toReversed()) {
      client.interceptors.request.use(async (request) => {
        await interceptor.onRequest?.(request);
        return request;
      });
    }
    return client;
  }
}

function bodyOf({ data }: AxiosResponse<Json>): Json {
  if (data === null || data === undefined || data === '') throw new Error('The reply has no body');
  return data;
}

export const netUtils = new NetUtils();
