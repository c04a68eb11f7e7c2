// Temporary records: what is noted of a proposal before it is one.
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';

const minuteMs = 60_000;
const dayMs = 24 * 60 * minuteMs;

export class TemporaryService {
  /** The core system's code of an area; null when it isn't known. */
  static async checkAdministrative(code: string, type: CacheType): Promise<string | null> {
    const cache = CacheManager.openOffline();
    const key = `administrative=${code}`;
    const maxAge = type === CacheType.offline ? 10_000 * dayMs : 5 * minuteMs;
    const stored = await cache.getWithTime<string>(key, maxAge);
    if (stored || type !== CacheType.online) return stored;

    LogUtil.get().info(`GIS行政区划与核心行政区划映射入参：${code}`);
    const address = `${Api.CHECK_ADMINIST}?administrative=${encodeURIComponent(code)}`;
    const { data } = await netUtils.post(address, {});
    LogUtil.get().info('GIS行政区划与核心行政区划映射反参：', data);
    if (!data) return null;
    if (data.rtnCode !== '0000') {
      Alert(data.rtnMsg);
      return null;
    }
    cache.saveWithTime(key, data.rtnMsg);
    return data.rtnMsg;
  }
}
