import { AuthService } from '@/controller/session/auth_service';
import {
  type InsureManageReq,
  InsureManageResp,
} from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { isAnswer } from '../../api/report_failure';

export class QueryProposalMainDetailService {
  /** A page of the proposals of the user's institution; null, after a message, when it can't be had. */
  static async queryInsureManageReq(request: InsureManageReq): Promise<InsureManageResp | null> {
    request.comCode = (await AuthService.getUserInfo()).comCode;
    const { data } = await netUtils.post(Api.QUERY_INSURE_INFO, request, { showLoading: false });
    const isPage = isAnswer(Api.QUERY_INSURE_INFO, data, { mustBeSaid: true });
    return isPage ? InsureManageResp.fromJson(data) : null;
  }
}
