// Public notice of the households that a proposal insures.
import {
  type PublicInquiryListReq,
  PublicInquiryListResp,
} from '@/model/workbench/policyTasks/public_inquiry_list';
import { PublicObjectionResp, SubmitPublicityResp } from '@/model/workbench/policyTasks/publicity';
import { withQuery } from '@/platform/http';
import { Api } from '../../api/api';
import { askGateway, askPage } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';

/** Other replies are handed on whatever their `rtnCode`; null, after a message, when there is none. */
export class PublicInquiryService {
  /** A page of the list; null, after a message, when it is refused. */
  static publicInquiryListQuery(
    request: PublicInquiryListReq,
  ): Promise<PublicInquiryListResp | null> {
    const url = Api.PUBLIC_INQUIRY_LIST;
    const rowsOf = ({ publicityQueryListRespDtoPageInfo: page }: PublicInquiryListResp) =>
      page?.content;
    const options = { failure: '服务异常,保存失败!' };
    return askPage(PublicInquiryListResp, '公示查询列表', url, request, rowsOf, options);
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
