/** The median of each figure over several runs; the first one only warms up. */
export async function medians<Name extends string>(
  runs: number,
  measure: () => Promise<Record<Name, number>>,
): Promise<Record<Name, number>> {
  const figures = await measure();
  const all: Record<Name, number>[] = [];
  for (let run = 0; run < runs; run++) all.push(await measure());
  for (const name of Object.keys(figures) as Name[]) {
    const sorted = all.map((one) => one[name]).sort((a, b) => a - b);
    figures[name] = sorted[Math.floor(runs / 2)]!;
  }
  return figures;
}
