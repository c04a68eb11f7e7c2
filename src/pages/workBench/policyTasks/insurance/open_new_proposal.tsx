import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import type { NewProposal } from './insurance_detail_page_state';

/** Opens the editor with copies of a new proposal and its households; gives true once it is saved. */
export async function openNewProposal(created: NewProposal): Promise<unknown> {
  const { default: InsuranceDetailPage } = await import('./insurance_detail_page');
  const screen = new ScreenRoute('', () => <InsuranceDetailPage created={created} />);
  screen.watermark = true;
  return RouterUtil.push(screen);
}
