import { ConfigData, type ConfigList } from '@/model/common/config_data';
import { Api } from '../api/api';
import { Env } from '../api/env';
import { netUtils } from '../api/net_utils';
import { reportFailure } from '../api/report_failure';

export class DataConfigService {
  /** The server's configuration; null when the reply has none to tell. A failure is told on request. */
  static async getConfigData({ reportErrors = false } = {}): Promise<ConfigList[] | null> {
    const configType = Env.isPro ? '禾穗通' : '禾穗通测试';
    const options = { showLoading: false, reportErrors };
    const { data } = await netUtils.post(Api.CONFIG_LIST, { configType }, options);
    const { rtnCode, rtnMsg, configList } = ConfigData.fromJson(data || {});
    if (configList || rtnCode === '0000') return configList ?? [];
    if (reportErrors) reportFailure(Api.CONFIG_LIST, rtnMsg);
    return null;
  }
}
