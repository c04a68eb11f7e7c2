// Other ways in which gateways write and keep the same values.
import { isChange } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { answerRequests } from './gateway';

/** What becomes of a value, under whatever key it stands. */
type Change = (value: unknown, key: string) => unknown;

/** The same JSON with each value changed, the innermost first. */
function changed(value: unknown, change: Change, key = ''): unknown {
  if (typeof value !== 'object' || value === null) return change(value, key);
  if (Array.isArray(value))
    return change(
      value.map((entry) => changed(entry, change, key)),
      key,
    );
  const entries = Object.entries(value).map(([name, part]) => [name, changed(part, change, name)]);
  return change(Object.fromEntries(entries), key);
}

const isRecord = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const isAmount = (key: string) => /(amount|premium|fee|loss|area|acreage|quantity)$/i.test(key);

const isDay = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text);
const isMoment = (text: string) => /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(text);

/** As a database writes a number: 6.5 as "6.50", and 2000 as "2E+3". */
const inColumns = (value: number): string =>
  value >= 1000 && value % 1000 === 0 ? `${value / 1000}E+3` : value.toFixed(2);

function asText(value: unknown, key: string): unknown {
  if (typeof value === 'number') {
    const hasCents = isAmount(key) && value === Number(value.toFixed(2));
    return hasCents ? inColumns(value) : String(value);
  }
  if (typeof value === 'boolean') return String(value);
  if (typeof value !== 'string') return value ?? '';
  if (isDay(value)) return `${value} 00:00:00`;
  if (isMoment(value)) return `${value.replace(' ', 'T')}.000`;
  return value && key !== 'rtnCode' ? `${value}  ` : value;
}

function asBareValue(value: unknown, key: string): unknown {
  if (typeof value === 'boolean') return Number(value);
  if (Array.isArray(value))
    return key && value.length === 1 && isRecord(value[0]) ? value[0] : value;
  if (isRecord(value)) return { createTime: 1_700_000_000_000, ...value, extInfo: { tags: [1] } };
  if (typeof value !== 'string') return value;
  if (isDay(value) || isMoment(value)) return value.replaceAll('-', '/');
  return String(Number(value)) === value ? Number(value) : value;
}

export const dialects = {
  'as texts': (reply: unknown) => JSON.stringify(changed(reply, asText)),
  'as bare values': (reply: unknown) =>
    // Those that a script can't hold.
    JSON.stringify(changed(reply, asBareValue)).replace(/(?<=[:,[])"([1-9]\d{15,})"(?!:)/g, '$1'),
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

function inItsOwnWay(value: unknown, key: string): unknown {
  if (key === 'serialno' && value) return Number(value) + 100;
  if (typeof value === 'number' && isAmount(key)) return Number(value.toFixed(2));
  if (!isRecord(value)) return typeof value === 'string' ? value.trim() : value;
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
    const body = JSON.stringify(changed(await request.json(), inItsOwnWay));
    const response = await ask(new Request(request, { body }));
    const { rtnCode, rtnMsg } = await response.json();
    return Response.json({ rtnCode, rtnMsg });
  });
}
