// The gateway's code lists. Each one that was loaded stays on the device for offline work.
import { CacheType } from '@/controller/cache/cache_manager';
import {
  type QueryDictionaryReq,
  QueryDictionaryResp,
  type Result,
} from '@/model/common/query_dictionary_resp';
import type { Json } from '@/platform/http';
import { LogUtil } from '@/utils/log_util';
import { Api } from '../api/api';
import { netUtils } from '../api/net_utils';
import { reportFailure, unanswered } from '../api/report_failure';
import { anyAge, dayMs, keyText, minuteMs, storedAnswer } from './stored_answer';

interface Options {
  type?: CacheType;
}

type Reply = Record<string, unknown>;

export class DataDictionaryService {
  /** The list of a code type for a risk; null only when it is read offline and was never loaded. */
  static async getDataDictionary(
    codeType: string,
    riskCode: string,
    { type = CacheType.online }: Options = {},
  ): Promise<Result[] | null> {
    LogUtil.get().info(`查询数据字典请求信息：codeType=${codeType},riskCode=${riskCode}`);
    const reply = await storedAnswer<Reply>(
      DataDictionaryService.riskKey(codeType, riskCode),
      async (options) => {
        const url = Api.QUERY_DATA_DICTIONARY;
        const reply = await netUtils.get(url, { codeType, riskCode }, options);
        return answered(url, reply, { type, ...options });
      },
      {
        type,
        ages: [30 * minuteMs, anyAge, anyAge],
        outlivesFailure: true,
        isKept: isGranted,
        isTimed: type === CacheType.online,
      },
    );
    return reply && itemsOf(reply);
  }

  /** Where the list of a code type for a risk is kept, as the JSON text of the whole reply. */
  static riskKey(codeType: string, riskCode: string): string {
    return `${Api.QUERY_DATA_DICTIONARY}riskCode=${riskCode}codeType=${codeType}`;
  }

  static async getDataDictionaryByCodetype(
    request: QueryDictionaryReq,
    { showLoading = true, type = CacheType.online }: Options & { showLoading?: boolean } = {},
  ): Promise<Result[]> {
    const reply = await storedAnswer<Reply>(
      `${Api.QUERY_DICTIONARY_BY_CODETYPE}codeType=${keyText(request.toJson())}`,
      (options) =>
        post(Api.QUERY_DICTIONARY_BY_CODETYPE, request, { type, showLoading, ...options }),
      {
        type,
        ages: [dayMs],
        outlivesFailure: true,
        isKept: (reply) => itemsOf(reply).length > 0,
      },
    );
    return reply ? itemsOf(reply) : [];
  }

  /** Where the joined lists of several code types are kept, as JSON text with its time. */
  static typesKey(codeTypes: string[]): string {
    return `${Api.QUERY_MORE_DICTIONARY}codeType=[${codeTypes.join(', ')}]`;
  }

  /**
   * The lists of several code types, joined into one: the copy on the device, while a newer one is fetched
   * for the next time, else the gateway's answer.
   */
  static async queryByMoreCodeType(
    codeTypes: string[],
    showLoading: boolean,
    { type = CacheType.online }: Options = {},
  ): Promise<Result[]> {
    const body = codeTypes.map((codeType) => ({ codeType }));
    const result = await storedAnswer<unknown[]>(
      DataDictionaryService.typesKey(codeTypes),
      async (options) => {
        const reply = await post(Api.QUERY_MORE_DICTIONARY, body, {
          type,
          showLoading,
          ...options,
        });
        return reply.result ?? null;
      },
      {
        type,
        ages: [1000 * dayMs, 1000 * dayMs, 1000 * dayMs],
        renewAfter: 5 * minuteMs,
        isKept: ({ length }) => length > 0,
      },
    );
    return itemsOf({ result });
  }
}

const itemsOf = (reply: Reply): Result[] => QueryDictionaryResp.fromJson(reply).result ?? [];

const isGranted = ({ rtnCode }: Reply) => rtnCode === '0000';

interface Asking {
  type: CacheType;
  reportErrors: boolean;
}

async function post(
  url: string,
  body: unknown,
  options: Asking & { showLoading: boolean },
): Promise<Json> {
  return answered(url, await netUtils.post(url, body, { ...options, dealResponse: true }), options);
}

/**
 * The reply; a refusal without entries is an empty list, after a message, unless a copy on the phone stands
 * in for it. Only a download says itself what it has lacked.
 */
function answered(url: string, reply: Json, { type, reportErrors }: Asking): Json {
  LogUtil.get().info('查询数据字典返回信息：', reply);
  const isRefused = !isGranted(reply) && itemsOf(reply).length === 0;
  if (!isRefused || type === CacheType.offline_refresh) return reply;
  if (!reportErrors) throw unanswered(url, reply.rtnMsg);
  reportFailure(url, reply.rtnMsg);
  return reply;
}
