import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import type { OpenedProposal } from './load_proposal';

/** Opens the editor with copies of a new proposal and its households; gives true once saved. */
export async function openNewProposal(created: OpenedProposal): Promise<unknown> {
  const { default: InsuranceDetailPage } = await import('./insurance_detail_page');
  const screen = new ScreenRoute('', () => <InsuranceDetailPage created={created} />);
  screen.watermark = true;
  return RouterUtil.push(screen);
}
