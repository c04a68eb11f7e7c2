import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { type QueryAreaReq, QueryAreaResp } from '@/model/common/query_area_resp';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { Api } from '../api/api';
import { netUtils } from '../api/net_utils';
import { reportFailure } from '../api/report_failure';
import { sharedRequest } from './shared_request';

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
    const cache = CacheManager.openCache();
    const key = `${Api.QUERY_INSURE_AREA}codeType=${codeType}upperCode=${upperCode}`;
    const stored = await cache.get<string>(key);
    if (stored) return QueryAreaResp.fromJson(JSON.parse(stored));
    if (type === CacheType.offline) {
      Alert('该区域离线数据检查失败，请先在联网环境下载相应离线数据');
      return null;
    }

    const { data } = await sharedRequest(key, () =>
      netUtils.post(Api.QUERY_INSURE_AREA, request, { showLoading }),
    );
    // A refusal comes as an object. Stored, it would stand for the areas from then on.
    if (!Array.isArray(data)) {
      reportFailure(Api.QUERY_INSURE_AREA);
      return null;
    }
    LogUtil.get().info('保单列表查询返回参数：', data);
    cache.save(key, JSON.stringify(data));
    return QueryAreaResp.fromJson(data);
  }
}
