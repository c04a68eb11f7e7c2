// What the households of a claim come to. Each total follows them until somebody enters another one.
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { proposeFigures } from '@/utils/filled_in';
import { NumUtil } from '@/utils/num_util';

const sources = {
  lossesnumber: 'lossquantity',
  noproductionarea: 'noproductionarea',
  disasterarea: 'disasterarea',
  affectedarea: 'affectedarea',
  deathquantity: 'deathquantity',
  killquantity: 'killquantity',
} as const;

type Total = keyof typeof sources;
type Totals = Record<Total | 'damageinsured', number | null>;
type Household = Pick<PrplvirturlitemDto, (typeof sources)[Total]>;

/** Runs when the claim has come from the gateway, which gives 0 for a total that it doesn't have. */
export function readTotals(claim: Totals, households: Household[]): void {
  for (const total of ['damageinsured', ...Object.keys(sources)] as Total[]) claim[total] ||= null;
  updateTotals(claim, households);
}

export function updateTotals(claim: Totals, households: Household[]): void {
  const totals = Object.entries(sources).map(([total, loss]) => {
    const losses = households.map((household) => household[loss]);
    return [total, losses.length ? NumUtil.sum(losses) : null];
  });
  const sums: Record<Total, number | null> = Object.fromEntries(totals);
  proposeFigures(claim, { damageinsured: households.length, ...sums });
}
