// Which photos and documents the gateway keeps for a proposal or a claim.
import { type FileIdQueryReq, FileIdQueryResp } from '@/model/common/file_id_query';
import {
  type QueryPrplcertifyimgReq,
  QueryPrplcertifyimgResp,
} from '@/model/common/query_prplcertifyimg_resp';
import type { FileSaveReq } from '@/model/workbench/policyTasks/file_save_req';
import type { Json } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askPage } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { noteRefusal, type Reading } from '../../api/report_failure';

/** Where a photo belongs from now on. On the claim side it names its business, too. */
interface Move {
  changetype: string;
  fileid: string;
  businessno?: string;
}

export class FileSaveService {
  /** Registers photos with a proposal, or removes them; "0000" when that was done. */
  static async fileSaveInfo(request: FileSaveReq): Promise<string | null> {
    LogUtil.get().info(`文件保存请求信息：${printable(request)}`);
    const { data } = await netUtils.post(Api.FILE_SAVE, request);
    return codeOf(Api.FILE_SAVE, data);
  }

  /** The photos of a proposal; none, after a message, when they are refused and nobody can judge that. */
  static async queryFileInfo(
    request: FileIdQueryReq,
    { showLoading = true, ...reading }: Reading & { showLoading?: boolean } = {},
  ): Promise<FileIdQueryResp> {
    LogUtil.get().info(`文件查询请求信息：${printable(request)}`);
    const { data } = await netUtils.post(Api.FILE_QUERY, request, { showLoading });
    if (Array.isArray(data)) return FileIdQueryResp.fromJson(data);
    const isEmpty = noteRefusal(Api.FILE_QUERY, data, { title: '影像资料', ...reading });
    return FileIdQueryResp.fromJson(isEmpty ? [] : null);
  }

  /** One page of the images of a claim; null, after a message, when it is refused. */
  static async queryPrplceritifyimg(
    request: QueryPrplcertifyimgReq,
    reading?: Reading,
  ): Promise<QueryPrplcertifyimgResp | null> {
    const url = Api.QUER_PRP_LCERTIFY_IMG;
    const rowsOf = ({ pageInfo }: QueryPrplcertifyimgResp) => pageInfo?.content;
    // Those on the phone show without them, and who needs them all reads them again.
    const options = { ...reading, isDispensable: !reading };
    return askPage(QueryPrplcertifyimgResp, '查询影像资料', url, request, rowsOf, options);
  }

  /** Moves photos of a proposal to other material types, and tells whether they are there. */
  static async changeMateriaType(moves: Move[]): Promise<boolean> {
    LogUtil.get().info(`修改影像资料类型入参：${printable(moves)}`);
    const { data } = await netUtils.post(Api.CHANGEMATERIATYPE, { changeMaterialDtoList: moves });
    LogUtil.get().info(`修改影像资料类型-出参：${printable(data)}`);
    return codeOf(Api.CHANGEMATERIATYPE, data) === '0000';
  }

  /** Moves images of claims to other image types, and tells whether they are there. */
  static async changePrplcerimgList(moves: Move[]): Promise<boolean> {
    LogUtil.get().info(`修改影像资料类型-理赔-入参：${printable(moves)}`);
    const { data } = await netUtils.post(Api.CHANGEPRPLIMG, {
      changePrplcertifyimgItemList: moves,
    });
    LogUtil.get().info(`修改影像资料类型-理赔-出参：${printable(data)}`);
    return codeOf(Api.CHANGEPRPLIMG, data) === '0000';
  }
}

/** The code of a reply; the user is told of any but "0000". */
function codeOf(url: string, reply: Json): string | null {
  if (!reply) LogUtil.get().info(`请求URL:${url}`);
  else if (reply.rtnCode !== '0000') Alert(reply.rtnMsg || '服务器异常');
  return reply?.rtnCode ?? null;
}
