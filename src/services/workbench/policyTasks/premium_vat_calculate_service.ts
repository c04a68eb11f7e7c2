import {
  type PremiumVatReq,
  PremiumVatResp,
} from '@/model/workbench/policyTasks/proposal/premium_vat_req';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { readReply } from '../../api/report_failure';

export class PremiumVatCalculateService {
  /** Splits the tax off a premium; null, after a message, when the gateway refuses. */
  static async premiumVatCalculate(request: PremiumVatReq): Promise<PremiumVatResp | null> {
    LogUtil.get().info(`保费价税分离请求信息：${printable(request)}`);
    const reply = await netUtils.post(Api.PREMIUM_VAT_CALCULATE, request, { dealResponse: true });
    if (reply.rtnCode !== '0000') {
      Alert(reply.rtnMsg);
      return null;
    }
    LogUtil.get().info(`保费价税分离返回信息：${printable(reply)}`);
    return readReply(Api.PREMIUM_VAT_CALCULATE, () => PremiumVatResp.fromJson(reply));
  }
}
