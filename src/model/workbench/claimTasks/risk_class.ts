// The class of insurance that a risk belongs to, which the first two characters of its code tell.

type RiskCode = string | null | undefined;

export const isPlanting = (riskcode: RiskCode): boolean => riskcode?.startsWith('31') ?? false;

/** Animals are counted by head, everything else by area. */
export const isLivestock = (riskcode: RiskCode): boolean => riskcode?.startsWith('32') ?? false;

export function riskClassOf(riskcode: RiskCode): string {
  if (isLivestock(riskcode)) return '养殖险';
  return isPlanting(riskcode) ? '种植险' : '森林险';
}
