// What everything else needs: the settings, the databases and the boxes.
import { CacheManager } from '@/controller/cache/cache_manager';
import { loadSettings, settings } from '@/platform/settings';
import { claimDatabases } from '@/platform/sql';
import { config } from '@/services/api/env';
import { checkKey } from '@/utils/encrypt_utils';

const noStorage = '手机存储无法打开，请检查剩余空间，并允许浏览器保存本网站的数据';

/** Throws where the application can't run; the message is for the user. */
export async function prepare(): Promise<void> {
  if (!isSecureContext) throw new Error('请通过 HTTPS 地址打开禾穗通');
  const [isOnlyWindow] = await Promise.all([
    claimDatabases().catch(tell(noStorage)),
    loadSettings().then(checkKey).catch(tell('无法读取服务器设置，请检查网络')),
    CacheManager.init().catch(tell(noStorage)),
  ]);
  if (!isOnlyWindow) throw new Error('禾穗通已在另一个窗口中打开，请关闭那个窗口后重试');
  config.envStatus = settings.environment;
}

const tell = (message: string) => (cause: unknown) => {
  throw new Error(message, { cause });
};
