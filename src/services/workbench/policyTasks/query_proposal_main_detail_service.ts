import { AuthService } from '@/controller/session/auth_service';
import {
  type InsureManageReq,
  InsureManageResp,
} from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { Api } from '../../api/api';
import { askPage } from '../../api/ask_gateway';
import type { Reading } from '../../api/report_failure';

export class QueryProposalMainDetailService {
  /** A page of the proposals of the user's institution; null, after a message, when it is refused. */
  static async queryInsureManageReq(
    request: InsureManageReq,
    reading?: Reading,
  ): Promise<InsureManageResp | null> {
    request.comCode = (await AuthService.getUserInfo()).comCode;
    const url = Api.QUERY_INSURE_INFO;
    const rowsOf = ({ appQueryProposalBaseInfolist: page }: InsureManageResp) => page?.content;
    return askPage(InsureManageResp, '查询投保单列表', url, request, rowsOf, reading);
  }
}
