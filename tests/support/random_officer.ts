// Officers who correct at random, since nobody can think of all the orders in which a form is corrected.
//
// An officer does what users do and remembers what was seen and typed. Whatever goes out is compared with
// rules that always hold. A fault is told with the seed and the shortest sequence that leads to it, and
// comes back with `VITE_FIRST_SEED=<seed> VITE_SEEDS=1`. More seeds find rarer faults.
//
// One for another form extends `FormOfficer`; `TemporaryOfficer` is the shortest to follow.
import { afterAll, expect, test, vi } from 'vitest';
import { CacheManager, offlineBox } from '@/controller/cache/cache_manager';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { answerLate, answerSparsely, type SampleGateway, useSignedInGateway } from './gateway';
import { answerIn, dialects } from './gateway_dialects';
import { signInUser } from './screens';

/** Takes one of several by chance, which is the same each time that a sequence is repeated. */
export type Pick = <T>(choices: readonly T[]) => T;

export interface Officer {
  /** What they can do with the form, by name. */
  readonly do: Record<string, (pick: Pick) => unknown>;
  /** What is wrong with all that has gone out so far. */
  readonly faults: string[];
  begin(pick: Pick): Promise<unknown>;
  /** Sends what has been entered; false when that was refused. */
  finish(pick: Pick): Promise<boolean>;
  end?(): unknown;
}

interface Work {
  /** Whoever it is has a gateway and a phone of their own. */
  newOfficer: (gateway: SampleGateway) => Officer | Promise<Officer>;
  /** How many seeds each run tries, and how many things are done with each. */
  seeds: number;
  length: number;
}

/** The linter takes it for a hook of React. */
const newGateway = useSignedInGateway;

/** An action with the seed of whatever is chosen in it. */
type Step = [action: string, seed: number];

function pickBy(seed: number): Pick {
  let state = seed;
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  return (choices) => choices[Math.floor(next() * choices.length)]!;
}

const hundredths = Array.from({ length: 10_000 }, (_, part) => (part + 1) / 10_000);

/** An amount of at most so much, in whole cents, and never nothing. */
export const pickAmount = (pick: Pick, most: number): number =>
  Math.ceil(pick(hundredths) * most * 100) / 100;

interface Picked {
  chipCode?: string | null;
  chipName?: string | null;
  /** The code at which the wheel stood before. */
  initCode?: string | null;
}

/** Takes an entry of the wheel that a row opens; gives nothing where it opens none. */
export async function pickFrom(row: { selectCallback: () => unknown }, pick: Pick) {
  let picked: Picked = {};
  const wheel = vi.spyOn(OVKCupertinoPick, 'dropSingleSelect');
  wheel.mockImplementation(async (choose, items, { initCode } = {}) => {
    if (!items.length) return;
    const chosen = pick(items);
    picked = { ...chosen, initCode };
    choose(chosen);
  });
  await row.selectCallback();
  wheel.mockRestore();
  return picked;
}

/** Tries what officers do with these forms. */
export function tryCorrections(forms: Record<string, Work>): void {
  const { VITE_FIRST_SEED: first = 1, VITE_SEEDS: count } = import.meta.env;
  const table = Object.entries(forms).flatMap(([name, { seeds }]) =>
    Array.from({ length: Number(count ?? seeds) }, (_, place) => [name, Number(first) + place]),
  ) as [name: string, seed: number][];
  const refused: string[] = [];

  test.for(table)('%s, seed %i', async ([name, seed], { annotate }) => {
    const { length } = forms[name]!;
    const newOfficer = async () => {
      await signInUser();
      const gateway = await newGateway();
      // Some gateways say less, and some signals are weak.
      if (seed % 3 === 0) answerSparsely();
      if (seed % 3 === 1) answerLate(pickBy(seed));
      const officer = await forms[name]!.newOfficer(gateway);
      // Few write otherwise. What officers change of the answers is written so, too.
      if (seed % 10 === 8) answerIn(pickBy(seed)(Object.values(dialects)));
      return officer;
    };
    const trial = async (steps: Step[]): Promise<Officer> => {
      vi.restoreAllMocks();
      await CacheManager.openOffline().clear(offlineBox);
      const officer = await newOfficer();
      await officer.begin(pickBy(seed));
      for (const [action, chance] of steps) {
        if (officer.faults.length === 0) await officer.do[action]!(pickBy(chance));
      }
      const mayGoOut = officer.faults.length > 0 || (await officer.finish(pickBy(seed)));
      if (!mayGoOut) refused.push(name);
      await officer.end?.();
      return officer;
    };
    /** Leaves out what isn't needed, first in large parts. */
    const shorten = async (steps: Step[], fault: string): Promise<Step[]> => {
      let needed = steps;
      for (let part = steps.length / 2; part >= 0.5; part /= 2) {
        const size = Math.ceil(part);
        for (let end = needed.length; end > 0; end -= size) {
          const others = needed.toSpliced(Math.max(end - size, 0), Math.min(size, end));
          if ((await trial(others)).faults.includes(fault)) needed = others;
        }
      }
      return needed;
    };

    const pick = pickBy(seed);
    const all = Object.keys((await newOfficer()).do);
    // Some do the same few things over and over, and get into corners that others pass by.
    const few = all.filter(() => pick([true, false, false]));
    const actions = few.length > 0 ? pick([all, few]) : all;
    const steps = Array.from({ length }, (_, place): Step => [pick(actions), seed * 1000 + place]);
    const [fault] = (await trial(steps)).faults;
    if (!fault) return;
    // Also where a fault that comes and goes takes too long to be shortened.
    await annotate(fault);
    const needed = (await shorten(steps, fault)).map((step) => step.join(' '));
    expect.fail(`${fault}, after: ${needed.join(', ') || 'nothing but opening it'}`);
  });

  // Who is always refused can't do anything wrong.
  afterAll(() => {
    for (const name of Object.keys(forms)) {
      const tried = table.filter(([form]) => form === name).length;
      const inVain = refused.filter((form) => form === name).length;
      expect(inVain, `${name} hardly ever goes out`).toBeLessThanOrEqual(tried / 2);
    }
  });
}
