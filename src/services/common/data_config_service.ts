import { ConfigData, type ConfigList } from '@/model/common/config_data';
import { Api } from '../api/api';
import { Env } from '../api/env';
import { netUtils } from '../api/net_utils';

export class DataConfigService {
  /** The server's configuration; null when the reply has no body. */
  static async getConfigData(): Promise<ConfigList[] | null> {
    const configType = Env.isPro ? '禾穗通' : '禾穗通测试';
    const { data } = await netUtils.post(Api.CONFIG_LIST, { configType }, { showLoading: false });
    return data ? (ConfigData.fromJson(data).configList ?? []) : null;
  }
}
