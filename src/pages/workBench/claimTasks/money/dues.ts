// What the households of a claim are due.
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { NumUtil } from '@/utils/num_util';

/** What a payment has to have for somebody to get it. */
export type Due = Pick<
  PrplclaimpaymentDto,
  'serialno' | 'payfeename' | 'identifytype' | 'identifynumber' | 'accountcode' | 'payreffee'
>;

type Person = Pick<Due, 'payfeename' | 'identifynumber'>;

/** Tells people apart: two farmers may have the same name. */
export const personOf = ({ identifynumber, payfeename }: Person): string =>
  (identifynumber || payfeename || '').toUpperCase();

/** Tells apart who is paid, and into which account. */
export const payeeOf = (due: Person & Pick<Due, 'accountcode'>): string =>
  `${personOf(due)} ${due.accountcode ?? ''}`;

type Line = Pick<PrpllossDto, 'kindcode' | 'itemcode'>;

const thingOf = ({ kindcode, itemcode }: Line) => `${kindcode ?? ''} ${itemcode ?? ''}`;

/** What these lines are about: things, and the coverages that they fall under. */
export const insuredThings = (lines: Line[]): string =>
  [...new Set(lines.map(thingOf))].sort().join();

/** A claim, as far as it tells what was lost. */
export interface Losing {
  readonly households: PrplvirturlitemDto[] | null;
  readonly losses: PrpllossDto[] | null;
}

/** One for each household: its share of what is paid for the thing that it has lost, or its loss until that is known. */
export function duesOf(claim: Losing): Due[] {
  const households = claim.households ?? [];
  const things = lossesByThing(claim);
  // Each gets what is due to all up to it, less what the others get: so no cent is left over.
  const together = [
    0,
    ...households.map((_, place) => paidOf(households.slice(0, place + 1), things)),
  ];
  return households.map((household, place) => ({
    serialno: String(place),
    payfeename: household.familyname,
    identifytype: household.identifytype,
    identifynumber: household.identifynumber,
    accountcode: household.cardnumber,
    payreffee:
      household.lossamount === null
        ? null
        : NumUtil.sumCents([together[place + 1]!, -together[place]!]),
  }));
}

/** What is paid for the losses of these households. */
function paidOf(
  households: PrplvirturlitemDto[],
  things: ReturnType<typeof lossesByThing>,
): number {
  const parts = things.map(({ isOfThing, lost, verified, paid, isPaidOut }) => {
    const part = lossOf(households.filter(isOfThing));
    if (paid === null) return part;
    // Nobody gets what was verified, or is paid, beyond their losses.
    const whole = isPaidOut ? lost : Math.max(lost, verified, paid);
    return whole ? NumUtil.sumDec([part]).times(paid).div(whole).toNumber() : 0;
  });
  return NumUtil.sumCents(parts);
}

const lossOf = (lines: PrplvirturlitemDto[]) =>
  NumUtil.sum(lines.map(({ lossamount }) => lossamount));

/** What the households have lost of each thing. */
function lossesByThing(claim: Losing) {
  const [households, losses] = [claim.households ?? [], claim.losses ?? []];
  const things = new Set([...losses, ...households].map(thingOf));
  return [...things].map((thing) => {
    const isOfThing = (line: Line) => thingOf(line) === thing;
    const [rows, lines] = [losses.filter(isOfThing), households.filter(isOfThing)];
    const lost = lossOf(lines);
    const amounts = rows.flatMap(({ sumrealpay }) => sumrealpay ?? []);
    const paid = amounts.length > 0 ? NumUtil.sum(amounts) : null;
    return {
      isOfThing,
      name: nameOf(rows, losses, lines[0]),
      lost,
      verified: NumUtil.sum(rows.map(({ sumloss }) => sumloss)),
      /** Null until it was worked out. */
      paid,
      /** What households get may also have been entered as their loss, each to the cent. */
      isPaidOut: paid !== null && Math.abs(lost - paid) < 0.01 * lines.length,
    };
  });
}

/** With the coverage where another one insures a thing of the same name. */
function nameOf(rows: PrpllossDto[], losses: PrpllossDto[], line?: PrplvirturlitemDto): string {
  const name = rows[0]?.lossname ?? line?.itemdetailname ?? '';
  const isShared = losses.some((row) => !rows.includes(row) && row.lossname === name);
  return name + (isShared && line?.kindname ? `（${line.kindname}）` : '');
}

/**
 * Says which losses were verified otherwise than the households have them by now. While losses are being entered, one
 * that isn't verified yet doesn't count.
 */
export const outdatedLosses = (claim: Losing, isEntered = true): string =>
  lossesByThing(claim)
    .filter(
      ({ lost, verified, isPaidOut }) => (verified || isEntered) && lost !== verified && !isPaidOut,
    )
    .map(
      ({ name, lost, verified }) =>
        `${name}的核定损失为${verified}元，出险分户的赔付金额合计${lost}元`,
    )
    .join('；\n');

/** One for all households of the same payee, or of the same person. */
export function mergeDues(dues: Due[], keyOf: (due: Due) => string): Due[] {
  const merged = new Map<string, Due>();
  for (const due of dues) {
    const first = merged.get(keyOf(due));
    if (first) first.payreffee = NumUtil.sum([first.payreffee, due.payreffee]);
    else merged.set(keyOf(due), { ...due });
  }
  return [...merged.values()];
}
