// Loss adjustment: what a claim pays, for what and to whom.
import { CacheManager } from '@/controller/cache/cache_manager';
import { entriesOf } from '@/model/json_record';
import {
  type AdjustmentBasicReqDto,
  AdjustmentBasicRespDto,
} from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { AdjustmentReportRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_report';
import {
  type AdjustmentReqDto,
  type CheckAdjustmentReqDto,
  PageInfoAdjustmentRespDto,
} from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import {
  type PaidFeeDto,
  PaidFeeRespDto,
} from '@/model/workbench/claimTasks/adjustment/paid_fee_dto';
import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import {
  PrplclaimpaymentDto,
  QueryPaymentListRespDto,
} from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import {
  type FormPaidLossReqDto,
  FormPaidLossRespDto,
  type PrpllossDto,
} from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { QueryCompensateHouseholdListRespDto } from '@/model/workbench/claimTasks/adjustment/query_compensate_household_list_resp_dto';
import type { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { SaveAdjustmentRespDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_resp_dto';
import type { HouseholdinfoReqDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_req_dto';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { encodeBase64 } from '@/utils/base64';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askContents, askGateway, askPage, askRecord, askSucceeding } from '../../api/ask_gateway';
import {
  noteRefusal,
  type Reading,
  readReply,
  reportFailure,
  succeeded,
} from '../../api/report_failure';
import { minuteMs } from '../../common/stored_answer';
import { namePaymentRegions } from './name_payment_regions';

/**
 * The user is told of a refusal, and of a reply that can't be read, unless a call says otherwise. What
 * nobody may go on with gives false, null, or an empty record, which has no `rtnCode`.
 */
export class AdjustmentService {
  /** A page of tasks; null, after a message, when it is refused. */
  static async queryAdjustmentAllList(
    request: AdjustmentReqDto,
  ): Promise<PageInfoAdjustmentRespDto | null> {
    const url = Api.QUERYADJUSTMENTLIST;
    const rowsOf = ({ content }: PageInfoAdjustmentRespDto) => content;
    const options = { answered: '' };
    return askPage(PageInfoAdjustmentRespDto, '理算列表查询', url, request, rowsOf, options);
  }

  /** Whether the user may edit a task. */
  static async checkAdjustment(request: CheckAdjustmentReqDto): Promise<boolean> {
    const reply = await askSucceeding('是否可以进行理算', Api.CHECKADJUSTMENT, request);
    if (reply && reply.checkFlag !== 0) Alert(reply.massage);
    return reply?.checkFlag === 0;
  }

  /** Whether a claim belongs to this system, not to the old one; null when that isn't known. */
  static async judgeNewAgriCase(claimNo: string, registNo: string): Promise<boolean | null> {
    const request = { registNo, claimNo };
    const reply = await askSucceeding('是新核心还是老核心', Api.JUDGEAGRICASE, request, {
      asked: `是新核心还是老核心请求信息：claimNo=${claimNo}&registNo${registNo}`,
      answered: '是新核心还是老核心算返回信息：',
    });
    return reply && reply.newAgriCase === true;
  }

  /** Takes a submitted adjustment back. */
  static async cancelAdjust(task: object): Promise<boolean> {
    return (await askSucceeding('理算撤回', Api.CANCELADJUST, task)) !== null;
  }

  /** Makes an untouched task the user's own. */
  static async takeUpForAdjust(flowId: string, logNo: string): Promise<boolean> {
    const request = { flowId, logNo, nodeStatus: TaskStatus.untouched };
    const reply = await askSucceeding('理算任务占位', Api.TAKEUPADJUST, request, {
      asked: `理算任务占位请求信息：flowId=${flowId}&logNo${logNo}`,
    });
    return reply !== null;
  }

  static async queryAdjustmentBasic(
    request: AdjustmentBasicReqDto,
  ): Promise<AdjustmentBasicRespDto> {
    const url = Api.QUERYADJUSTMENTBASIC;
    const facts = await askRecord(AdjustmentBasicRespDto, '查询理算基本信息', url, request);
    return facts && succeeded(url, facts) ? facts : new AdjustmentBasicRespDto();
  }

  static async queryCompensateHouseholdList(
    request: HouseholdinfoReqDto,
    reading?: Reading,
  ): Promise<QueryCompensateHouseholdListRespDto> {
    const url = Api.QUERY_HOUSEHOLD_LIST;
    const type = QueryCompensateHouseholdListRespDto;
    return (await askContents(type, '查询理算分户信息', url, request, reading)) ?? new type();
  }

  /** The first ten households of an imported list. */
  static async queryPrepayHousehold(
    registno: string,
    compensateno: string,
  ): Promise<QueryCompensateHouseholdListRespDto> {
    const url = Api.QUERY_PREHOUSEHOLD;
    const request = { registno, compensateno, ...firstPage };
    const reply = await askSucceeding('查询预赔分户信息', url, request);
    const page = reply?.pageInfo;
    if (reply && !page) reportFailure(url);
    const households = page && { rtnCode: reply.rtnCode, prplvirturlitemDtos: page.content };
    const type = QueryCompensateHouseholdListRespDto;
    const record = households && readReply(url, () => type.fromJson(households));
    const { length } = record?.prplvirturlitemDtos ?? [];
    // After a full page there may be others, if the gateway doesn't count them.
    const least = length < firstPage.pageSize ? length : length + 1;
    return assign(record ?? new type(), { totalCount: page?.totalCount ?? least });
  }

  static async queryPaidLoss(
    compensateno: string,
    reading?: Reading,
  ): Promise<PrpllossDto[] | null> {
    const title = '查询赔付标的信息';
    const url = Api.QUERYPAIDLOSS;
    const reply = await askContents(
      FormPaidLossRespDto,
      title,
      url,
      { compensateno },
      {
        asked: `${title}入参：${compensateno}`,
        answered: `${title}返回：`,
        ...reading,
      },
    );
    return reply && (reply.prpllossDtoList ?? []);
  }

  /**
   * The rows that the losses of the households make. The last answer stands for half an hour, as long
   * as nothing changes in the request.
   */
  static async formPaidLoss(request: FormPaidLossReqDto): Promise<PrpllossDto[] | null> {
    const cache = CacheManager.openCache();
    const digest = await digestOf(request);
    const isLastRequest = async () => (await cache.get('formPaidLossKey')) === digest;
    const copy = (await isLastRequest())
      ? await cache.getWithTime<string>('formPaidLossValue', 30 * minuteMs)
      : null;
    if (copy) return FormPaidLossRespDto.fromJson(JSON.parse(copy)).prpllossDtoList;

    await cache.delete('formPaidLossValue');
    await cache.save('formPaidLossKey', digest);
    const url = Api.FORMPAIDLOSS;
    const reply = await askContents(FormPaidLossRespDto, '生成赔付标的', url, request);
    if (reply?.rtnCode === '0000' && (await isLastRequest())) {
      await cache.saveWithTime('formPaidLossValue', JSON.stringify(reply));
    }
    return reply && (reply.prpllossDtoList ?? []);
  }

  static async queryPaidFee(compensateno: string, reading?: Reading): Promise<PaidFeeDto[] | null> {
    const title = '查询赔款费用信息';
    const url = Api.QUERYPAIDFEE;
    const reply = await askContents(
      PaidFeeRespDto,
      title,
      url,
      { compensateno },
      {
        asked: `${title}入参：${compensateno}`,
        answered: `${title}返回：`,
        ...reading,
      },
    );
    return reply && (reply.paidChargeDto ?? []);
  }

  /**
   * The payments and the method of their entry. Those entered by hand are ready to be edited, those made
   * otherwise to be shown; `queryPageInfo` has the ones made from households.
   */
  static async queryPaymentList(
    registno: string,
    businessno: string,
    claimno: string,
    reading?: Reading,
  ): Promise<QueryPaymentListRespDto> {
    const request = { businessno, claimno };
    const url = Api.QUERYADJUSTPAYMENT;
    const reply = await askContents(QueryPaymentListRespDto, '查询支付对象列表', url, request, {
      asked: `查询支付对象列表入参：registNo=${registno}&businessno=${businessno}`,
      answered: '查询支付对象列表返参：',
      ...reading,
    });
    if (!reply) return new QueryPaymentListRespDto();
    const { byHand, otherwise } = PaymentMethod;
    const isShown = reply.paymentfunction === byHand || reply.paymentfunction === otherwise;
    if (isShown) await namePaymentRegions(reply.prplclaimpaymentDtoList!);
    return reply;
  }

  /** The first ten payments of a method, ready to be edited. */
  static async queryPageInfo(
    paymentchoosetype: string,
    businessno: string,
    reading?: Reading,
  ): Promise<PrplclaimpaymentDto[] | null> {
    const url = Api.QUERYPAGEINFO;
    const request = { businessno, paymentchoosetype, ...firstPage };
    const reply = await askGateway('分页查询支付对象', url, request);
    if (!reply) return null;
    const rows = entriesOf(reply.pageInfo?.content);
    if (reply.rtnCode !== '0000') noteRefusal(url, reply, { title: '支付对象', ...reading });
    const payments = readReply(url, () => rows.map((row) => PrplclaimpaymentDto.fromJson(row)));
    if (payments) await namePaymentRegions(payments);
    return payments;
  }

  /** Tells the gateway by which method the payments are entered from now on. */
  static async switchPayType(adjustment: SaveAdjustmentReqDto): Promise<boolean> {
    const { paymententrymethod, claimno, saveAdjustBasicReqDto } = adjustment;
    const reply = await askSucceeding('切换支付录入方式', Api.SAVEPAYMENT, {
      paymenttype: paymententrymethod,
      claimno,
      saveAdjustmentReqDto: { prplclaimpaymentDtoList: [], saveAdjustBasicReqDto },
    });
    return reply !== null;
  }

  /** The saved report. */
  static async queryAdjustmentReport(
    claimno: string,
    compensateno: string,
    reading?: Reading,
  ): Promise<AdjustmentReportRespDto> {
    const url = Api.QUERY_ADJUSTOMENT_REPORT;
    const report = await askContents(
      AdjustmentReportRespDto,
      '查询理算报告',
      url,
      { claimno, compensateno },
      {
        asked: `查询理算报告：claimno=${claimno}&compensateno=${compensateno}`,
        ...reading,
      },
    );
    return report ?? new AdjustmentReportRespDto();
  }

  /**
   * Saves or submits, with the totals of all rows and fees as they stand. Without an answer the reply has
   * no code.
   */
  static async saveAdjustment(adjustment: SaveAdjustmentReqDto): Promise<SaveAdjustmentRespDto> {
    adjustment.resetHouseholdExcelFlag();
    adjustment.updateTotals();
    const url = Api.SAVEAJUSTMENT;
    const reply = await askRecord(SaveAdjustmentRespDto, '理算保存', url, adjustment, {
      asked: `理算保存入参：${printable(adjustment)}`,
      answered: '理算保存返参：',
    });
    if (reply) succeeded(url, reply);
    return reply ?? new SaveAdjustmentRespDto();
  }

  /** What speaks against a submission, such as a public notice that is due; else the empty text. */
  static async checkPubliCity(
    claimno: string | null,
    compensateno: string | null,
    operatype: string | null,
    policyno: string | null,
  ): Promise<string> {
    const request = { compensateno, claimno, operatype, policyno };
    const reply = await askGateway('校验是否需要理赔公示', Api.CHECKPUB, request, {
      asked: `校验是否需要理赔公示入参：${claimno}&${compensateno}&${operatype}&${policyno}`,
      answered: '校验是否需要理赔公示返参：',
    });
    return reply?.rtnCode === '0000' ? '' : reply?.rtnMsg || '服务异常!';
  }

  /** Puts a claim up for public notice. */
  static async uploadClaimPublicity(compensateno: string): Promise<boolean> {
    const request = { compensateno, requestType: '1' };
    const reply = await askSucceeding('理赔公示', Api.UPLOADCLAIMPUB, request, {
      asked: `理赔公示入参：&${compensateno}&&1`,
      answered: '理赔公示返参：',
    });
    return reply !== null;
  }
}

const firstPage = { pageNum: 1, pageSize: 10 };

/** Tells requests apart without keeping the people in them. */
async function digestOf(request: object): Promise<string> {
  const bytes = new TextEncoder().encode(JSON.stringify(request));
  return encodeBase64(new Uint8Array(await crypto.subtle.digest('SHA-256', bytes)));
}
