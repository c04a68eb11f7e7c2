// Other ways in which gateways write and keep the same values.
import { isChange } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { answerRequests } from './gateway';

const asText = (_: string, value: unknown) => (typeof value === 'number' ? String(value) : value);

const asNumber = (_: string, value: unknown) =>
  typeof value === 'string' && String(Number(value)) === value ? Number(value) : value;

export const dialects = {
  'numbers as texts': (reply: unknown) => JSON.stringify(reply, asText),
  'texts as numbers': (reply: unknown) =>
    // Those that a script can't hold, too.
    JSON.stringify(reply, asNumber).replace(/(?<=[:,[])"([1-9]\d{15,})"(?!:)/g, '$1'),
};

/** Lets the gateway write its answers so. */
export function answerIn(dialect: (reply: unknown) => string): void {
  const { fetch: ask } = netUtils;
  answerRequests(async (request) => {
    const response = await ask(request);
    const isJson = response.headers.get('content-type')?.includes('json');
    return isJson ? new Response(dialect(await response.json()), response) : response;
  });
}

/** Lets the gateway answer questions without `rtnCode`. */
export function answerWithoutCodes(): void {
  const { fetch: ask } = netUtils;
  answerRequests(async (request) => {
    const response = await ask(request.clone());
    if (isChange(request.url)) return response;
    const reply = await response.json();
    return Response.json(Array.isArray(reply) ? reply : { ...reply, rtnCode: undefined });
  });
}

const isAmount = (key: string) => /(amount|premium|fee|loss|area|acreage|quantity)$/i.test(key);

function inItsOwnWay(key: string, value: unknown): unknown {
  if (key === 'serialno' && value) return Number(value) + 100;
  if (typeof value === 'number' && isAmount(key)) return Number(value.toFixed(2));
  if (typeof value === 'string') return value.trim();
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return value;
  return Object.fromEntries(
    Object.entries(value).filter(([, part]) => part !== '' && part !== null),
  );
}

/**
 * Lets the gateway round, trim and number what it keeps, drop what is blank, and answer a save with nothing
 * but success.
 */
export function keepOtherwise(): void {
  const { fetch: ask } = netUtils;
  answerRequests(async (request) => {
    if (!isChange(request.url)) return ask(request);
    const body = JSON.stringify(JSON.parse(await request.text(), inItsOwnWay));
    const response = await ask(new Request(request, { body }));
    const { rtnCode, rtnMsg } = await response.json();
    return Response.json({ rtnCode, rtnMsg });
  });
}
