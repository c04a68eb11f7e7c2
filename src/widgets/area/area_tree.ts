// The provinces with their cities and counties: loaded once a week, kept for work without a network.
import { CacheManager, type CacheType } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { AreaList } from '@/model/common/query_area_resp';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { reportFailure } from '@/services/api/report_failure';
import { dayMs, storedAnswer } from '@/services/common/stored_answer';

const lifeMs = 1000 * dayMs;

/**
 * The provinces open to the signed-in user; null when there are none to be had. A copy on the device
 * is used at once, and renewed for the next time when it has grown old.
 */
export async function getAdministrations(type: CacheType): Promise<AreaList[] | null> {
  const { usercode } = await AuthService.getUserInfo();
  const key = `${Api.GET_ADMINISTRATIONS}comLevel=3userCode=${usercode}`;
  const provinces = await storedAnswer<unknown[]>(key, load, {
    type,
    cache: CacheManager.openCache(),
    ages: [lifeMs, lifeMs],
    renewAfter: 7 * dayMs,
  });
  return provinces?.map((province) => AreaList.fromJson(province)) ?? null;
}

async function load({ reportErrors }: { reportErrors: boolean }): Promise<unknown[] | null> {
  const options = { showLoading: false, reportErrors };
  const reply = await netUtils.get(Api.GET_ADMINISTRATIONS, { comLevel: 3 }, options);
  const provinces = reply.listQueryRespDtoList;
  if (!provinces?.length) return null;
  if (reply.rtnCode === '0000') return provinces;
  reportFailure(Api.GET_ADMINISTRATIONS);
  return null;
}
