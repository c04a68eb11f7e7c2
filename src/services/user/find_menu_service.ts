import { CacheManager } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { type UserSystemReq, UserSystemResp } from '@/model/user/user_system_resp';
import { type UtiMenuReqDto, UtiMenuResDto } from '@/model/user/uti_menu_res_dto';
import { minuteMs } from '@/utils/date_util';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../api/api';
import { netUtils } from '../api/net_utils';

const menuLifeMs = 30 * minuteMs;

interface FindMenuOptions {
  /** Ask the gateway even when a cached menu is young enough. */
  refresh?: boolean;
  /** Whether the user waits for it behind the overlay; nobody else is told of a failed request. */
  showLoading?: boolean;
}

export class FindMenuService {
  /** The menu tree of one system for an institution. */
  static async findMenu(
    request: UtiMenuReqDto,
    { refresh = false, showLoading = true }: FindMenuOptions = {},
  ): Promise<UtiMenuResDto> {
    LogUtil.get().info(`登录请求信息：${printable(request)}`);
    const cache = CacheManager.openCache();
    const key = `${request.queryType}${request.systemCode}${request.comCode}`;
    const cached = await cache.getWithTime<string>(key, menuLifeMs);
    if (cached && !refresh) return UtiMenuResDto.fromJson(JSON.parse(cached));

    const session = await AuthService.getToken();
    const { data } = await netUtils.post(Api.FIND_MENU, request, {
      showLoading,
      reportErrors: showLoading,
    });
    // The next user of this phone may have other rights at the same institution.
    const isCurrent = session === (await AuthService.getToken());
    if (isCurrent && data.rtnCode === '0000') cache.saveWithTime(key, JSON.stringify(data));
    LogUtil.get().info(`登录返回信息：${printable(data)}`);
    return UtiMenuResDto.fromJson(data);
  }

  /** The institutions granted to a user in one system. */
  static async findComCode(request: UserSystemReq): Promise<UserSystemResp> {
    LogUtil.get().info(`登录请求信息：${printable(request)}`);
    const { data } = await netUtils.post(Api.QUERY_COM_GRADE, request);
    LogUtil.get().info(`登录返回信息：${printable(data)}`);
    return UserSystemResp.fromJson(data);
  }
}
