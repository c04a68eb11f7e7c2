// Lets the services under test talk to a sample gateway of their own.
import { afterEach, beforeEach, expect } from 'vitest';
import { AuthService } from '@/controller/session/auth_service';
import { HttpError } from '@/platform/http';
import { settings } from '@/platform/settings';
import { Api, isChange } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { createGateway, createState, type State } from '../../gateway';
import type { Fields } from '../../gateway/proposals';

export interface SampleGateway {
  /** Free to be changed. */
  state: State;
  /** Every request that reached it. */
  requests: Request[];
  /** What an endpoint has been asked so far. */
  sent: (url: string) => Promise<Fields[]>;
}

export function useSampleGateway(): SampleGateway {
  settings.aesKey ||= 'key-for-the-test';
  const state = { ...createState(), aesKey: settings.aesKey };
  const gateway = createGateway(state);
  const requests: Request[] = [];
  answerRequests((request) => {
    requests.push(request.clone());
    return gateway(request);
  });
  const sent = (url: string) =>
    Promise.all(
      requests.filter((request) => isTo(url, request)).map((request) => request.clone().json()),
    );
  return { state, requests, sent };
}

const isTo = (url: string, request: Request) => request.url.split('?')[0] === url;

/** What has been asked of an endpoint, or of all, since the last look. */
export function newlyAsked(requests: Request[], url?: string) {
  const asked = requests.splice(0).filter((request) => !url || isTo(url, request));
  return Promise.all(asked.map((request) => request.json()));
}

/** The same, as soon as there is something: a failure shows what has been asked instead. */
export async function nextAsked(requests: Request[], url?: string) {
  const isAsked = () => requests.some((request) => !url || isTo(url, request));
  await expect.poll(isAsked).toBe(true);
  return newlyAsked(requests, url);
}

type Answer = (request: Request) => Response | Promise<Response>;

const underWay = new Set<Promise<Response>>();
// A test may have stopped the clock.
const { setTimeout: wait } = globalThis;

// What has begun in a test may ask for more after its end, of its own gateway as long as no other test has
// begun. A few answers never come.
afterEach(async () => {
  let turns = 0;
  do await new Promise((resolve) => wait(resolve, 5));
  while (underWay.size > 0 && ++turns < 50);
  underWay.clear();
});

const { fetch: send } = netUtils;
beforeEach(() => {
  netUtils.fetch = send;
});

/** Answers all requests of one test. */
export function answerRequests(answer: Answer): void {
  netUtils.fetch = async (input, init) => {
    const response = (async () => answer(new Request(input, init)))();
    underWay.add(response);
    return response.finally(() => underWay.delete(response));
  };
}

/** No request reaches anybody. */
export const loseNetwork = () =>
  answerRequests(() => {
    throw new TypeError('Failed to fetch');
  });

/**
 * Answers one endpoint otherwise, with a reply or by a function that may `ask` the gateway. Ends with
 * the test, or when the returned function is called.
 */
export function answerAt(
  url: string,
  answer: object | ((request: Request, ask: Answer) => Response | Promise<Response>),
): () => void {
  const { fetch: ask } = netUtils;
  let isOn = true;
  answerRequests((request) => {
    if (!isOn || !isTo(url, request)) return ask(request);
    return typeof answer === 'function' ? answer(request, ask) : Response.json(answer);
  });
  return () => {
    isOn = false;
  };
}

const isBlank = (value: unknown): boolean =>
  value === null || value === '' || (Array.isArray(value) && value.length === 0);

/** The same JSON without what is blank, and with null for an empty list. */
function sparse(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(sparse);
  if (typeof value !== 'object' || value === null) return value;
  const entries = Object.entries(value).filter(([, entry]) => entry !== null && entry !== '');
  return Object.fromEntries(
    entries.map(([key, entry]) => [key, isBlank(entry) ? null : sparse(entry)]),
  );
}

/**
 * Lets the gateway answer questions as others of its kind may: it leaves out what is blank, writes an empty
 * list as null, and says no more than `nothing` where it has nothing.
 */
