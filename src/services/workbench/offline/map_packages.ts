// The map packages of a county's towns: what there is, and what becomes of one that has arrived.
import { DatabaseManager } from '@/controller/db/database_manager';
import { insertRow } from '@/controller/db/insert_row';
import { Town, TownResp } from '@/model/workbench/town';
import { Wyxarchive } from '@/packages/wyxarchive/wyxarchive';
import { documents } from '@/platform/folders';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { LogUtil } from '@/utils/log_util';
import { storageMessage } from '@/utils/storage_full';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { hasPackage, packagePaths } from './package_paths';

/** A county's towns; none after a message that says why. */
export async function getTownList(countyCode: string, countyName: string): Promise<Town[]> {
  const reply = await netUtils.get(Api.GIS_TOWNS + encodeURIComponent(countyCode));
  const { code, data, message } = TownResp.fromJson(reply);
  const towns = (code === 200 && data) || [];
  if (towns.length === 0) Alert((code !== 200 && message) || '该地区暂无离线地图包');
  for (const town of towns) town.pacName = countyName;
  return towns;
}

/** Keeps the outline of a county for the map, unless it is there. */
export async function downloadLayer(countyCode: string): Promise<void> {
  const known = await DatabaseManager.query('select * from geoserver where pac =?', [countyCode]);
  if (known.length > 0) return;
  const reply = await netUtils.get(Api.GIS_OUTLINE + encodeURIComponent(countyCode));
  if (reply.code !== 200 || !reply.data) {
    Alert(reply.message || '网络错误，请稍后重试');
    return;
  }
  const { pac, center, bound, name, buffer, area } = reply.data;
  await insertRow('geoserver', {
    pac,
    center: JSON.stringify(center ?? null),
    bound: JSON.stringify(bound ?? null),
    name: name ?? null,
    buffer: JSON.stringify(buffer ?? null),
    area: area ?? null,
  });
}

/** Lists a town with its package, in the place of another package of the town. */
export async function saveTown(town: Town): Promise<boolean> {
  const { id: _, ...columns } = town.toJson();
  return insertRow('layer', columns);
}

/** Unpacks the package of a town and lists it as finished; tells whether it did. */
export async function decode(town: Town): Promise<boolean> {
  try {
    await unpack(town);
    return true;
  } catch (error) {
    report(error);
    return false;
  }
}

/** Fails when the package is damaged, there is no room for it, or `signal` ends it. */
export async function unpack(town: Town, signal?: AbortSignal): Promise<void> {
  const { zip, county, path } = packagePaths(town);
  const rows = await DatabaseManager.query('select * from layer where pac = ?', [town.pac]);
  const known = rows.map((row) => Town.fromJson(row));
  const isUnpacked = await Wyxarchive.extractZipToDisk(zip, county, signal).catch(async (error) => {
    // Half a map would take the room that is lacking.
    if (!known.some((older) => older.path === path)) await documents.delete(`gis/${path}`);
    throw error;
  });
  const decodesize = await documents.size(`gis/${path}`);
  // Without its folder the package holds no map of this town.
  if (!isUnpacked || decodesize === 0) {
    // It would never unpack, so the next attempt has to download it anew.
    await documents.delete(zip);
    throw new Error('The package is damaged');
  }
  const finished = assign(Town.fromJson(town.toJson()), { path, download: 1, decodesize });
  if (!(await saveTown(finished))) throw new Error('The package is not listed');
  assign(town, finished);
  await documents.delete(zip);
  // The town's map may have come in a package of another name.
  for (const older of known.filter(hasPackage)) {
    const { path: olderPath } = packagePaths(older);
    if (olderPath !== path) await documents.delete(`gis/${olderPath}`);
  }
}

/** Tells the user that a map isn't there yet, since it is needed where nothing can be downloaded. */
export function report(error: unknown): void {
  LogUtil.get().debug(`Error while downloading file: ${error}`);
  Alert(storageMessage(error, '地图包下载中断，请在下载管理中继续'));
}
