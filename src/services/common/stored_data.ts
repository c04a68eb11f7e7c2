// What the application keeps on the phone, in the two parts that the user may clear.
import {
  CacheManager,
  cacheBox,
  dataBox,
  imageBox,
  offlineBox,
  unsavedPrefix,
} from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { documents, temporary } from '@/platform/folders';
import { DownloadManager } from '../workbench/offline/download_manager';

const pageBoxes = [dataBox, imageBox, cacheBox];
const offlineBoxes = [offlineBox];

const boxSizes = (names: string[]) => names.map((name) => CacheManager.open(name).size());
const clearBoxes = (names: string[]) => names.map((name) => CacheManager.open().clear(name));

const total = async (sizes: Promise<number>[]) =>
  (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);

async function count(sql: string): Promise<number> {
  const [row] = await DatabaseManager.query(sql);
  return Number(row?.count ?? 0);
}

/** Answers of the gateway and pictures in work: the gateway has them all. */
export const PageCache = {
  size: () => total([temporary.size(), ...boxSizes(pageBoxes)]),

  async clear(): Promise<void> {
    await Promise.all([temporary.clear(), ...clearBoxes(pageBoxes)]);
  },
};

/** As noted when they were unpacked: to look at all of their tiles keeps the storage busy for a minute. */
async function mapSizes(): Promise<Map<string, number>> {
  const maps = await DatabaseManager.query('select path, decodesize from layer where download = 1');
  return new Map(maps.map(({ path, decodesize }) => [`/${path}`, Number(decodesize)]));
}

/** Maps, reference data, surveys that were opened lately, and what was collected without a network. */
export const OfflineData = {
  size: async () => total([documents.size('gis', await mapSizes()), ...boxSizes(offlineBoxes)]),

  /** What exists on this phone only. */
  async unsent(): Promise<{ proposals: number; photos: number; forms: number }> {
    return {
      proposals: await count('select count(*) as count from proposal where submitFlag is not 1'),
      photos: await count(
        `select count(*) as count from file where ifnull(beforePolicyNum, '')
         not in (select reservationNo from proposal where submitFlag = 1)`,
      ),
      forms: (await CacheManager.openOffline().keys(unsavedPrefix)).length,
    };
  },

  async clear(): Promise<void> {
    await DownloadManager.clear();
    await DatabaseManager.close();
    await Promise.all([
      DatabaseManager.deleteMaps(),
      documents.delete('gis'),
      ...clearBoxes(offlineBoxes),
    ]);
  },
};
