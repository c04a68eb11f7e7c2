// Who opens a record and saves it changes nothing that the office has entered, also where a phone shows less
// than the gateway keeps.
import { beforeEach, expect, test } from 'vitest';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import { SaveClaimReqDto } from '@/model/workbench/claimTasks/filingcase/save_claim_req_dto';
import { SaveQuickClaimReqDto } from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import type { State } from '../../../gateway';
import { findClaim, type Node, taskStatuses } from '../../../gateway/claims';
import type { Fields } from '../../../gateway/proposals';
import { newlyAsked, useSignedInGateway } from '../../support/gateway';
import { editors, prepareEditors } from './editors';

beforeEach(async () => {
  await prepareEditors();
});

interface Stored {
  /** Of crops, forest, animals and greenhouses. */
  numbers: string[];
  /** Lets the user work on it. */
  prepare: (state: State, number: string) => void;
  /** What the gateway keeps of it, under the keys of a save. */
  contents: (state: State, number: string) => Fields;
  /** The record that knows all of these keys. */
  type: { fromJson(json: unknown): { toJson(): Fields } };
  /** Where a save has the contents, if it isn't made of them alone. */
  saved?: (request: Fields) => Fields;
  /** Who saves, how, and what else each save works out. */
  isWorkedOut: RegExp;
}

const claimOf = (state: State, number: string) => findClaim(state, number)!;

/** Takes a case back to the work at a node. */
const reopen = (node: Node) => (state: State, number: string) => {
  const { tasks } = claimOf(state, number);
  tasks.length = tasks.findIndex((task) => task.node === node) + 1;
  Object.assign(tasks.at(-1)!, { status: taskStatuses.underWay, handler: undefined });
};

const stored: Record<string, Stored> = {
  'a survey': {
    numbers: ['25', '20', '24', '21'].map((end) => `432083220260000${end}`),
    prepare: reopen('check'),
    contents: (state, number) => claimOf(state, number).survey,
    type: CheckResp,
    saved: ({ saveCheckReqDto: { prplcheckDto, prplcheckGisDtoList } }) => ({
      // What is null in a survey changes nothing.
      ...Object.fromEntries(Object.entries(prplcheckDto).filter(([, value]) => value !== null)),
      gisinfolist: prplcheckGisDtoList,
    }),
    isWorkedOut: /^checker1$/,
  },
  'a registration': {
    numbers: ['43208322026000018', '43208002026000006', '43208322026000017', '43208322026000012'],
    prepare: reopen('claim'),
    contents: (state, number) => {
      const { record, households, losses, summary } = claimOf(state, number);
      return {
        prplclaimDto: record,
        prplvirturlitemDtoList: households,
        prplclaimlossDtoList: losses,
        summaryContext: summary,
      };
    },
    type: SaveClaimReqDto,
    isWorkedOut: /^$/,
  },
  'an adjustment': {
    numbers: ['43208322026000011', '43208322026000010', '43208322026000008', '43200002026000018'],
    prepare: reopen('compe'),
    contents: (state, number) => claimOf(state, number).adjustment!,
    type: SaveAdjustmentReqDto,
    // Households are counted in the policy's unit. No question to the gateway tells `mergeflag`.
    isWorkedOut:
      /^saveSumPaid|(excelflag|mergeflag|\.unit|currency|lflag|operatorcode|\.(sum|paysum|advanceamount).*)$/,
  },
  'a quick claim': {
    numbers: ['3', '1', '2', '4'].map((end) => `4320831202600000${end}`),
    prepare: (state, number) => {
      claimOf(state, number).quick!.status = '2';
    },
    contents: (state, number) => claimOf(state, number).quick!.record!,
    type: SaveQuickClaimReqDto,
    isWorkedOut: /^operator|thisTimeFee$/,
  },
};

/** By these the gateway knows what belongs together, and which way a form goes. */
const isNeeded =
  /^(rtn(Code|Msg)|(regist|policy|claim|compensate|serial)no|flowid|(risk|kind|item|class)code|(kind|item)Code|identify.*|nodetype|.*[tT]ype|payment.*|paynature|province(name)?|city(name)?|damageinsured)$/;

/** A 0 may also be a number that the gateway doesn't have. */
const isBlank = (value: unknown) => [null, undefined, '', 0].includes(value as null);

/** The places of all single values, each as the keys that lead there. */
function placesIn(value: unknown, place: string[] = []): string[][] {
  if (typeof value !== 'object' || value === null) return [place];
  return Object.entries(value).flatMap(([key, part]) => placesIn(part, [...place, key]));
}

const valueAt = (record: unknown, place: string[]): unknown =>
  place.reduce((part, key) => Object(part)[key], record);

/** Gives every field a value of its own: texts also where there is one. */
function fillIn(record: Fields, type: Stored['type']): void {
  const written = () => type.fromJson(record).toJson();
  for (const [index, place] of placesIn(written()).entries()) {
    const key = place.at(-1)!;
    const holder = valueAt(record, place.slice(0, -1)) as Fields | undefined;
    const isFree = holder && (isBlank(holder[key]) || typeof holder[key] === 'string');
    if (!isFree || isNeeded.test(key)) continue;
    const before = holder[key];
    const survives = [`${before || key}~${index}`, index / 10_000, index].some((value) => {
      holder[key] = value;
      try {
        return valueAt(written(), place) === value;
      } catch {
        return false;
      }
    });
    if (!survives) holder[key] = before;
  }
}

const table = Object.entries(stored).flatMap(([name, { numbers }]) =>
  numbers.map((number) => [name, number] as const),
);

test.each(table)('%s is saved as it was, %s', async (name, number) => {
  const { state, requests } = await useSignedInGateway();
  const { prepare, contents, type, saved = (request) => request, isWorkedOut } = stored[name]!;
  const { open, url } = editors[name]!;
  prepare(state, number);
  // So the gateway has all that a save gives it.
  await (await open(state, number)).save();
  requests.length = 0;
  fillIn(contents(state, number), type);
  const before = structuredClone(contents(state, number));
  await (await open(state, number)).save();
  const [request, ...others] = await newlyAsked(requests, url);
  expect(others).toEqual([]);

  const after = saved(request);
  const changes = placesIn(before).flatMap((place) => {
    const [was, is] = [before, after].map((record) => valueAt(record, place));
    // What a save doesn't name is left alone.
    const isLost = !isBlank(was) && is !== undefined && String(is) !== String(was);
    return isLost && !isWorkedOut.test(place.join('.')) ? `${place.join('.')}: ${was} → ${is}` : [];
  });
  if (changes.length > 0) expect.fail(`${changes.length} changes:\n${changes.join('\n')}`);
});
