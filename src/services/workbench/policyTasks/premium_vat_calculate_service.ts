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
    const { data } = await netUtils.post(Api.PREMIUM_VAT_CALCULATE, request);
    if (data?.rtnCode !== '0000') {
      Alert(data?.rtnMsg);
      return null;
    }
    LogUtil.get().info(`保费价税分离返回信息：${printable(data)}`);
    return readReply(Api.PREMIUM_VAT_CALCULATE, () => PremiumVatResp.fromJson(data));
  }
}
