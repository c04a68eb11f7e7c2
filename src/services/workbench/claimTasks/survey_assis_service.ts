// What a survey asks and saves. Adjustment and quick claims use parts of it.
import { CacheManager } from '@/controller/cache/cache_manager';
import { Content } from '@/model/common/query_prplcertifyimg_resp';
import { entriesOf } from '@/model/json_record';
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
import { askContents, askGateway, askRecord, type RecordType } from '../../api/ask_gateway';
import { type CallOptions, inBackground, netUtils } from '../../api/net_utils';
import { type Reading, readReply, succeeded } from '../../api/report_failure';
import { keyText, minuteMs, storedAnswer } from '../../common/stored_answer';

export class SurveyAssisService {
  /**
   * The survey of a report, which is an empty record when there is none yet; null, after a message, when
   * there is no answer.
   */
  static queryDetialInfo(
    request: AppQueryByRegistnoReq,
    reading?: Reading & { isDispensable?: boolean },
  ): Promise<CheckResp | null> {
    const title = '查询查勘详情信息';
    const options = { answered: `${title}：`, ...reading };
    return askContents(CheckResp, title, Api.QUERY_DETIAL_INFO, request, options);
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
    const reply = await askForCauses(policyno);
    const isKnown = reply && succeeded(url, reply);
    const causes = isKnown && readReply(url, () => AdviceReasonRsp.fromJson(reply));
    return causes || null;
  }

  /** What a policy insures; null, after a message, when that can't be had. */
  static async findSurveyLoss(policyno: string): Promise<ProductKindBaseDto[] | null> {
    const url = Api.QUERY_LOSS;
    const reply = await askForSubjects(policyno);
    const subjects = entriesOf(reply?.list);
    if (!reply || (subjects.length === 0 && !succeeded(url, reply))) return null;
    return readReply(url, () => subjects.map((subject) => ProductKindBaseDto.fromJson(subject)));
  }

  /** Fetches the causes and subjects of a policy for when there is no signal. */
  static async keepChoices(policyno: string): Promise<void> {
    await Promise.all([
      askForCauses(policyno, inBackground),
      askForSubjects(policyno, inBackground),
    ]);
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
    const reply = await askForChoices('查询巨灾信息', key, url, request, hasEvents);
    if (!reply || (!hasEvents(reply) && !succeeded(url, reply))) return null;
    return readReply(url, () => CatastropheCodeResp.fromJson(reply));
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

const ask = <T extends RecordType>(
  type: T,
  title: string,
  url: string,
  request: object,
  options: { asked?: string } = {},
) => askRecord(type, title, url, request, { answered: `${title}：`, ...options });

/** What a picker offers stays the same for five minutes, and longer when the gateway can't be asked. */
const askForChoices = (
  title: string,
  key: string,
  url: string,
  request: object,
  isKept: (reply: Json) => boolean,
  options?: CallOptions,
): Promise<Json> =>
  storedAnswer<Json>(
    key,
    (given) =>
      askGateway(title, url, request, {
        answered: `${title}出参`,
        send: () => netUtils.post(url, request, { ...given, ...options }),
      }),
    {
      cache: CacheManager.openCache(),
      ages: [5 * minuteMs],
      outlivesFailure: true,
      isKept,
    },
  );

function askForCauses(policyno: string, options?: CallOptions): Promise<Json> {
  const url = Api.FINDADVICEREAREASON;
  return askForChoices(
    '查询出险原因',
    `${url}?policyno=${policyno}`,
    url,
    { policyno },
    isDone,
    options,
  );
}

function askForSubjects(policyno: string, options?: CallOptions): Promise<Json> {
  const url = Api.QUERY_LOSS;
  const request = { business: policyno };
  const hasSubjects = ({ list }: Json) => hasItems(list);
  return askForChoices(
    '查询受损标的',
    `${url}?business=${policyno}`,
    url,
    request,
    hasSubjects,
    options,
  );
}

const isDone = ({ rtnCode }: Json) => rtnCode === '0000';

const hasItems = (list: Json) => entriesOf(list).length > 0;
