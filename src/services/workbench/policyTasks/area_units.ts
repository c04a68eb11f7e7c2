import { safeNum } from '@/utils/json_analytic';

/** How many square metres the units of areas have, by their codes. */
const squareMetres: Record<string, number> = { '1': 2000 / 3, '9': 1 };

/** An area in another unit; undefined for the same unit, and for what is counted otherwise. */
export function convertArea(area: number, from: string | null, to: string | null) {
  const [own, other] = [squareMetres[from ?? ''], squareMetres[to ?? '']];
  return own && other && own !== other ? (area * own) / other : undefined;
}

/** What each unit is insured for, where the same area is counted in another one. */
export function convertUnitAmount(amount: string | null, from: string | null, to: string | null) {
  const converted = convertArea(safeNum(amount), to, from);
  return converted === undefined ? amount : String(Number(converted.toFixed(6)));
}
