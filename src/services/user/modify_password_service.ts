import {
  assistantAccount,
  type ModifyPasswordReq,
  ModifyPasswordResp,
} from '@/model/user/modify_password_resp';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../api/api';
import { netUtils } from '../api/net_utils';

export class ModifyPasswordService {
  /**
   * Changes the password of the user whose code the request names, or whose token is given; without
   * either it is the signed-in user's.
   */
  static async modifyPassword(
    request: ModifyPasswordReq,
    token: string,
  ): Promise<ModifyPasswordResp> {
    LogUtil.get().info(`修改密码请求信息：${printable(request)}`);
    if (request.userCode) return changeByCode(request, request.userCode);
    const headers = token ? { Authorization: token } : undefined;
    const { data } = await netUtils.post(Api.MODIFY_PASSWORD, request, { headers });
    LogUtil.get().info(`修改密码返回信息：${printable(data)}`);
    return ModifyPasswordResp.fromJson(data);
  }
}

async function changeByCode(request: ModifyPasswordReq, userCode: string) {
  const { data } = await (userCode.startsWith('N')
    ? netUtils.post(Api.MODIFY_PASSWORD_XIEBAO, { ...request.toJson(), ...assistantAccount })
    : netUtils.post(Api.MODIFY_PASSWORD_NOTOKEN, request));
  const reply = ModifyPasswordResp.fromJson(data);
  if (reply.rtnCode === '0000') reply.rtnMsg = '修改成功';
  return reply;
}
