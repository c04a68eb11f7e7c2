// What the map application may ask of the application around it, by name: the gateway, the camera,
// the position, the map database and the files below "gis/".
import { CacheManager, unsavedPrefix } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { documents, isPath } from '@/platform/folders';
import { HttpError, type Json } from '@/platform/http';
import { askForPosition } from '@/platform/position';
import type { Row } from '@/platform/sql';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { AmapLocation } from '@/services/common/amap_location';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import type { StoredPicture } from '@/services/common/file_upload_service';
import { LocationManager } from '@/services/common/location_manager';
import { deletePictures } from '@/services/common/picture_files';
import { uploadImage } from '@/services/workbench/offline/offline_upload';
import { Alert } from '@/utils/alert';
import { decodeBase64 } from '@/utils/base64';
import { dayMs } from '@/utils/date_util';
import { safeStr } from '@/utils/json_analytic';
import { LogUtil } from '@/utils/log_util';
import { storageMessage } from '@/utils/storage_full';
import { userAgrees } from '@/widgets/base/answer_to';
import {
  type GisPhoto,
  openWatermarkCamera,
  type PlotPhoto,
  WatermarkCameraSelectType,
} from './watermark_camera';

interface Statement {
  sql?: string;
  arguments?: unknown[] | null;
}

interface Place {
  lat: string;
  lng: string;
}

/** A photo that was taken; what it lacks is an empty text. */
interface TakenPhoto extends Place {
  angle: string;
  fileId: string;
  zipFileId: string;
  /** On the phone, below "gis/". */
  path: string;
}

const plotQuery = '/api/v1/GIS/business/bis-plot/get-plot-condition-level';
/** The map says by itself that it waits for these. */
const quietPaths = [plotQuery, `${plotQuery}-other`];

/** A photo of a plot that isn't saved yet. */
export interface UnsavedPhoto extends TakenPhoto {
  fileName: string;
  /** The plot's code. */
  blockno: string;
  /** What the plot belongs to. */
  beforePolicyNum: string;
  /** Whether it may be saved all the same: it was sent, and no answer has come. */
  isOpen: boolean;
}

/** A plot that isn't saved yet; its name is empty until the boundary is complete. */
export interface Boundary {
  code: string;
  corners: [longitude: number, latitude: number][];
  name: string;
}

/** What was done on the map and isn't saved yet. */
interface UnsavedWork {
  boundary?: Boundary;
  photos: UnsavedPhoto[];
}

export type GisHandlers = ReturnType<typeof gisHandlers>;

/** The page around the map. */
interface MapPage {
  readonly isOpen: boolean;
  close(): void;
}

