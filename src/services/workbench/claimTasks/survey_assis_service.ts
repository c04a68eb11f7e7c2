// What a survey asks and saves. Adjustment and quick claims use parts of it.
import { CacheManager } from '@/controller/cache/cache_manager';
import { Content } from '@/model/common/query_prplcertifyimg_resp';
import type {
  AppQueryByPolicynoReq,
  AppQueryByRegistnoReq,
} from '@/model/workbench/claimTasks/app_query_req';
import {
  AdviceReasonRsp,
  type CatastropheCodeReq,
  CatastropheCodeResp,
} from '@/model/workbench/claimTasks/catastrophe';
import {
  type DeletePrplcertifyimgReqDto,
  DeletePrplcertifyimgResDto,
  type SavePrplcertifyimgReqDto,
} from '@/model/workbench/claimTasks/certify_images';
import { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import { QueryInsuredInfoResq } from '@/model/workbench/claimTasks/query_insured_info_resq';
import {
  type SaveCheckToAppReq,
  SaveCheckToAppResq,
} from '@/model/workbench/claimTasks/save_check_to_app_req';
import { ProductKindBaseDto } from '@/model/workbench/policyTasks/product_kind_base_dto';
import type { Json } from '@/platform/http';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askGateway, type RecordType } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { isRefusal, readReply, succeeded } from '../../api/report_failure';
import { keyText, minuteMs, storedAnswer } from '../../common/stored_answer';

export class SurveyAssisService {
  /** The survey of a report, whatever its `rtnCode`; null, after a message, when it can't be had. */
  static queryDetialInfo(request: AppQueryByRegistnoReq): Promise<CheckResp | null> {
    return ask(CheckResp, '查询查勘详情信息', Api.QUERY_DETIAL_INFO, request);
  }

  /** Whom a policy insures, whatever the `rtnCode`; null, after a message, when that can't be had. */
  static queryInsuredInfo(request: AppQueryByPolicynoReq): Promise<QueryInsuredInfoResq | null> {
    return ask(QueryInsuredInfoResq, '查询查勘被保人信息', Api.QUERY_INSURED_INFO, request);
  }

  /** The `rtnCode` tells whether the survey is saved; null, after a message, without an answer. */
  static saveReportInfo(request: SaveCheckToAppReq): Promise<SaveCheckToAppResq | null> {
    const title = '暂存和提交查勘信息';
    // The report in it names people and their numbers, which no log may have.
    return ask(SaveCheckToAppResq, title, Api.SAVE_CHECK_INFO, request, { asked: title });
  }

  /** The causes of loss that a policy covers; null, after a message, when they can't be had. */
  static async findAdviceReason(policyno: string): Promise<AdviceReasonRsp | null> {
    const url = Api.FINDADVICEREAREASON;
    const reply = await lookUp(
      '查询出险原因',
      `${url}?policyno=${policyno}`,
      url,
      { policyno },
      isDone,
    );
    const isKnown = reply && succeeded(url, reply);
    const causes = isKnown && readReply(url, () => AdviceReasonRsp.fromJson(reply));
    return causes || null;
  }

  /** What a policy insures; null, after a message, when that can't be had. */
  static async findSurveyLoss(policyno: string): Promise<ProductKindBaseDto[] | null> {
    const url = Api.QUERY_LOSS;
    const request = { business: policyno };
    const hasSubjects = ({ list }: Json) => hasItems(list);
    const reply = await lookUp(
      '查询受损标的',
      `${url}?business=${policyno}`,
      url,
      request,
      hasSubjects,
    );
    const subjects: Json[] = hasItems(reply?.list) ? reply.list : [];
    const read = () => subjects.map((subject) => ProductKindBaseDto.fromJson(subject));
    return reply && readReply(url, read);
  }

  /**
   * The catastrophes that a loss of this cause may belong to, at its place and time; null, after a
   * message, when they can't be had.
   */
  static async findCatastropheCode(
    request: CatastropheCodeReq,
  ): Promise<CatastropheCodeResp | null> {
    const url = Api.CATASTROPHE;
    // The key goes by another endpoint than the one that is asked.
    const key = `${Api.FINDADVICEREAREASON_NEW}?req=${keyText(request.toJson())}`;
    const hasEvents = ({ content }: Json) => hasItems(content);
    const reply = await lookUp('查询巨灾信息', key, url, request, hasEvents);
    return reply && readReply(url, () => CatastropheCodeResp.fromJson(reply));
  }

  /** Files uploaded photos with a claim; gives their numbers, or null after a message. */
  static async savePrplcertifyImgList(
    request: SavePrplcertifyimgReqDto,
    { showLoading = false } = {},
  ): Promise<Content[] | null> {
    LogUtil.get().info(`上传图片${printable(request)}`);
    const { data } = await netUtils.post(Api.SAVEIMGLIST, request, { showLoading });
    if (!succeeded(Api.SAVEIMGLIST, data)) return null;
    const photos: Json[] = Array.isArray(data.materialParamList) ? data.materialParamList : [];
    return photos.map(([, serialno, fileid]) => Content.fromJson({ serialno, fileid }));
  }

  /** Takes photos away from a claim; the `rtnCode` tells whether they are gone. */
  static async prplcertifyimgDeletePrplcertityimgPageList(
    request: DeletePrplcertifyimgReqDto,
  ): Promise<DeletePrplcertifyimgResDto> {
    const { data } = await netUtils.post(Api.QUERY_DELETE_FILE, request);
    return DeletePrplcertifyimgResDto.fromJson(data);
  }
}

/** The reply as its record, a refusal too. */
async function ask<T extends RecordType>(
  type: T,
  title: string,
  url: string,
  request: object,
  options: { asked?: string } = {},
): Promise<InstanceType<T> | null> {
  const reply = await askGateway(title, url, request, { answered: `${title}：`, ...options });
  return reply && readReply(url, () => type.fromJson(reply) as InstanceType<T>);
}

/**
 * What a picker offers, which stays the same for five minutes. A refusal, which isn't an empty offer,
 * gives null after a message.
 */
async function lookUp(
  title: string,
  key: string,
  url: string,
  request: object,
  isKept: (reply: Json) => boolean,
): Promise<Json> {
  const ask = () => askGateway(title, url, request, { answered: `${title}出参` });
  const reply = await storedAnswer<Json>(key, ask, {
    cache: CacheManager.openCache(),
    ages: [5 * minuteMs],
    isKept,
  });
  return reply && !isKept(reply) && isRefusal(url, reply) ? null : reply;
}

const isDone = ({ rtnCode }: Json) => rtnCode === '0000';

const hasItems = (list: Json) => Array.isArray(list) && list.length > 0;
