import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';

/** Tells the user that the gateway answered without doing what was asked, in its own words if it has any. */
export function reportFailure(url: string, message?: string | null): void {
  Alert(message || '服务异常!');
  LogUtil.get().info(`请求URL:${url}`);
}
