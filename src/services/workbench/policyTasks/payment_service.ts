// The orders by which the insured pay their part of a premium.
import { CacheManager } from '@/controller/cache/cache_manager';
import { PaymentRecordQueryResp } from '@/model/workbench/policyTasks/payment/payment_record_resp';
import {
  PayPolicyInfoForAppPageInfo,
  type SelfOrderControlForAppReq,
  SelfOrderControlForAppResp,
} from '@/model/workbench/policyTasks/payment/query_paymentlist';
import type { Json } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askPage } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { succeeded, withCode } from '../../api/report_failure';
import { dayMs, minuteMs, storedAnswer } from '../../common/stored_answer';

/** The ways to pay, each with its own code. */
export const channels = [
  { title: '微信/支付宝支付', payType: '10' },
  { title: '数字人民币支付', payType: '17' },
];

const codeKey = (proposalno: string, payType: string) =>
  `${Api.QUERY_QRCODE}${proposalno}_${payType}`;

export class PaymentService {
  /** A page of the orders; null, after a message, when it is refused. */
  static async queryPaymentList(
    request: SelfOrderControlForAppReq,
  ): Promise<PayPolicyInfoForAppPageInfo | null> {
    const url = Api.QUERY_PREMIUMSLIST;
    const rowsOf = ({ payPolicyInfoForAppPageInfo: page }: SelfOrderControlForAppResp) =>
      page?.content;
    const type = SelfOrderControlForAppResp;
    const reply = await askPage(type, '查询自缴保费列表', url, request, rowsOf);
    return reply && (reply.payPolicyInfoForAppPageInfo ?? new PayPolicyInfoForAppPageInfo());
  }

  /** The file with the code for an order and a way to pay; the empty text, after a message, if none. */
  static async queryPaymentQrcode(proposalno: string, payType: string): Promise<string> {
    const fileId = await storedAnswer<string>(
      codeKey(proposalno, payType),
      async (options) => {
        const request = { proposalno, flag: '0', payType };
        const reply = await ask('查询缴费二维码', Api.QUERY_QRCODE, request, options);
        if (reply?.rtnCode === '0000' && reply.fileid) return reply.fileid;
        Alert(reply?.rtnMsg ?? '服务器异常，请稍后重试');
        return null;
      },
      { cache: CacheManager.openData(), ages: [5 * minuteMs] },
    );
    return fileId ?? '';
  }

  /** How an order was paid: without values, after a message, when refused; null without an answer. */
  static async queryPaymentRecords(proposalno: string): Promise<PaymentRecordQueryResp | null> {
    const reply = await storedAnswer<Json>(
      Api.QUERY_RECORDS + proposalno,
      (options) => ask('查询缴费记录', Api.QUERY_RECORDS, { proposalno }, options),
      {
        cache: CacheManager.openData(),
        ages: [dayMs],
        isKept: ({ rtnCode }) => rtnCode === '0000',
      },
    );
    if (reply) succeeded(Api.QUERY_RECORDS, reply);
    return reply && PaymentRecordQueryResp.fromJson(reply);
  }

  /** Closes an unpaid order, and its proposal with it. */
  static async close(proposalno: string): Promise<void> {
    // Nobody may pay by a kept code any more, also when no answer comes.
    const kept = CacheManager.openData();
    await Promise.all(channels.map(({ payType }) => kept.delete(codeKey(proposalno, payType))));
    const reply = await ask('关闭缴费保单', Api.CLOSE_PREMIUM, { proposalno });
    if (reply?.rtnCode !== '0000') Alert(reply?.rtnMsg ?? '网络错误，请稍后重试');
  }
}

async function ask(
  title: string,
  url: string,
  request: object,
  options?: { showLoading?: boolean; reportErrors?: boolean },
): Promise<Json> {
  LogUtil.get().info(`${title}入参：${printable(request)}`);
  const { data } = await netUtils.post(url, request, options);
  LogUtil.get().info(`${title}出参：${printable(data)}`);
  return data && withCode(url, data);
}
