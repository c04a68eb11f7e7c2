// The sample gateway: answers like the insurer's, from made-up data that it keeps in memory.
import { configurationEndpoints, sampleConfiguration } from './configuration';
import { answer, type Endpoints } from './endpoint';
import { menuEndpoints } from './menu';
import { sampleUsers, userEndpoints } from './user';

const endpoints: Endpoints = {
  ...configurationEndpoints,
  ...menuEndpoints,
  ...userEndpoints,
};

/** What a gateway remembers. A test may change anything in it, at any time. */
export const createState = () => ({
  configuration: sampleConfiguration(),
  users: sampleUsers(),
  /** The user code behind each token handed out; a token that is removed has expired. */
  tokens: new Map<string, string>(),
});

export type State = ReturnType<typeof createState>;

/** A gateway of its own, with the sample data or the given state. */
export function createGateway(state = createState()): (request: Request) => Promise<Response> {
  return (request) => answer(endpoints, state, request);
}
