import type { QuickClaimEditor } from './quick_claim_editor';

/**
 * Brings what is known of a loss into its quick claim. Runs once, when everything has loaded and no
 * step is shown yet.
 */
export async function startSurvey(_editor: QuickClaimEditor): Promise<void> {}
