/** Negative when version `a` is older than `b`, 0 when they are equal, positive when it is newer. */
export function compareVersion(a: string | null, b: string | null): number {
  if (a === b) return 0;
  const [partsA, partsB] = [a, b].map((version) => version?.split('.') ?? []);
  for (let i = 0; i < Math.min(partsA.length, partsB.length); i++) {
    const difference = whole(partsA[i]) - whole(partsB[i]);
    if (difference) return difference;
  }
  return Math.sign(partsA.length - partsB.length);
}

function whole(part: string): number {
  if (!/^\d+$/.test(part)) throw new SyntaxError(`"${part}" is no part of a version`);
  return Number(part);
}
