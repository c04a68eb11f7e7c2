import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { type QueryAreaReq, QueryAreaResp } from '@/model/common/query_area_resp';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { Api } from '../api/api';
import { netUtils } from '../api/net_utils';
import { reportFailure } from '../api/report_failure';
import { anyAge, storedAnswer } from './stored_answer';

export class QueryAreaService {
  /**
   * The areas directly below another. What was looked up once stays on the device until sign-out;
   * null when there is no answer, which the user has been told.
   */
  static async queryAreaInfo(
    request: QueryAreaReq,
    {
      type = CacheType.online,
      showLoading = true,
    }: { type?: CacheType; showLoading?: boolean } = {},
  ): Promise<QueryAreaResp | null> {
    LogUtil.get().info('保单投保区域请求信息：', request.toJson());
    const { codeType, upperCode } = request;
    const areas = await storedAnswer(
      `${Api.QUERY_INSURE_AREA}codeType=${codeType}upperCode=${upperCode}`,
      async (options) => {
        const { data } = await netUtils.post(Api.QUERY_INSURE_AREA, request, {
          showLoading,
          ...options,
        });
        LogUtil.get().info('保单列表查询返回参数：', data);
        // A refusal comes as an object. Stored, it would stand for the areas from then on.
        if (Array.isArray(data)) return data;
        reportFailure(Api.QUERY_INSURE_AREA, data?.rtnMsg);
        return null;
      },
      { type, cache: CacheManager.openCache(), ages: [anyAge], isTimed: false },
    );
    if (!areas && type === CacheType.offline) {
      Alert('该区域离线数据检查失败，请先在联网环境下载相应离线数据');
    }
    return areas && QueryAreaResp.fromJson(areas);
  }
}
