// An officer who corrects claims at random. Whatever they do, and in whatever order: what they submit must
// be right, or they were asked or refused.
import { expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { createState } from '../../../../gateway';
import { useSignedInGateway } from '../../../support/gateway';
import { signInUser } from '../../../support/screens';
import { AdjustmentInHand } from './officer/adjustment_in_hand';
import { type ClaimInHand, pick } from './officer/claim_in_hand';
import { QuickClaimInHand } from './officer/quick_claim_in_hand';

/** More of them find rarer faults: `VITE_SEEDS=100 npx vitest run …`. */
const seeds = Number(import.meta.env.VITE_SEEDS ?? 10);
const actionsOfSeed = 10;

const claims = {
  'a new quick claim': [QuickClaimInHand, '43208312026000005'],
  'a returned quick claim': [QuickClaimInHand, '43208312026000004'],
  'a new adjustment': [AdjustmentInHand, '43208322026000014'],
  'an adjustment under way': [AdjustmentInHand, '43208322026000011'],
  'a returned adjustment': [AdjustmentInHand, '43208322026000010'],
} as const;

type Take = () => ClaimInHand;

interface Action {
  name: string;
  which: number;
  much: number;
}

/** What is wrong with what was submitted after these actions, if anything; null when nothing was. */
async function outcomeOf(actions: Action[], take: Take): Promise<string | null | undefined> {
  await CacheManager.openOffline().clear('harvo_offline_box');
  const claim = take();
  const dialog = vi
    .spyOn(ShowDialogPage, 'showCommonDialog')
    .mockImplementation(async (question, yes) => {
      claim.questions.push(question);
      yes();
    });
  try {
    await claim.open();
    for (const { name, which, much } of actions) await claim.actions[name]!(which, much);
    const submission = await claim.submit();
    return submission && claim.faultIn(submission);
  } finally {
    dialog.mockRestore();
  }
}

/** Leaves out whatever the fault doesn't need. */
async function shortest(actions: Action[], fault: string, take: Take): Promise<Action[]> {
  let needed = actions;
  for (const action of actions) {
    const fewer = needed.filter((other) => other !== action);
    if ((await outcomeOf(fewer, take)) === fault) needed = fewer;
  }
  return needed;
}

/** Gives the same numbers for the same seed, between 0 and 1. */
function randomFrom(seed: number): () => number {
  let state = seed * 7919;
  return () => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * 1000) / 1000;
  };
}

test.for(Object.entries(claims))(
  '%s is right whatever was corrected',
  async ([, [Claim, number]]) => {
    const gateway = await useSignedInGateway();
    await signInUser();
    const { aesKey, tokens } = gateway.state;
    const take = () => {
      Object.assign(gateway.state, createState(), { aesKey, tokens });
      gateway.requests.length = 0;
      return new Claim(number, gateway);
    };
    const names = Object.keys(take().actions);
    const faults: string[] = [];
    let refusals = 0;
    for (let seed = 1; seed <= seeds; seed++) {
      const random = randomFrom(seed);
      const actions = Array.from({ length: actionsOfSeed }, () => ({
        name: pick(names, random())!,
        which: random(),
        much: random(),
      }));
      const fault = await outcomeOf(actions, take);
      if (fault === null) refusals++;
      if (!fault) continue;
      const needed = await shortest(actions, fault, take);
      const told = needed.map(({ name, which, much }) => `${name} (${which}, ${much})`);
      faults.push(
        `seed ${seed}: ${fault} when the officer ${told.join(', ') || 'changes nothing'}`,
      );
    }
    expect(faults).toEqual([]);
    // Who is always refused can't do anything wrong.
    expect(refusals).toBeLessThan(seeds / 2);
  },
);
