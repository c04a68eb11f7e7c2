// What the households of a claim come to. Each total follows them until somebody enters another one.
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { propose } from '@/utils/filled_in';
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
  propose(claim, { damageinsured: households.length });
  for (const total of Object.keys(sources) as Total[]) {
    const losses = households.map((household) => household[sources[total]]);
    const sum = losses.length ? NumUtil.sum(losses) : null;
    propose(claim, { [total]: sum } as Partial<Totals>);
  }
}
