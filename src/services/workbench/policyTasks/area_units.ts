/** How many square metres the units of areas have, by their codes. */
const squareMetres: Record<string, number> = { '1': 2000 / 3, '9': 1 };

/** An area in another unit; undefined for the same unit, and for what is counted otherwise. */
export function convertArea(area: number, from: string | null, to: string | null) {
  const [own, other] = [squareMetres[from ?? ''], squareMetres[to ?? '']];
  return own && other && own !== other ? (area * own) / other : undefined;
}
