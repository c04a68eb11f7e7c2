// Codes by text message, with which policyholders confirm their proposals.
import {
  type GetIssueCodeReq,
  GetIssueCodeResp,
  type SaveIssueCodeReq,
  SaveIssueCodeResp,
} from '@/model/workbench/policyTasks/issue_code';
import {
  type QueryListToVerificationReq,
  QueryListToVerificationResp,
} from '@/model/workbench/policyTasks/notes_verification_list';
import {
  type GetReadrecordReq,
  GetReadrecordResp,
} from '@/model/workbench/policyTasks/read_record';
import { withQuery } from '@/platform/http';
import { Api } from '../../api/api';
import { askGateway } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { reportFailure } from '../../api/report_failure';

/** Replies are handed on whatever their `rtnCode`; null, after a message, when there is none. */
export class NotesVerificationService {
  static async queryListToVerification(
    request: QueryListToVerificationReq,
  ): Promise<QueryListToVerificationResp | null> {
    const answered = '查询短信验证列表的返回信息：';
    const url = Api.QUERY_LIST_TO_VERIFICATION;
    const reply = await askGateway('查询短信验证列表', url, request, { answered });
    return reply && QueryListToVerificationResp.fromJson(reply);
  }

  /** Sends the codes. */
  static async getIssueCode(request: GetIssueCodeReq): Promise<GetIssueCodeResp | null> {
    const reply = await askGateway('发送验证码', Api.GET_ISSUE_CODE, request);
    return reply && GetIssueCodeResp.fromJson(reply);
  }

  /** Checks a code. */
  static async saveIssueCode(request: SaveIssueCodeReq): Promise<SaveIssueCodeResp | null> {
    const reply = await askGateway('发送验证码', Api.SAVE_ISSUE_CODE, request);
    return reply && SaveIssueCodeResp.fromJson(reply);
  }

  /** What a policyholder has read; null, after a message, when that can't be had. */
  static async getReadRecord(request: GetReadrecordReq): Promise<GetReadrecordResp | null> {
    const url = withQuery(Api.QUERY_READ_RECORD, { proposalno: request.proposalno ?? '' });
    const send = () => netUtils.postNoparams(url);
    const reply = await askGateway('条款阅读情况查询', url, request, { send });
    // The records come as a bare list, a refusal doesn't.
    if (Array.isArray(reply)) return GetReadrecordResp.fromJson({ ResponseMaterialDto: reply });
    if (reply) reportFailure(url, reply.rtnMsg);
    return null;
  }
}
