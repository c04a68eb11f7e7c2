import { RouterUtil } from '@/controller/router/router_util';
import { CaptchaImgDto } from '@/model/common/captcha_img_dto';
import { type LoginReq, LoginResp } from '@/model/user/login_resp';
import { assistantAccount } from '@/model/user/modify_password_resp';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { RegexUtil } from '@/utils/regex_util';
import { printable } from '@/utils/secrets';
import { Api } from '../api/api';
import { Config } from '../api/config';
import { netUtils } from '../api/net_utils';
import { succeeded } from '../api/report_failure';

/** The gateway's answers to a user who must choose a new password first. */
const passwordCodes = ['9844', '9846'];

const noAnswer = '网络错误，请稍后重试';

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

  /** A picture with the characters that a person reads and types before a code is sent. */
  static async getImgCaptcha(): Promise<CaptchaImgDto> {
    const url = `${Api.CAPTCHA_GEN_IMG}?expirationType=SMS`;
    const { data } = await netUtils.post(url, undefined, { showLoading: false });
    return CaptchaImgDto.fromJson(data);
  }

  /** Sends a code by text message; the record has a `captchaId` when it went out. */
  static async sendMessage(
    imgCaptchaCode: string,
    imgCaptchaId: string | null,
    phone: string,
  ): Promise<CaptchaImgDto> {
    const { data } = await netUtils.post(Api.SEND_MESSAGE, {
      systemCode: 'agricultureApp',
      expirationType: 'SMS',
      imgCaptchaCode,
      imgCaptchaId,
      phone,
      purposeCode: 'pwd_retrieve',
    });
    if (!data || !succeeded(Api.SEND_MESSAGE, data, noAnswer)) return new CaptchaImgDto();
    Alert('验证码已发送');
    return CaptchaImgDto.fromJson(data);
  }

  /** Whether the mobile number is that of the account. */
  static async checkUserCode(userCode: string, phone: string): Promise<boolean> {
    const { accountType } = assistantAccount;
    const { data } = await netUtils.post(Api.CHECK_CODE, { accountType, phone, userCode });
    return succeeded(Api.CHECK_CODE, data, noAnswer);
  }

  /** Sets a new password, for which a code that was sent to the user's phone stands up. */
  static async resetPwd(body: Record<string, unknown>): Promise<boolean> {
    const { data } = await netUtils.post(Api.MODIFY_PASSWORD_NOTOKEN, body);
    return succeeded(Api.MODIFY_PASSWORD_NOTOKEN, data, noAnswer);
  }
}

const changePassword = (parameter: Record<string, unknown>) =>
  RouterUtil.navigateWithParameter('/modifePassword/', JSON.stringify(parameter), {
    needToken: false,
  });

const refusal = (rtnMsg: string | null) => LoginResp.with({ rtnMsg });
