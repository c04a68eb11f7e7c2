// Small losses that are settled in one pass.
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { succeeded } from '../../api/report_failure';

export class QuickClaimService {
  /**
   * Whether a task of this report may be worked on; the user is told when it may not, for instance
   * because the report is being settled as a quick claim.
   */
  static async checkQuickClaimExist(registno: string): Promise<boolean> {
    const { data } = await netUtils.post(Api.QUICK_CHECK, { registno, claimno: '' });
    return succeeded(Api.QUICK_CHECK, data);
  }
}
