// What is insured in one unit, and its sum per unit, given in another one.
//
// A running metre, a tree or a pot has no area. Each counts as one of the usual unit of its risk, so that
// the same things are insured for the same money whatever they are counted in.
import { safeNum } from '@/utils/json_analytic';

/** How many square metres the units of areas have, by their codes. */
const squareMetres: Record<string, number> = { '1': 2000 / 3, '9': 1 };

const ratio = (from: string | null, to: string | null, usual: string | null | undefined) => {
  const [own, other] = [from, to].map(
    (unit) => squareMetres[unit ?? ''] ?? squareMetres[usual ?? ''],
  );
  return own && other ? own / other : 1;
};

/** A quantity in another unit, so exact that it is insured for the same money to the cent. */
export function convertArea(
  area: number,
  from: string | null,
  to: string | null,
  usual?: string | null,
): number {
  const factor = ratio(from, to, usual);
  return factor === 1 ? area : Number((area * factor).toFixed(6));
}

/** What each unit is insured for, where the same is counted in another one. */
export function convertUnitAmount(
  amount: string | null,
  from: string | null,
  to: string | null,
  usual?: string | null,
) {
  const factor = ratio(to, from, usual);
  return factor === 1 ? amount : String(Number((safeNum(amount) * factor).toFixed(6)));
}
