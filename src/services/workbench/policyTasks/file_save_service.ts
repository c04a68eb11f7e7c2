// Which photos and documents the gateway keeps for a proposal or a claim.
import { type FileIdQueryReq, FileIdQueryResp } from '@/model/common/file_id_query';
import {
  type QueryPrplcertifyimgReq,
  QueryPrplcertifyimgResp,
} from '@/model/common/query_prplcertifyimg_resp';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { reportFailure } from '../../api/report_failure';

export class FileSaveService {
  /** The photos of a proposal. */
  static async queryFileInfo(request: FileIdQueryReq): Promise<FileIdQueryResp> {
    LogUtil.get().info(`文件查询请求信息：${printable(request)}`);
    const { data } = await netUtils.post(Api.FILE_QUERY, request);
    if (!Array.isArray(data)) reportFailure(Api.FILE_QUERY);
    return FileIdQueryResp.fromJson(data);
  }

  /** One page of the images of a claim. */
  static async queryPrplceritifyimg(
    request: QueryPrplcertifyimgReq,
    { showLoading = false } = {},
  ): Promise<QueryPrplcertifyimgResp> {
    LogUtil.get().info(`查询核赔影像资料的入参为：${printable(request)}`);
    const { data } = await netUtils.post(Api.QUER_PRP_LCERTIFY_IMG, request, { showLoading });
    if (!data) reportFailure(Api.QUER_PRP_LCERTIFY_IMG);
    return QueryPrplcertifyimgResp.fromJson(data);
  }
}
