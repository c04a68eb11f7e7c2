// The one way to the application's key-value boxes, with an expiry for cached answers.
import { Box } from '@/platform/boxes';
import { DateFormat, DateUtil } from '@/utils/date_util';

export const userBox = 'harvo_user_box';
export const dataBox = 'harvo_data_box';
export const cacheBox = 'harvo_cache_box';
export const offlineBox = 'harvo_offline_box';
export const policyBox = 'harvo_policy_box';
/** Photos of an older store; opened when it is looked into. */
export const imageBox = 'IMAGECACHEBOXNAME';

/** With this the keys begin of what was entered and exists on the phone only. */
export const unsavedPrefix = 'UNSAVED_';

/** How a caching service may answer. */
export enum CacheType {
  /** From a young enough cached answer, else from the gateway. */
  online,
  /** From the cache only. */
  offline,
  /** From the gateway, and into the cache for later offline work. */
  offline_refresh,
}

interface TimedRecord {
  time?: string;
  data?: unknown;
}

export class CacheManager {
  private box?: Box;

  private constructor(private readonly boxName: string) {}

  /** Opens the boxes that stay open; run once, before anything reads them. */
  static async init(): Promise<void> {
    await Promise.all([userBox, dataBox, cacheBox, offlineBox, policyBox].map(Box.open));
  }

  static open(boxName = userBox) {
    return new CacheManager(boxName);
  }
  static openCache() {
    return new CacheManager(cacheBox);
  }
  static openData() {
    return new CacheManager(dataBox);
  }
  static openOffline() {
    return new CacheManager(offlineBox);
  }
  static openPolicy() {
    return new CacheManager(policyBox);
  }

  // A box that is open is used within the same step, so that a read right after a save sees it.
  private async use<T>(action: (box: Box) => T, boxName = this.boxName): Promise<Awaited<T>> {
    this.box ??= Box.opened(boxName) ?? (await Box.open(boxName));
    return await action(this.box);
  }

  /** The value is readable at once; the promise ends when it is stored. */
  save(key: string, value: unknown): Promise<void> {
    return this.use((box) => box.put(key, value));
  }

  get<T>(key: string): Promise<T | null>;
  get<T>(key: string, defaultValue: T): Promise<T>;
  get<T>(key: string, defaultValue: T | null = null): Promise<T | null> {
    return this.use((box) => (box.get(key) as T | undefined) ?? defaultValue) as Promise<T | null>;
  }

  delete(key: string): Promise<void> {
    return this.use((box) => box.delete(key));
  }

  /** Empties the box in use; a manager that hasn't used one yet empties the box of the given name. */
  clear(boxName = cacheBox): Promise<void> {
    return this.use((box) => box.clear(), boxName);
  }

  /** The keys that begin so. */
  keys(prefix: string): Promise<string[]> {
    return this.use((box) => box.keys.filter((key) => key.startsWith(prefix)));
  }

  /** About how many bytes the box takes. */
  size(): Promise<number> {
    return this.use((box) => box.size);
  }

  saveWithTime(key: string, data: unknown): Promise<void> {
    return this.save(key, { time: DateUtil.getNowDateStr(DateFormat.NORMAL), data });
  }

  /**
   * The data saved with `saveWithTime`, while it is younger than `maxAge` milliseconds. A time still
   * to come is from a clock that ran ahead, and as old as it is far away.
   */
  async getWithTime<T>(key: string, maxAge: number): Promise<T | null> {
    const record = await this.get<TimedRecord>(key);
    if (typeof record !== 'object' || !record?.time) return null;
    const saved = DateUtil.getDateMsByTimeStr(record.time);
    const isYoung = saved !== null && Math.abs(Date.now() - saved) < maxAge;
    return isYoung ? (record.data as T) : null;
  }
}
