// What all endpoints of the sample gateway share: how a request becomes a call, and an answer a reply.
import type { State } from './state';
import type { User } from './user';

/** A call that anyone may make. */
export interface OpenCall {
  /** The decoded JSON body; an empty object when there was none. */
  // biome-ignore lint/suspicious/noExplicitAny: each endpoint knows what the page sends it
  body: any;
  query: Record<string, string>;
  /** What follows the path of an endpoint that ends with "/". */
  id: string;
  headers: Headers;
  state: State;
}

export interface Call extends OpenCall {
  user: User;
}

/**
 * An object is sent with `rtnCode` "0000" and `rtnMsg` unless it brings its own; a list is sent as it
 * stands, and so is a ready `Response` (a page, a picture).
 */
type Answer = object | Promise<object>;
type Endpoint = ((call: Call) => Answer) & { open?: boolean };

/**
 * From method and path, "POST /api/v1/…", to what answers there. A path that ends with "/" takes one
 * more segment, its `id`.
 */
export type Endpoints = Record<string, Endpoint>;

/** Marks an endpoint that answers without a sign-in. */
export const open = (answer: (call: OpenCall) => Answer): Endpoint =>
  Object.assign((call: Call) => answer(call), { open: true });

/** An answer without `rtnCode`. */
export const bare = (reply: object) => Response.json(reply);

export const succeeded = { rtnCode: '0000', rtnMsg: '操作成功' };

/** A refusal the user gets to read. */
export const refuse = (rtnMsg: string, rtnCode = '9999') => ({ rtnCode, rtnMsg });

/** Thrown by what several endpoints share, to end the call with a refusal. */
export class Refusal extends Error {}

/** One page of a list, and where it stands. */
export function pageOf<T>(list: T[], pageNum: number, pageSize: number, firstPage = 1) {
  const startRow = (pageNum - firstPage) * pageSize;
  return {
    content: list.slice(startRow, startRow + pageSize),
    pageNum,
    pageSize,
    pages: Math.ceil(list.length / pageSize),
    startRow,
    totalCount: list.length,
  };
}

export async function answer(
  endpoints: Endpoints,
  state: State,
  request: Request,
): Promise<Response> {
  const url = new URL(request.url);
  // Acceptance and test are the same gateway here.
  const path = url.pathname.replace(/^\/(uat|test)(?=\/)/, '');
  const parent = path.slice(0, path.lastIndexOf('/') + 1);
  const endpoint =
    endpoints[`${request.method} ${path}`] ?? endpoints[`${request.method} ${parent}`];
  if (!endpoint) return Response.json(refuse('接口不存在', '404'), { status: 404 });

  const user = state.users.get(state.tokens.get(request.headers.get('authorization') ?? '') ?? '');
  if (!user && !endpoint.open) {
    return Response.json(refuse('登录已失效，请重新登录', '401'), { status: 401 });
  }

  let body: unknown;
  let id: string;
  try {
    body = JSON.parse((await request.text()) || '{}');
    id = decodeURIComponent(path.slice(parent.length));
  } catch {
    return Response.json(refuse('请求报文格式错误', '400'), { status: 400 });
  }

  const query = Object.fromEntries(url.searchParams);
  const { headers } = request;
  try {
    const reply = await endpoint({ body, query, id, headers, state, user: user as User });
    if (reply instanceof Response) return reply;
    return Response.json(Array.isArray(reply) ? reply : { ...succeeded, ...reply });
  } catch (error) {
    if (error instanceof Refusal) return Response.json(refuse(error.message));
    console.error(request.method, path, error);
    return Response.json(refuse('服务器内部错误', '500'), { status: 500 });
  }
}
