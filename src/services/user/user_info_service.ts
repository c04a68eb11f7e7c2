// What a signed-in user may do: the record, the institutions and the menu rights.
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { UserSystemReq } from '@/model/user/user_system_resp';
import { type Data, UtiMenuReqDto } from '@/model/user/uti_menu_res_dto';
import { safeStr } from '@/utils/json_analytic';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../api/api';
import { Config } from '../api/config';
import { netUtils } from '../api/net_utils';
import { FindMenuService } from './find_menu_service';

/** What the gateway's answer gives the user record. */
const userKeys = [
  ...['userCode', 'userName', 'comCode', 'comName', 'makeCom', 'makeComName', 'mobile'],
  ...['rtnCode', 'rtnMsg'],
];

/** The systems whose institutions a user may work for. */
const grantSystems = ['proposal-web', 'claimI', 'underwriting-web'];

/** A further system's menu is asked for when one of these rights is held. */
const furtherMenus = [
  { systemCode: 'proposal-web', opensWith: ['management-web02'] },
  { systemCode: 'underwriting-web', opensWith: ['management-web07'] },
  { systemCode: 'claimI', opensWith: ['management-web20', 'management-web21'] },
];

export class UserInfoService {
  /**
   * Loads and stores the record of the user who has just signed in, with institutions and rights.
   * Where the gateway knows no such user, the record has no `usercode` and nothing is stored.
   */
  static async getUserInfo(userCode: string): Promise<UserInfo> {
    LogUtil.get().info(`获取用户请求信息：${userCode}`);
    const { data } = await netUtils.postNoparams(Api.QUERY_USER);
    LogUtil.get().info(`获取用户返回信息：${printable(data)}`);
    const known = userKeys
      .filter((key) => (data?.[key] ?? null) !== null)
      .map((key) => [key, safeStr(data[key])]);
    const user = UserInfo.fromJson({
      ...UserInfo.signedOut().toJson(),
      ...Object.fromEntries(known),
    });
    if (!user.usercode) return user;

    user.loginFlag = true;
    await UserInfoService.addInstitutions(user, userCode);
    await AuthService.saveUserInfo(user);
    await UserInfoService.getWorkbenchMenu(user.comCode ?? '', { refresh: true });
    Config.initConfig_gis();
    return user;
  }

  private static async addInstitutions(user: UserInfo, userCode: string): Promise<void> {
    let granted: { code: string; name: string }[] = [];
    for (const systemCode of grantSystems) {
      const request = UserSystemReq.with({ systemCode, userCode });
      const { rtnCode, data } = await FindMenuService.findComCode(request);
      if (rtnCode !== '0000') continue;
      const institutions = data ?? [];
      granted.push(
        ...institutions.map(({ comCode, comName }) => ({
          code: comCode ?? '',
          name: comName ?? '',
        })),
      );
      if (systemCode !== 'proposal-web') granted = withoutRepeats(granted);
      if (!institutions[0]) continue;
      user.comCode = institutions[0].comCode;
      user.comName = institutions[0].comName;
      user.comCodeList = granted.map(({ code }) => code);
      user.comNameList = granted.map(({ name }) => name);
    }
  }

  /** Loads the menu rights at an institution into the stored user record. */
  static async getWorkbenchMenu(
    comCode: string,
    { refresh = false, showLoading = true } = {},
  ): Promise<void> {
    if (comCode === '') return;
    const user = await AuthService.getUserInfo();
    const names: string[] = [];
    const ids: string[] = [];
    let refused = false;
    const load = async (systemCode: string) => {
      const request = UtiMenuReqDto.with({ comCode, queryType: '1', systemCode });
      const { data, rtnCode } = await FindMenuService.findMenu(request, { refresh, showLoading });
      if (data?.length) UserInfoService.getMenu(data, names, ids);
      else if (rtnCode !== '0000') refused = true;
    };

    await load('management-web');
    for (const { systemCode, opensWith } of furtherMenus) {
      if (opensWith.some((id) => ids.includes(id))) await load(systemCode);
    }
    // Rights that are known don't vanish because the gateway had a bad moment.
    if (refused && user.menuIdList?.length) return;
    await AuthService.updateUserInfo(
      { usercode: user.usercode, comCode },
      { menuCNameList: names, menuIdList: ids },
    );
  }

  /** Adds the tree's menus to the two lists, each id once. */
  static getMenu(nodes: Data[], names: string[], ids: string[]): void {
    for (const { menuCName, menuId, children } of nodes) {
      const id = menuId ?? '';
      if (!ids.includes(id)) {
        names.push(menuCName ?? '');
        ids.push(id);
      }
      UserInfoService.getMenu(children ?? [], names, ids);
    }
  }
}

const withoutRepeats = <T extends { code: string }>(list: T[]) =>
  list.filter(({ code }, index) => list.findIndex((other) => other.code === code) === index);