/** The handlers for a map that was opened with these parameters. */
export function gisHandlers(parameters: Record<string, unknown>, page: MapPage) {
  const number = safeStr(parameters.proposalno);
  const cache = CacheManager.openOffline();
  const { registno, usercode } = parameters;
  const workKey = `${unsavedPrefix}map${safeStr(registno) || number}_${usercode}`;

  return {
    /** A call of the gateway; its answer as it came. */
    async request(path?: string, method?: string, body?: Json): Promise<Json> {
      if (path === undefined) return null;
      try {
        return await callGateway(path, method, body ?? {});
      } catch (error) {
        if (error instanceof HttpError) return error.response?.data ?? null;
        LogUtil.get().error(path, error);
        return { rtnCode: '9999' };
      }
    },

    /** A photo of a plot, or of a place when there is no plot; null when none was taken. */
    async takePhoto(
      target: Partial<Place & { name: string; blockId: string }> | null,
    ): Promise<TakenPhoto | null> {
      const { name, lat, lng, blockId = '' } = target ?? {};
      const id = `${number}/${blockId}`;
      if (!isPath(id) || !(await mayKnowPosition())) return null;
      // The camera looks for the position by itself.
      LocationManager.stopLocation();
      const { takeForGIS, saveToLocal } = WatermarkCameraSelectType;
      const address = safeStr(parameters.administrationname);
      const photo: GisPhoto | PlotPhoto | undefined = await openWatermarkCamera(
        blockId === '' ? takeForGIS : saveToLocal,
        { name, lat, lng, id, address },
      );
      if (!photo) return null;
      const { fileId, zipFileId } =
        parameters.offline === true ? {} : await upload(photo.image, page);
      return {
        angle: photo.angle ?? '',
        fileId: fileId ?? '',
        zipFileId: zipFileId ?? '',
        lat: photo.lat ?? '',
        lng: photo.lng ?? '',
        path: 'filePath' in photo ? photo.filePath : '',
      };
    },

    async location(): Promise<Place | null> {
      if (!(await mayKnowPosition()) || !page.isOpen) return null;
      if (!LocationManager.latestFix) LocationManager.startLocation();
      const place = LocationManager.latestFix ?? (await new AmapLocation().getLoction());
      if (place?.latitude && place.longitude) return { lat: place.latitude, lng: place.longitude };
      Alert('获取地址失败');
      return null;
    },

    async openDB(statement: Statement | null): Promise<true> {
      await DatabaseManager.createTab(statement?.sql ?? '');
      return true;
    },

    insert: async (statement: Statement | null) => (await run('insert', statement)) > 0,
    delete: async (statement: Statement | null) => (await run('delete', statement)) > 0,
    update: async (statement: Statement | null) => (await run('update', statement)) > 0,

    async query(statement: Statement | null): Promise<Row[]> {
      return DatabaseManager.query(statement?.sql ?? '', statement?.arguments).catch(() => []);
    },

    /** Whether there is a file at a path below "gis/". */
    async isExist(path: string | null): Promise<boolean> {
      const file = await documents.read(`gis/${path ?? ''}`).catch(() => null);
      return file !== null;
    },

    /** Keeps a picture, given as a data address, with the photos; its path, or an empty text. */
    async saveImageToLocal(dataAddress: string, folder: string | null): Promise<string> {
      const path = `images/${number}/${folder ?? ''}/GISFourToCapture.png`;
      try {
        const comma = dataAddress.indexOf(',');
        if (comma < 0) return '';
        await documents.write(`gis/${path}`, decodeBase64(dataAddress.slice(comma + 1)));
        return path;
      } catch (error) {
        LogUtil.get().error(path, error);
        return '';
      }
    },

    /** The types of photos as they were last loaded, in JSON. */
    getImageTypes: (): Promise<string | null> =>
      cache.getWithTime(DataDictionaryService.typesKey(['MaterialType']), 1000 * dayMs),

    keptWork: () => cache.get<UnsavedWork>(workKey),
    /** Null when all is saved, or not wanted. */
    async keepWork(work: UnsavedWork | null): Promise<void> {
      try {
        await (work ? cache.save(workKey, work) : cache.delete(workKey));
      } catch (error) {
        LogUtil.get().error('The work on the map is not kept', error);
        Alert(storageMessage(error, '未保存的地块未能保留在手机上，请尽快保存'));
      }
    },

    /** Deletes the pictures of a plot. */
    async deletePhotos(blockId: string): Promise<void> {
      const folder = `images/${number}/${blockId}`;
      if (blockId && isPath(folder)) await deletePictures(`gis/${folder}`);
    },

    goBack: () => page.close(),
  };
}

async function callGateway(path: string, method: string | undefined, body: Json): Promise<Json> {
  const base = Api.TEST_OPEN_URL;
  const { href: url, origin } = new URL(base + path);
  // What looks like a path can lead to another host.
  if (origin !== new URL(base).origin) throw new Error(`Not a path of the gateway: ${path}`);
  const showLoading = !quietPaths.includes(path);
  if (method === 'GET') return netUtils.get(url, body, { showLoading });
  if (url === Api.QUERY_MORE_DICTIONARY) body = [{ codeType: 'MaterialType' }];
  else if (path === '/api/v1/proposal/public/savePrptImageGis') body = withOrigins(body);
  else if (method !== 'POST') return null;
  // Any of them may change something, and has to arrive once.
  const headers = { 'X-Change-Id': crypto.randomUUID() };
  return (await netUtils.post(url, body, { showLoading, headers })).data;
}

/** Notes of every photo that has a position that it comes from this application. */
const withOrigins = (body: Json): Json => ({
  ...body,
  fileList: (body.fileList ?? []).map((file: Json) =>
    file.latitude && file.longitude ? { ...file, origin: 'APP' } : file,
  ),
});

/** Goes on until the photo has arrived or the user gives up: a new one may cost a walk. */
async function upload(image: string, page: MapPage): Promise<StoredPicture> {
  const stored: StoredPicture = await uploadImage(image, `GIS${Date.now()}.jpg`).catch(() => ({}));
  if (stored.fileId || !page.isOpen) return stored;
  return (await userAgrees('照片上传失败，是否重试？')) ? upload(image, page) : stored;
}

async function mayKnowPosition(): Promise<boolean> {
  const isAllowed = await askForPosition();
  if (!isAllowed) Alert('请打开定位权限!');
  return isAllowed;
}

/** How many rows the statement changed, or the id of a new one; 0 when it failed. */
const run = (operation: 'insert' | 'delete' | 'update', statement: Statement | null) =>
  DatabaseManager[operation](statement?.sql ?? '', statement?.arguments).catch(() => 0);
