// The gateway writes them, unless the user does, and doesn't tell whose they are, nor what they are about.
// So they are never replaced unasked. Words with other figures than the compensation are asked about.
import { userAgrees } from '@/widgets/base/answer_to';

/** Where the user is told what can be done about them. */
export const noticeId = 'outdatedCalculation';

export interface Calculated {
  calculation: string | null;
  /** What the claim pays now; null until it was worked out. */
  readonly compensation: number | null;
}

export function isOutdated({ calculation, compensation }: Calculated): boolean {
  const figures = (calculation ?? '').replaceAll(/[,，]/g, '').match(/\d+(\.\d+)?/g) ?? [];
  return compensation !== null && figures.length > 0 && !figures.map(Number).includes(compensation);
}

/** Asks before outdated words are submitted. */
export async function maySubmitCalculation(claim: Calculated): Promise<boolean> {
  if (!isOutdated(claim)) return true;
  const question = `“赔款计算过程”里没有现在的赔款${claim.compensation}元，可能还是修改前的内容。确定照此提交吗？`;
  const isRight = await userAgrees(question);
  if (!isRight) {
    document.getElementById(noticeId)?.scrollIntoView({ block: 'center', behavior: 'smooth' });
  }
  return isRight;
}
