import {
  type SaveRedisReq,
  SaveRedisResp,
} from '@/model/workbench/policyTasks/proposal/save_redis_req';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { reportFailure } from '../../api/report_failure';

export class SaveRedisService {
  /** Leaves the households of a proposal at the gateway; null, after a message, when it refuses. */
  static async savehouseholdRedis(request: SaveRedisReq): Promise<SaveRedisResp | null> {
    const { data } = await netUtils.post(Api.SAVE_HOUSEHOLD_REDIS, request);
    if (data?.rtnCode !== '0000') {
      reportFailure(
        Api.SAVE_HOUSEHOLD_REDIS,
        `服务异常,异常信息：${data?.rtnMsg || '保存分户失败'}`,
      );
      return null;
    }
    LogUtil.get().info(`保存分户返回信息：${printable(data)}`);
    return SaveRedisResp.fromJson(data);
  }
}
