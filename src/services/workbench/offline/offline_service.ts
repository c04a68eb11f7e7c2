// What offline work keeps on the phone, and the way of an offline proposal to the gateway.
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { closeLoading, showLoading as openLoading } from '@/controller/event/loading_event';
import type { ImageDataModel } from '@/model/common/image_data_model';
import { QueryDictionaryReq } from '@/model/common/query_dictionary_resp';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { documents } from '@/platform/folders';
import { HttpError } from '@/platform/http';
import { localhostServer } from '@/platform/web_view_proxy';
import { Alert } from '@/utils/alert';
import { decodeBase64 } from '@/utils/base64';
import { LogUtil } from '@/utils/log_util';
import { storageMessage } from '@/utils/storage_full';
import { Api } from '../../api/api';
import { DataDictionaryService } from '../../common/data_dictionary_service';
import { sharedRequest } from '../../common/shared_request';
import { decode, downloadLayer, getTownList } from './map_packages';
import { cacheRisks } from './offline_risks';
import { cameraTable, mapTables } from './offline_tables';
import { uploadProposal } from './offline_upload';
import { keepPhoto } from './phone_photos';

export class OfflineService {
  static readonly getTownList = getTownList;
  static readonly downloadLayer = downloadLayer;
  static readonly decode = decode;

  /** Creates the tables of the map database that are missing. */
  static async creatTable(): Promise<void> {
    await createTables(mapTables, 'gis.db');
  }

  /** Creates the watermark camera's index of its photos. */
  static async creatTable_camera(): Promise<void> {
    await createTables(cameraTable, 'hesuitong.db');
  }

  /** Loads the types of photos and of identity cards; tells whether both are on the phone. */
  static async cacheInsurancesData(type: CacheType): Promise<boolean> {
    const isDownload = type === CacheType.offline_refresh;
    if (isDownload) openLoading();
    try {
      const { queryByMoreCodeType } = DataDictionaryService;
      const photoTypes = await queryByMoreCodeType(['MaterialType'], false, { type });
      const request = QueryDictionaryReq.with({ codeType: 'IdentifyType' });
      const areThere =
        photoTypes.length > 0 &&
        (await DataDictionaryService.getDataDictionaryByCodetype(request, { type })).length > 0;
      if (isDownload && !areThere) throw new Error('The gateway has no such types');
      return areThere;
    } catch (error) {
      report('影像资料数据下载失败，请重试', error);
      return false;
    } finally {
      if (isDownload) closeLoading();
    }
  }

  /** Copies the insurer's products to the phone; tells whether the gateway has given any class. */
  static async cacheRiskInfo(): Promise<boolean> {
    openLoading();
    try {
      const classes = await DataDictionaryService.getDataDictionaryByCodetype(
        QueryDictionaryReq.with({ codeType: 'ClassCodeType' }),
        { showLoading: false, type: CacheType.offline_refresh },
      );
      let isTold = false;
      for (const riskClass of classes) {
        if (await cacheRisks(riskClass)) isTold = true;
      }
      if (!isTold) throw new Error('The gateway tells no risks');
      await CacheManager.openOffline().save('ISCACHEDRISK', '1');
      return true;
    } catch (error) {
      report('险种数据下载失败，请重试', error);
      return false;
    } finally {
      closeLoading();
    }
  }

  /** Keeps a photo until its proposal is uploaded, and tells whether it did. */
  static async saveImageToLocal(
    base64: string,
    directionangle: string,
    fileName: string,
    latitude: string,
    longitude: string,
    group: ImageDataModel,
    reservationNo: string,
  ): Promise<boolean> {
    try {
      await keepPhoto(reservationNo, fileName, decodeBase64(base64), {
        fileTypeCode: group.typeCode,
        latitude,
        longitude,
        directionangle,
      });
      return true;
    } catch (error) {
      report('照片保存失败，请重试', error);
      return false;
    }
  }

  /**
   * Uploads an offline proposal with its plots and photos, whole or not at all. Gives its number at
   * the gateway; null, after a message, when it stays on the phone.
   */
  static sutmitOfflineData(
    { reservationNo }: Pick<TemporarySaveReq, 'reservationNo'>,
    showLoading: boolean,
  ): Promise<string | null> {
    // A second tap mustn't make a second proposal.
    return sharedRequest(`${Api.SAVE_OFFLINE}${reservationNo}`, async () => {
      try {
        return await uploadProposal(reservationNo ?? '', showLoading);
      } catch (error) {
        report('暂存单上传失败，请重试', error);
        throw error;
      }
    });
  }

  /** Opens the address of the offline map. */
  static async startLocalService(): Promise<void> {
    try {
      await localhostServer.start();
    } catch (error) {
      LogUtil.get().info(error);
    }
  }

  static closeLocalService(): Promise<void> {
    return localhostServer.close();
  }

  /** Installs this version's offline map where the server finds it. */
  static async copyDemoToSandBox(): Promise<void> {
    const versionKey = 'LOCAL_VERSION_GIS';
    const cache = CacheManager.openOffline();
    try {
      const installed = await Promise.all(
        __MAP_FILES__.map((name) => documents.read(`gis/${name}`)),
      );
      // A changed map has files of other names.
      const isWhole = installed.every((file) => file !== null);
      if (isWhole && (await cache.get(versionKey)) === __APP_VERSION__) return;
      await installMap();
      await cache.save(versionKey, __APP_VERSION__);
    } catch (error) {
      report('离线地图安装失败，请重新打开离线工作台', error);
    }
  }
}

/** An older map stays whole until all of this one is there: its page is replaced last. */
async function installMap(): Promise<void> {
  const files = new Map(await Promise.all(__MAP_FILES__.map(fetchMapFile)));
  const page = 'gis/index.html';
  const others = [...files].filter(([path]) => path !== page);
  await Promise.all(others.map(([path, content]) => documents.write(path, content)));
  await documents.write(page, files.get(page)!);
  for await (const name of (await documents.directory('gis/assets')).keys()) {
    const path = `gis/assets/${name}`;
    if (!files.has(path)) await documents.delete(path);
  }
}

async function fetchMapFile(name: string): Promise<[path: string, content: Blob]> {
  const response = await fetch(`/dist_outline/${encodeURI(name)}`);
  if (!response.ok) throw new Error(`${name}: ${response.status}`);
  return [`gis/${name}`, await response.blob()];
}

/** Tells the user of a failure, unless the network layer has done so. */
function report(message: string, error: unknown): void {
  LogUtil.get().info(message, error);
  if (!(error instanceof HttpError)) Alert(storageMessage(error, message));
}

async function createTables(tables: Record<string, string[]>, dbNmae: string): Promise<void> {
  for (const [name, columns] of Object.entries(tables)) {
    const statement = `CREATE TABLE IF NOT EXISTS ${name} (${columns.join(', ')})`;
    if (!(await DatabaseManager.createTab(statement, { dbNmae }))) continue;
    // The phone may have had the table before it got its latest columns.
    const known = await DatabaseManager.query(`PRAGMA table_info(${name})`, null, { dbNmae });
    const names = known.map((column) => column.name);
    for (const column of columns.filter((column) => !names.includes(column.split(' ')[0]))) {
      await DatabaseManager.createTab(`ALTER TABLE ${name} ADD COLUMN ${column}`, { dbNmae });
    }
  }
}
