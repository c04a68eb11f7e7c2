// Lets the services under test talk to a sample gateway of their own.
import { beforeEach, onTestFinished } from 'vitest';
import { offlineBox } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { Box } from '@/platform/boxes';
import { settings } from '@/platform/settings';
import { netUtils } from '@/services/api/net_utils';
import { createGateway, createState, type State } from '../../gateway';

// What an earlier test has typed and never saved would be offered.
beforeEach(() => {
  const box = Box.opened(offlineBox);
  const entries = box?.keys.filter((key) => key.startsWith('UNSAVED_'));
  for (const key of entries ?? []) box!.delete(key);
});

/** The gateway's state, free to be changed, and every request that reached it. */
export function useSampleGateway(): { state: State; requests: Request[] } {
  settings.aesKey ||= 'key-for-the-test';
  const state = { ...createState(), aesKey: settings.aesKey };
  const gateway = createGateway(state);
  const requests: Request[] = [];
  answerRequests((request) => {
    requests.push(request.clone());
    return gateway(request);
  });
  return { state, requests };
}

/** Answers all requests of one test. */
export function answerRequests(answer: (request: Request) => Response | Promise<Response>): void {
  const { fetch } = netUtils;
  netUtils.fetch = async (input, init) => answer(new Request(input, init));
  onTestFinished(() => {
    netUtils.fetch = fetch;
  });
}

/** A sample gateway that knows the user of this phone. */
export async function useSignedInGateway(userCode = 'lihua') {
  const gateway = useSampleGateway();
  gateway.state.tokens.set('T1', userCode);
  await AuthService.setToken('T1');
  return gateway;
}
