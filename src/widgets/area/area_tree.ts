// The provinces with their cities and counties: loaded once a week, kept for work without a network.
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { AreaList } from '@/model/common/query_area_resp';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { reportFailure } from '@/services/api/report_failure';
import { sharedRequest } from '@/services/common/shared_request';

const dayMs = 24 * 3_600_000;

/**
 * The provinces open to the signed-in user; null when there are none to be had. A copy on the device
 * is used at once, and renewed for the next time when it has grown old.
 */
export async function getAdministrations(type: CacheType): Promise<AreaList[] | null> {
  const { usercode } = await AuthService.getUserInfo();
  const key = `${Api.GET_ADMINISTRATIONS}comLevel=3userCode=${usercode}`;
  const stored = (days: number) => CacheManager.openCache().getWithTime<string>(key, days * dayMs);
  const copy = await stored(1000);
  if (!copy) return type === CacheType.offline ? null : load(key, true);
  const isDue = type === CacheType.online ? !(await stored(7)) : type === CacheType.offline_refresh;
  if (isDue) load(key, false).catch(() => {});
  return read(JSON.parse(copy));
}

const read = (provinces: unknown[]) => provinces.map((province) => AreaList.fromJson(province));

async function load(key: string, reportErrors: boolean): Promise<AreaList[] | null> {
  const { rtnCode, listQueryRespDtoList: provinces } = await sharedRequest(key, () =>
    netUtils.get(Api.GET_ADMINISTRATIONS, { comLevel: 3 }, { showLoading: false, reportErrors }),
  );
  if (!provinces?.length) return null;
  if (rtnCode !== '0000') {
    reportFailure(Api.GET_ADMINISTRATIONS);
    return null;
  }
  CacheManager.openCache().saveWithTime(key, JSON.stringify(provinces));
  return read(provinces);
}
