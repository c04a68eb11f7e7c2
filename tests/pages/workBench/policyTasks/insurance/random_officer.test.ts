// Nobody can think of all the ways in which a proposal is corrected, so an officer tries them at random.
import { expect, test, vi } from 'vitest';
import { useSignedInGateway } from '../../../../support/gateway';
import { signInUser } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';
import { type Action, actions, type Insurance, Officer, type Pick } from './officer/officer';

const insurances: Record<string, Insurance> = {
  wheat: {
    riskcode: '3102',
    templatecode: 'T01',
    kindcodes: ['310201', '310202'],
    units: ['1', '9'],
  },
  greenhouses: {
    riskcode: '3401',
    templatecode: 'T04',
    kindcodes: ['340101', '340103'],
    units: ['1', '9', '10'],
  },
};

/** An action with the seed of whatever is chosen in it. */
type Step = [action: Action, seed: number];

/** Numbers from 0 to 1 that are the same for each seed. */
function chance(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

function pickBy(seed: number): Pick {
  const next = chance(seed);
  return (choices) => choices[Math.floor(next() * choices.length)]!;
}

/** What is wrong after these steps and a save. */
type Trial = (steps: Step[]) => Promise<string[]>;

const trialOf =
  (insurance: Insurance, seed: number, toasts: string[]): Trial =>
  async (steps) => {
    vi.restoreAllMocks();
    const { state } = await useSignedInGateway();
    const officer = new Officer(state, insurance, toasts);
    await officer.begin(pickBy(seed));
    for (const [action, seed] of [...steps, ['save', 0] as Step]) {
      await officer.do[action](pickBy(seed));
      if (officer.faults.length > 0) break;
    }
    await officer.end();
    return officer.faults;
  };

/** Leaves out all steps without which the same is wrong. */
async function shorten(steps: Step[], fault: string, faultsAfter: Trial): Promise<Step[]> {
  for (const step of steps) {
    const others = steps.filter((other) => other !== step);
    if ((await faultsAfter(others)).includes(fault)) return shorten(others, fault, faultsAfter);
  }
  return steps;
}

const seeds = Array.from({ length: 25 }, (_, seed) => seed);
const table = Object.keys(insurances).flatMap((name) => seeds.map((seed) => [name, seed] as const));

test.for(table)('%s, seed %i', async ([name, seed]) => {
  await signInUser();
  const pick = pickBy(seed);
  const steps = Array.from({ length: 25 }, (_, index): Step => [pick(actions), seed * 100 + index]);
  const faultsAfter = trialOf(insurances[name]!, seed, recordToasts());
  const [fault] = await faultsAfter(steps);
  if (!fault) return;
  const shortest = await shorten(steps, fault, faultsAfter);
  expect.fail(`${fault}, after: ${shortest.map((step) => step.join(' ')).join(', ')}`);
});
