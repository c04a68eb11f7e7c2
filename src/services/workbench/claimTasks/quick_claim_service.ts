// Small losses that are settled in one pass.
import { CacheManager } from '@/controller/cache/cache_manager';
import { Content } from '@/model/common/query_prplcertifyimg_resp';
import { entriesOf } from '@/model/json_record';
import type {
  DeletePrplcertifyimgReqDto,
  SavePrplcertifyimgReqDto,
} from '@/model/workbench/claimTasks/certify_images';
import { PageInfoQuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import { SaveQuickClaimReqDto } from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import type { Json } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { Api } from '../../api/api';
import { askGateway, askPage, askSucceeding } from '../../api/ask_gateway';
import { isPage, noteRefusal, type Reading, readReply } from '../../api/report_failure';
import { minuteMs } from '../../common/stored_answer';

export class QuickClaimService {
  /**
   * Whether a task of this report may be worked on; the user is told when it may not, for instance
   * because the report is being settled as a quick claim.
   */
  static async checkQuickClaimExist(registno: string, isDispensable = false): Promise<boolean> {
    const request = { registno, claimno: '' };
    const options = { isDispensable };
    return (await askSucceeding('校验小额快赔', Api.QUICK_CHECK, request, options)) !== null;
  }

  /** A page of the work list; null, after a message, when it is refused. */
  static async queryQuickClaimList(
    query: object,
    reading?: Reading,
  ): Promise<PageInfoQuickClaimQueryRespDto | null> {
    const url = Api.QUICK_LIST;
    const type = PageInfoQuickClaimQueryRespDto;
    return askPage(type, '小额快赔列表查询', url, query, ({ content }) => content, reading);
  }

  /**
   * What was saved of a claim, which is an empty record when there is nothing yet; null, after a message,
   * without an answer.
   */
  static async queryQuickClaim(
    registno: string,
    reading?: Reading,
  ): Promise<SaveQuickClaimReqDto | null> {
    const url = Api.QUICK_QUERY;
    const reply = await askGateway('查询小额快赔信息', url, { registno });
    const claim = reply && readReply(url, () => SaveQuickClaimReqDto.fromJson(reply));
    if (!claim || reply.rtnCode === '0000') return claim;
    noteRefusal(url, reply, { title: '已保存的快赔信息', ...reading });
    return SaveQuickClaimReqDto.with({
      prplQuickClaimPaymentDtos: [],
      prplQuickHouseHoldDtos: [],
      prplQuickLossDtos: [],
    });
  }

  /** What a policy has paid before: `historypaytime` times, `historysumpay` together. */
  static async queryHistoryClaimInfo(
    policyno: string,
    registno: string,
  ): Promise<Record<string, Json>> {
    const request = { policyno, registno };
    return (await askSucceeding('查询历史赔付信息', Api.QUICK_HISTORY, request)) ?? {};
  }

  /** Null, after a message, when the reply doesn't tell. */
  static async saveQuickClaim(claim: SaveQuickClaimReqDto): Promise<boolean | null> {
    const reply = await askGateway('保存小额快赔信息', Api.QUICK_SAVE, claim);
    if (reply && reply.rtnCode !== '0000') Alert(reply.rtnMsg || '服务异常!', 3);
    return reply && reply.rtnCode === '0000';
  }

  /** Moves a saved claim on, and has the gateway verify it. */
  static async saveQuickClaimWorkFlow(step: object): Promise<boolean> {
    return (await askSucceeding('小额快赔工作流流转', Api.QUICK_WORKFLOW, step)) !== null;
  }

  static async giveUpQuickClaim(request: object): Promise<boolean> {
    const options = { showLoading: false };
    return (await askSucceeding('放弃小额快赔', Api.QUICK_GIVEUP, request, options)) !== null;
  }

  /** Why the gateway didn't pass a claim; the empty text when it doesn't say, or after a message. */
  static async queryFailReason(policyno: string, registno: string): Promise<string> {
    const cache = CacheManager.openCache();
    const key = reasonKey(policyno, registno);
    const copy = await cache.getWithTime<string>(key, 5 * minuteMs);
    if (copy) return copy;
    const request = { policyno, registno };
    const reply = await askSucceeding('查询自动核赔失败原因', Api.QUICK_FAILREASON, request);
    const reason: string = reply?.rtnMsg ?? '';
    if (reason) await cache.saveWithTime(key, reason);
    return reason;
  }

  /** For a claim that is verified anew. */
  static forgetFailReason(policyno: string, registno: string): Promise<void> {
    return CacheManager.openCache().delete(reasonKey(policyno, registno));
  }

  /** The photos of a claim; null, after a message, when they are refused. */
  static async queryQuickClaimImage(
    registno: string,
    reading?: Reading,
  ): Promise<Content[] | null> {
    const url = Api.QUICK_IMAGES;
    const reply = await askGateway('查询小额快赔影像', url, { registno });
    const photos = entriesOf(reply?.prplQuickcertifyimgDtos);
    if (!isPage(url, reply, photos, { title: '影像资料', ...reading })) return null;
    return readReply(url, () => photos.map((photo) => Content.fromJson(photo)));
  }

  /** Files uploaded photos with a claim; gives their numbers, or null after a message. */
  static async savePrplcertifyImgList(
    request: SavePrplcertifyimgReqDto,
  ): Promise<Content[] | null> {
    const reply = await askSucceeding('保存小额快赔影像', Api.QUICK_SAVE_IMAGES, request);
    if (!reply) return null;
    const photos: Json[] = reply.materialParamList ?? [];
    return photos.map(([, serialno, fileid]) => Content.fromJson({ serialno, fileid }));
  }

  static async deleteImages(request: DeletePrplcertifyimgReqDto): Promise<boolean> {
    const reply = await askGateway('删除小额快赔影像', Api.QUICK_DELETE_IMAGES, request);
    return reply?.rtnCode === '0000';
  }
}

const reasonKey = (policyno: string, registno: string) => `${policyno}-${registno}`;
