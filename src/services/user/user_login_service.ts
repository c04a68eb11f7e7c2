import { RouterUtil } from '@/controller/router/router_util';
import { type LoginReq, LoginResp } from '@/model/user/login_resp';
import { LogUtil } from '@/utils/log_util';
import { RegexUtil } from '@/utils/regex_util';
import { printable } from '@/utils/secrets';
import { Api } from '../api/api';
import { Config } from '../api/config';
import { netUtils } from '../api/net_utils';

/** The gateway's answers to a user who must choose a new password first. */
const passwordCodes = ['9844', '9846'];

export class UserLoginService {
  /** Signs in the insurer's own staff. */
  static async login(request: LoginReq): Promise<LoginResp> {
    LogUtil.get().info(`登录请求信息：${printable(request)}`);
    const { data } = await netUtils.post(Api.LOGIN, request);
    LogUtil.get().info(`登录返回信息：${printable(data)}`);
    return UserLoginService.admit(data, request.account ?? '', request.password ?? '');
  }

  /** Signs in an assisting agent. */
  static async loginCooperator(accCode: string, password: string): Promise<LoginResp> {
    const { data } = await netUtils.post(Api.LOGIN_XIEBAO, { accCode, password });
    return UserLoginService.admit(data, accCode, password);
  }

  /** Sends a user whose password must change to the page for it; that user isn't signed in. */
  private static admit(reply: unknown, account: string, password: string): LoginResp {
    const answer = LoginResp.fromJson(reply);
    const isWeak =
      !RegexUtil.isLegalPassword(password) && Config.getConfig('PASSWORD_FLAG') === '1';
    if (isWeak && answer.rtnCode === '0000') {
      changePassword({ token: answer.token });
      return refusal('密码强度过低，根据监管要求，请重置密码');
    }
    if (passwordCodes.includes(answer.rtnCode ?? '')) {
      changePassword({ userCode: account });
      return refusal(answer.rtnMsg);
    }
    return answer;
  }
}

const changePassword = (parameter: Record<string, unknown>) =>
  RouterUtil.navigateWithParameter('/modifePassword/', JSON.stringify(parameter), {
    needToken: false,
  });

const refusal = (rtnMsg: string | null) => Object.assign(new LoginResp(), { rtnMsg });
