import { CacheManager } from '@/controller/cache/cache_manager';
import { type GetLocationReq, GetLocationResp } from '@/model/common/get_location_resp';
import { Api } from '../api/api';
import { netUtils } from '../api/net_utils';
import { reportFailure } from '../api/report_failure';
import { sharedRequest } from './shared_request';

const addressLifeMs = 300_000;

export class LocationService {
  /** The address of a position; null when the gateway has none, which the user is told. */
  static async getLocationService(
    request: GetLocationReq,
    { reportErrors = true } = {},
  ): Promise<GetLocationResp | null> {
    const cache = CacheManager.openCache();
    const key = request.location ?? '';
    const stored = await cache.getWithTime<string>(key, addressLifeMs);
    if (stored) return GetLocationResp.fromJson(JSON.parse(stored));

    const { data } = await sharedRequest(key, () =>
      netUtils.post(Api.GET_LOCATION, request, { showLoading: false, reportErrors }),
    );
    const answer = GetLocationResp.fromJson(data);
    if (data && (answer.rtnCode || '0000') === '0000') {
      cache.saveWithTime(key, JSON.stringify(data));
      return answer;
    }
    if (reportErrors) reportFailure(Api.GET_LOCATION);
    return null;
  }
}
