// The gateway's code lists. Each one that was loaded stays on the device for offline work.
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import {
  type QueryDictionaryReq,
  QueryDictionaryResp,
  type Result,
} from '@/model/common/query_dictionary_resp';
import { LogUtil } from '@/utils/log_util';
import { Api } from '../api/api';
import { netUtils } from '../api/net_utils';
import { sharedRequest } from './shared_request';

const minuteMs = 60_000;
const dayMs = 24 * 60 * minuteMs;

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
    const cache = CacheManager.openOffline();
    const key = DataDictionaryService.riskKey(codeType, riskCode);
    const isOnline = type === CacheType.online;
    const copy = await copyOfAnyAge(key);
    const fresh = isOnline ? await cache.getWithTime<string>(key, 30 * minuteMs) : copy;
    if (fresh) return itemsOf(JSON.parse(fresh));
    if (type === CacheType.offline) return null;

    const reply = await ask(key, copy !== null, (reportErrors) =>
      netUtils.get(Api.QUERY_DATA_DICTIONARY, { codeType, riskCode }, { reportErrors }),
    );
    if (!reply) return itemsOf(JSON.parse(copy!));
    if (reply.rtnCode === '0000') {
      const text = JSON.stringify(reply);
      await stored(isOnline ? cache.saveWithTime(key, text) : cache.save(key, text), type);
    }
    return itemsOf(reply);
  }

  /** Where the list of a code type for a risk is kept, as the JSON text of the whole reply. */
  static riskKey(codeType: string, riskCode: string): string {
    return `${Api.QUERY_DATA_DICTIONARY}riskCode=${riskCode}codeType=${codeType}`;
  }

  static async getDataDictionaryByCodetype(
    request: QueryDictionaryReq,
    { showLoading = true, type = CacheType.online }: Options & { showLoading?: boolean } = {},
  ): Promise<Result[]> {
    const cache = CacheManager.openOffline();
    const key = `${Api.QUERY_DICTIONARY_BY_CODETYPE}codeType=${textOf(request)}`;
    const read = (days: number) => cache.getWithTime<string>(key, days * dayMs);
    const copy = type === CacheType.offline_refresh ? null : await read(10_000);
    const fresh = type === CacheType.online ? await read(1) : copy;
    if (fresh) return itemsOf(JSON.parse(fresh));
    if (type === CacheType.offline) return [];

    const reply = await ask(key, copy !== null, (reportErrors) =>
      netUtils.post(Api.QUERY_DICTIONARY_BY_CODETYPE, request, {
        reportErrors,
        showLoading,
        dealResponse: true,
      }),
    );
    if (!reply) return itemsOf(JSON.parse(copy!));
    const items = itemsOf(reply);
    if (items.length > 0) await stored(cache.saveWithTime(key, JSON.stringify(reply)), type);
    return items;
  }

  /** Where the joined lists of several code types are kept, as JSON text with its time. */
  static typesKey(codeTypes: string[]): string {
    return `${Api.QUERY_MORE_DICTIONARY}codeType=[${codeTypes.join(', ')}]`;
  }

  /**
   * Hands the lists of several code types to `callback`, joined into one, at most once: the copy on
   * the device at once, while a newer one is fetched for the next time, else the gateway's answer.
   */
  static async queryByMoreCodeType(
    codeTypes: string[],
    callback: (items: Result[]) => void,
    showLoading: boolean,
    { type = CacheType.online }: Options = {},
  ): Promise<void> {
    const cache = CacheManager.openOffline();
    const key = DataDictionaryService.typesKey(codeTypes);
    const copy = await cache.getWithTime<string>(key, 1000 * dayMs);
    if (copy) callback(itemsOf({ result: JSON.parse(copy) }));
    else if (type === CacheType.offline) callback([]);
    if (type === CacheType.offline || (await cache.getWithTime(key, 5 * minuteMs))) return;

    const body = codeTypes.map((codeType) => ({ codeType }));
    const reply = await ask(key, copy !== null && type === CacheType.online, (reportErrors) =>
      netUtils.post(Api.QUERY_MORE_DICTIONARY, body, {
        reportErrors,
        showLoading: showLoading && !copy,
        dealResponse: true,
      }),
    );
    if (!reply?.result) return;
    if (!copy) callback(itemsOf(reply));
    await stored(cache.saveWithTime(key, JSON.stringify(reply.result)), type);
  }
}

const itemsOf = (reply: Reply): Result[] => QueryDictionaryResp.fromJson(reply).result ?? [];

/** Only a download for offline work has to wait: a full phone mustn't keep the user from an answer. */
const stored = (saving: Promise<void>, type: CacheType) =>
  type === CacheType.offline_refresh ? saving : undefined;

/** A request as the keys of stored copies spell it. */
const textOf = (request: QueryDictionaryReq) =>
  `{${Object.entries(request.toJson())
    .map(([key, value]) => `${key}: ${value}`)
    .join(', ')}}`;

/** Copies made for offline work are plain texts, the others carry their time. */
async function copyOfAnyAge(key: string): Promise<string | null> {
  const copy = await CacheManager.openOffline().get<string | { data: string }>(key);
  return typeof copy === 'object' ? (copy?.data ?? null) : copy;
}

/**
 * The gateway's answer; null when it fails and there is a copy to go on with. A form looks up many
 * names at once, often in the same list, which is then asked for only once.
 */
async function ask(
  key: string,
  hasCopy: boolean,
  send: (reportErrors: boolean) => Promise<Reply>,
): Promise<Reply | null> {
  try {
    const reply = await sharedRequest(key, () => send(!hasCopy));
    LogUtil.get().info('查询数据字典返回信息：', reply);
    return reply;
  } catch (error) {
    if (hasCopy) return null;
    throw error;
  }
}