export function answerSparsely(nothing: object = { rtnCode: '0000' }): void {
  const { fetch: ask } = netUtils;
  answerRequests(async (request) => {
    const response = await ask(request.clone());
    if (isChange(request.url)) return response;
    const reply = await response.json();
    const { rtnCode, rtnMsg, pageNum, pageSize, pages, startRow, totalCount, ...contents } = reply;
    const parts = Object.values(contents.pageInfo ?? contents);
    // A reply without any says yes.
    const isEmpty = parts.length > 0 && parts.every(isBlank);
    return Response.json(isEmpty ? nothing : sparse(reply));
  });
}

/** What a record is made of comes with these. */
const linesOf = [
  Api.QUERY_CUSTOMERINFO,
  Api.QUERY_PROPOSA_DETAIL,
  Api.QUERYHOUSEHOLD,
  Api.QUERY_DETIAL_INFO,
  Api.QUERYHOUSEINFO,
  Api.QUERYLOSSLIST,
  Api.QUERYPAIDLOSS,
  Api.QUERYPAIDFEE,
  Api.QUERYADJUSTPAYMENT,
  Api.QUICK_QUERY,
];

/** The same JSON with the lines of its lists ordered otherwise. */
export function ordered(value: unknown, order: (lines: unknown[]) => unknown[]): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return order(value.map((line) => ordered(line, order)));
  return Object.fromEntries(
    Object.entries(value).map(([name, entry]) => [name, ordered(entry, order)]),
  );
}

/** Lets the gateway give the lines of a record the other way round. */
export function answerInOtherOrder(): void {
  for (const url of linesOf) {
    answerAt(url, async (request, ask) => {
      const reply = await (await ask(request)).json();
      return Response.json(ordered(reply, (lines) => lines.toReversed()));
    });
  }
}

/** Lets each request and answer take a time of its own, so that they overtake one another. */
export function answerLate(pick: (delays: number[]) => number): void {
  const { fetch: ask } = netUtils;
  const travel = () => new Promise((resolve) => setTimeout(resolve, pick([0, 1, 5, 20, 40])));
  answerRequests(async (request) => {
    await travel();
    const response = await ask(request);
    await travel();
    return response;
  });
}

/** Lets an endpoint do its work, and its answers get lost until the returned function is called. */
export function loseAnswers(url: string): () => void {
  expectLostAnswers();
  return answerAt(url, async (request, ask) => {
    await ask(request);
    return Response.error();
  });
}

let areLossesExpected = false;

/**
 * What asks for an answer that is lost ends there, as in the application, where the user has been told. The
 * last one may come after its test, so this holds for the rest of the file.
 */
export function expectLostAnswers(): void {
  if (areLossesExpected) return;
  areLossesExpected = true;
  addEventListener('unhandledrejection', ({ reason }) => {
    if (!(reason instanceof HttpError)) throw reason;
  });
}

/** Lets nothing arrive at an endpoint until the returned function is called. */
export function loseRequests(url: string): () => void {
  const stops = [answerAt(url, {}), loseAnswers(url)];
  return () => {
    for (const stop of stops) stop();
  };
}

const refusal = { rtnCode: '9999', rtnMsg: '系统繁忙' };

/** Lets an endpoint refuse whatever it is asked, until the returned function is called. */
export const refuseAt = (url: string) => answerAt(url, refusal);

/** Lets an endpoint refuse the next request. */
export function refuseOnce(url: string): () => void {
  const stop = answerAt(url, () => {
    stop();
    return Response.json(refusal);
  });
  return stop;
}

/** Keeps the answers of an endpoint back until the returned function is called. */
export function holdAnswers(url: string): () => void {
  let release = () => {};
  const isReleased = new Promise<void>((resolve) => {
    release = resolve;
  });
  answerAt(url, async (request, ask) => {
    await isReleased;
    return ask(request);
  });
  return release;
}

/** A sample gateway that knows the user of this phone. */
export async function useSignedInGateway(userCode = 'lihua') {
  const gateway = useSampleGateway();
  gateway.state.tokens.set('T1', userCode);
  await AuthService.setToken('T1');
  return gateway;
}
