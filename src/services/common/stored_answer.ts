// What the gateway rarely changes: asked for again when it has grown old, and there without a network.
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { sharedRequest } from './shared_request';

/** What ages are given in. */
export { dayMs, hourMs, minuteMs } from '@/utils/date_util';

export const anyAge = Number.POSITIVE_INFINITY;

interface Options<T> {
  type?: CacheType;
  /** The offline box unless given. */
  cache?: CacheManager;
  /**
   * How old a copy may be to answer instead of the gateway. Offline any copy does, and a download
   * takes none, unless they have ages of their own.
   */
  ages: [online: number, offline?: number, download?: number];
  /** From this age on, a copy that answers is renewed for the next time. */
  renewAfter?: number;
  /** Whether a copy that is too old answers when the gateway doesn't. */
  outlivesFailure?: boolean;
  /** Whether an answer is worth keeping; all are unless this says so. */
  isKept?: (answer: T) => boolean;
  /** A copy without a time does at any age, or else not at all. */
  isTimed?: boolean;
}

/** Options for the request. One that a copy can stand in for neither covers the screen nor complains. */
interface CallOptions {
  showLoading?: false;
  reportErrors: boolean;
  isDispensable?: boolean;
}

/**
 * The copy under `key` if it is young enough, else what `ask` brings; null when there is neither.
 * Keys don't change: offline work stores copies under some of them in advance.
 */
export async function storedAnswer<T>(
  key: string,
  ask: (options: CallOptions) => Promise<T | null>,
  options: Options<T>,
): Promise<T | null> {
  const { type = CacheType.online, cache = CacheManager.openOffline(), renewAfter } = options;
  const { isKept = () => true, isTimed = true } = options;
  const [online, offline = anyAge, download = 0] = options.ages;
  const ages = {
    [CacheType.online]: online,
    [CacheType.offline]: offline,
    [CacheType.offline_refresh]: download,
  };
  const copy = await readCopy<T>(cache, key, ages[type]);
  if (type === CacheType.offline) return copy;
  const isDue = renewAfter !== undefined && !(await cache.getWithTime(key, renewAfter));
  if (copy !== null && !isDue) return copy;

  const lastResort = options.outlivesFailure ? await readCopy<T>(cache, key, anyAge) : copy;
  const isDownload = type === CacheType.offline_refresh;
  const mayFail = lastResort !== null && !isDownload;
  const callOptions: CallOptions = { reportErrors: !mayFail };
  if (copy !== null) callOptions.showLoading = false;
  else callOptions.isDispensable = mayFail;
  const askAndKeep = async () => {
    const answer = await sharedRequest(key, () => ask(callOptions));
    if (answer === null) return null;
    if (isKept(answer)) {
      const text = typeof answer === 'string' ? answer : JSON.stringify(answer);
      const saving = isTimed ? cache.saveWithTime(key, text) : cache.save(key, text);
      // Only a download has to wait: a full phone mustn't keep the user from an answer.
      if (isDownload) await saving;
    }
    return answer;
  };
  if (copy !== null && !isDownload) {
    // Nobody waits for the renewal, which may take long where the signal is weak.
    askAndKeep().catch(() => {});
    return copy;
  }
  try {
    const answer = await askAndKeep();
    return copy ?? answer;
  } catch (error) {
    if (mayFail) return lastResort;
    throw error;
  }
}

/** A request as the keys of stored answers spell it. */
export const keyText = (request: object): string =>
  `{${Object.entries(request)
    .map(([key, value]) => `${key}: ${value}`)
    .join(', ')}}`;

async function readCopy<T>(cache: CacheManager, key: string, maxAge: number): Promise<T | null> {
  // As it lies in the box, a copy has its time with it, or none.
  const copy = await (maxAge === anyAge
    ? cache.get<string | { data: string }>(key)
    : cache.getWithTime<string>(key, maxAge));
  const text = typeof copy === 'object' ? copy?.data : copy;
  if (!text) return null;
  // Records and lists are kept as JSON text, a text as it is.
  return /^[[{]/.test(text) ? JSON.parse(text) : (text as T);
}
