// A full phone: the one failure of its storage that the user can do something about.

/** How the browser's storage and the SQL engine say so. */
const signs = /QuotaExceededError|Failed to write to file|SQLITE_(FULL|IOERR)/;

export const isStorageFull = (error: unknown): boolean => signs.test(String(error));

export const storageFull = '手机存储空间不足，请清理后重试';

/** The message for something that couldn't be kept, which names this cause. */
export const storageMessage = (error: unknown, otherwise: string): string =>
  isStorageFull(error) ? storageFull : otherwise;
