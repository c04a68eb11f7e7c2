// The downloads of all map packages: one for each town that the table `layer` lists.
import { DatabaseManager } from '@/controller/db/database_manager';
import { DownloadEvent, eventBus } from '@/controller/event/event_declaration';
import { Town } from '@/model/workbench/town';
import { documents } from '@/platform/folders';
import { assign } from '@/utils/assign';
import { LogUtil } from '@/utils/log_util';
import { DownloadTask } from './download_task';
import { saveTown } from './map_packages';
import { hasPackage, packagePaths } from './package_paths';

let tasks: Promise<DownloadTask[]> | undefined;

async function readTasks(): Promise<DownloadTask[]> {
  const rows = await DatabaseManager.query('select * from layer ');
  const listed = rows
    .map((row) => Town.fromJson(row))
    .filter(hasPackage)
    .map((town) => new DownloadTask(town));
  // Earlier releases gave a package that was whole another name. It comes again, and needs the room.
  const packages = await documents.directory('gis/layer', true);
  for await (const { kind, name } of packages.values()) {
    if (kind === 'file' && !name.endsWith('temp0')) await packages.removeEntry(name);
  }
  await Promise.all(listed.map((task) => task.measure()));
  return listed;
}

async function isFinished({ pac }: Town): Promise<boolean> {
  const finished = 'select pac from layer where pac = ? and download = 1';
  return (await DatabaseManager.query(finished, [pac])).length > 0;
}

/** The service may put a package of another size in the place of one that is still on its way. */
const isSame = (known: Town, listed: Town): boolean =>
  known.fileid === listed.fileid && (known.download === 1 || known.filesize === listed.filesize);

export class DownloadManager {
  /** The same list each time, until `clear`. */
  static allTasks(): Promise<DownloadTask[]> {
    tasks ??= readTasks().catch((error) => {
      tasks = undefined;
      throw error;
    });
    return tasks;
  }

  /** Lists what the user has chosen; a package that is listed keeps the download it has. */
  static async addTasks(chosen: DownloadTask[]): Promise<void> {
    const all = await DownloadManager.allTasks();
    for (const task of chosen) {
      const { town } = task;
      if (!hasPackage(town)) {
        LogUtil.get().debug(`Not a map package: ${town.pac}, ${town.fileid}, ${town.filename}`);
        continue;
      }
      const place = all.findIndex((known) => known.town.pac === town.pac);
      const older = all[place];
      if (older && isSame(older.town, town)) continue;
      all.splice(older ? place : all.length, 1, task);
      assign(town, { path: packagePaths(town).path, download: 0 });
      if (older?.town.download === 0) await older.discard();
      // An older map that is finished stays listed, and in use, until the new one is unpacked.
      if (!(await isFinished(town))) await saveTown(town);
      await task.measure();
    }
  }

  /** Starts the chosen downloads that are neither finished nor under way. */
  static async startTasks(chosen: DownloadTask[]): Promise<void> {
    const fileIds = new Set(chosen.map(({ town }) => town.fileid));
    for (const task of await DownloadManager.allTasks()) {
      const { town, status } = task;
      if (fileIds.has(town.fileid) && town.download === 0 && status === 0) task.startDownload();
    }
  }

  /** Deletes a package from the phone, and the outline of its county with the last one. */
  static async deleteTask(task: DownloadTask): Promise<void> {
    const { town } = task;
    await task.discard();
    await documents.delete(`gis/${packagePaths(town).path}`);
    await DatabaseManager.delete('delete from layer where pac = ?', [town.pac]);
    const county = town.pac!.slice(0, 6);
    const others = await DatabaseManager.query('select pac from layer where pac like ?', [
      `${county}%`,
    ]);
    if (others.length === 0) {
      await DatabaseManager.delete('delete from geoserver where pac = ?', [county]);
    }
    const all = await DownloadManager.allTasks();
    if (all.includes(task)) all.splice(all.indexOf(task), 1);
    eventBus.fire(new DownloadEvent());
  }

  /** Ends all downloads and forgets them; the files can then be deleted. */
  static async clear(): Promise<void> {
    const known = tasks;
    tasks = undefined;
    await Promise.all(((await known) ?? []).map((task) => task.stop()));
  }
}
