// The server's switches, by code, for as long as the application runs.
import { CacheManager } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import type { ConfigList } from '@/model/common/config_data';
import { UserInfo } from '@/model/user/user_info';
import { safeStr } from '@/utils/json_analytic';
import { LogUtil } from '@/utils/log_util';
import { DataConfigService } from '../common/data_config_service';
import { Api } from './api';
import { inBackground, netUtils } from './net_utils';
import { withCode } from './report_failure';

type Values = Record<string, string>;

/** From the configuration list. */
let listed: Values = {};
/** The signed-in user's regional limits: "forceCheckFlag" and "limitLenth". */
let regional: Values = {};

/** The last known limits, with the user whose they are. */
const regionalKey = 'REGIONAL_LIMITS';

AuthService.signedOut.listen(() => {
  regional = {};
});

export class Config {
  /** Material types whose photos are made smaller before they are uploaded. */
  static readonly needCompressImageType = ['26', '41', '42', '48', 'Z207', 'Z092'];

  static get map(): Readonly<Values> {
    return { ...listed, ...regional };
  }

  /** The value of a code; the empty text when there is none. */
  static getConfig(code: string): string {
    return Config.map[code] ?? '';
  }

  static async initConfig(): Promise<void> {
    listed = { ...valuesOf(await DataConfigService.getConfigData()), ...listed };
  }

  /** Takes the place of what an earlier list said; an empty list changes nothing. */
  static refresh(list: ConfigList[] | null): void {
    if (list?.length) listed = valuesOf(list);
  }

  /** Loads the regional limits of the signed-in user, who goes on working meanwhile. */
  static async initConfig_gis(): Promise<void> {
    const { usercode } = await AuthService.getUserInfo();
    // Asked last, since the gateway may end the session while the record is read.
    if ((await AuthService.getToken()) === '') return;
    const box = CacheManager.open();
    const known = await box.get<{ usercode: string; limits: Values }>(regionalKey);
    if (known?.usercode === usercode) regional = known.limits;
    try {
      const { data } = await netUtils.post(Api.CHECK_BLOCK, { userCode: usercode }, inBackground);
      if (withCode(Api.CHECK_BLOCK, data).rtnCode !== '0000') return;
      const { checkUserAndBlockRegional } = UserInfo.fromJson({ isCheckBlock: data.limitFlag });
      const change = { checkUserAndBlockRegional };
      if (!(await AuthService.updateUserInfo({ usercode }, change))) return;
      regional = {
        forceCheckFlag: safeStr(data.forceCheckFlag),
        limitLenth: safeStr(data.limitLength),
      };
      await box.save(regionalKey, { usercode, limits: regional });
    } catch (error) {
      LogUtil.get().info(`Regional limits: ${error}`);
    }
  }
}

/** The first value of a code counts. */
function valuesOf(list: ConfigList[] | null): Values {
  const values: Values = {};
  for (const { configCode, configValue } of list ?? []) {
    if (configCode !== null && !(configCode in values)) values[configCode] = configValue ?? '';
  }
  return values;
}
