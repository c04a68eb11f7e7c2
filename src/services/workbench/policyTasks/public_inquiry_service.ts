// Public notice of the households that a proposal insures.
import {
  type PublicInquiryListReq,
  PublicInquiryListResp,
} from '@/model/workbench/policyTasks/public_inquiry_list';
import { PublicObjectionResp, SubmitPublicityResp } from '@/model/workbench/policyTasks/publicity';
import { withQuery } from '@/platform/http';
import { Api } from '../../api/api';
import { askGateway } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';

/** Replies are handed on whatever their `rtnCode`; null, after a message, when there is none. */
export class PublicInquiryService {
  static async publicInquiryListQuery(
    request: PublicInquiryListReq,
    showLoading: boolean,
  ): Promise<PublicInquiryListResp | null> {
    const url = Api.PUBLIC_INQUIRY_LIST;
    const reply = await askGateway('公示查询列表', url, request, {
      showLoading,
      failure: '服务异常,保存失败!',
    });
    return reply && PublicInquiryListResp.fromJson(reply);
  }

  /** Starts the publicity of a proposal, also once more. */
  static async submitPublicity(proposalno: string): Promise<SubmitPublicityResp | null> {
    const url = withQuery(Api.PUBLICITY_PROCESSING, { proposalno });
    const reply = await askGateway(
      '提交投保公示',
      url,
      { proposalno },
      {
        send: () => netUtils.postNoparams(url),
        failure: '服务异常,提交失败!',
      },
    );
    return reply && SubmitPublicityResp.fromJson(reply);
  }

  static async publicObjectionQuery(publicitynumber: string): Promise<PublicObjectionResp | null> {
    const url = withQuery(Api.PUBLIC_OBJECTION, { publicitynumber });
    const reply = await askGateway(
      '公示异议查询',
      url,
      { publicitynumber },
      {
        send: () => netUtils.postNoparams(url),
        failure: '服务异常,查询失败!',
      },
    );
    return reply && PublicObjectionResp.fromJson(reply);
  }
}
