// How the compensation of a claim was calculated, in words.
//
// The gateway writes them from the figures that it has, unless the user does, and doesn't tell whose they
// are. Either way they are about one compensation, and must not go out with another one unnoticed.
import { assign } from '@/utils/assign';
import { propose } from '@/utils/filled_in';
import { answerTo } from '@/widgets/base/answer_to';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';

export interface Calculated {
  calculation: string | null;
  /** The compensation that the words are about. */
  calculatedFor: number | null;
  /** What the claim pays now. */
  readonly compensation: number;
}

/**
 * Takes the words of a claim that was opened. Before its first calculation only the gateway can have
 * written them, about the loss that was reported; later `reported` is null.
 */
export function takeCalculation(
  claim: Calculated,
  calculation: string | null,
  reported: number | null,
): void {
  const words = { calculation, calculatedFor: reported ?? claim.compensation };
  assign(claim, words);
  if (reported !== null) propose(claim, words);
}

/** Drops words of the gateway's that no longer fit. It writes others where there are none. */
export function updateCalculation(claim: Calculated): void {
  const { compensation, calculatedFor } = claim;
  if (compensation !== calculatedFor) {
    propose(claim, { calculation: '', calculatedFor: compensation });
  }
}

export const isOutdated = ({ calculation, calculatedFor, compensation }: Calculated): boolean =>
  Boolean(calculation) && calculatedFor !== compensation;

/** Asks before outdated words are submitted. */
export const maySubmitCalculation = async (claim: Calculated): Promise<boolean> =>
  !isOutdated(claim) || (await ask(claim, '确定提交吗？'));

/** Runs before a draft is saved: once stored, outdated words would pass for those of what is paid now. */
export async function offerNewCalculation(claim: Calculated): Promise<void> {
  if (isOutdated(claim) && (await ask(claim, '是否清空并由系统重新生成？'))) {
    assign(claim, { calculation: '', calculatedFor: claim.compensation });
  }
}

async function ask({ calculatedFor, compensation }: Calculated, what: string): Promise<boolean> {
  const question = `赔款计算过程针对的是赔款${calculatedFor}元，现为${compensation}元，${what}`;
  const answer = await answerTo((yes) => ShowDialogPage.showCommonDialog(question, yes));
  return answer === true;
}
