/** Whether a risk insures animals, whose losses are counted by head and not by area. */
export const isLivestock = (riskcode: string | null | undefined): boolean =>
  riskcode?.startsWith('32') ?? false;
