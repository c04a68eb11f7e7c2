// Lets the services under test talk to a sample gateway of their own.
import { beforeEach, onTestFinished } from 'vitest';
import { offlineBox } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { Box } from '@/platform/boxes';
import { HttpError } from '@/platform/http';
import { settings } from '@/platform/settings';
import { netUtils } from '@/services/api/net_utils';
import { createGateway, createState, type State } from '../../gateway';
import type { Fields } from '../../gateway/proposals';

interface SampleGateway {
  /** Free to be changed. */
  state: State;
  /** Every request that reached it. */
  requests: Request[];
  /** What an endpoint has been asked so far. */
  sent: (url: string) => Promise<Fields[]>;
}

export function useSampleGateway(): SampleGateway {
  forgetEntries();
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

let isFirstOfTest = true;
beforeEach(() => {
  isFirstOfTest = true;
});

/** What an earlier test has typed and never saved would be offered. */
function forgetEntries(): void {
  if (!isFirstOfTest) return;
  isFirstOfTest = false;
  const box = Box.opened(offlineBox);
  const entries = box?.keys.filter((key) => key.includes('UNSAVED_'));
  for (const key of entries ?? []) box!.delete(key);
}

const isTo = (url: string, request: Request) => request.url.split('?')[0] === url;

/** What has been asked of an endpoint, or of all, since the last look. */
export function newlyAsked(requests: Request[], url?: string) {
  const asked = requests.splice(0).filter((request) => !url || isTo(url, request));
  return Promise.all(asked.map((request) => request.json()));
}

type Answer = (request: Request) => Response | Promise<Response>;

/** Answers all requests of one test. */
export function answerRequests(answer: Answer): void {
  const { fetch } = netUtils;
  netUtils.fetch = async (input, init) => answer(new Request(input, init));
  onTestFinished(() => {
    netUtils.fetch = fetch;
  });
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

/** Lets an endpoint do its work, and its answers get lost until the returned function is called. */
export function loseAnswers(url: string): () => void {
  // What asked for them ends there, as in the application, where the user has been told.
  const ignore = ({ reason }: PromiseRejectionEvent) => {
    if (!(reason instanceof HttpError)) throw reason;
  };
  addEventListener('unhandledrejection', ignore);
  onTestFinished(() => removeEventListener('unhandledrejection', ignore));
  return answerAt(url, async (request, ask) => {
    await ask(request);
    return Response.error();
  });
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
