/** The shortest of several runs for each time, since a pause of the machine only adds. */
export async function shortestTimes<Name extends string>(
  runs: number,
  measure: () => Promise<Record<Name, number>>,
): Promise<Record<Name, number>> {
  const shortest = await measure();
  for (let run = 1; run < runs; run++) {
    const times = await measure();
    for (const name of Object.keys(times) as Name[]) {
      shortest[name] = Math.min(shortest[name], times[name]);
    }
  }
  return shortest;
}
