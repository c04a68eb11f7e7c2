// Unpacking belongs to a package above the services, so start-up hands it in.
type Extract = (zipPath: string, destinationPath: string, signal?: AbortSignal) => Promise<boolean>;

export const archive: { extractZipToDisk: Extract } = {
  extractZipToDisk: () => Promise.reject(new Error('Nothing unpacks packages')),
};
