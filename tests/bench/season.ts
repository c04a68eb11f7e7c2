// Fills the phone with what an officer has by October.
import { CacheType } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { insertRow } from '@/controller/db/insert_row';
import { AuthService } from '@/controller/session/auth_service';
import { ImageModel } from '@/model/common/image_model';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { documents } from '@/platform/folders';
import { AlbumService } from '@/services/common/album_service';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { keepPhoto } from '@/services/workbench/offline/phone_photos';
import { WorkArea } from '@/services/workbench/offline/work_area';

interface Amount {
  proposals: number;
  photosOfNewest: number;
  pictures: number;
  towns: number;
}

const amounts: Record<string, Amount> = {
  little: { proposals: 1, photosOfNewest: 1, pictures: 1, towns: 1 },
  season: { proposals: 300, photosOfNewest: 200, pictures: 3000, towns: 20 },
};

const tilesOfTown = 5000;

async function picture(): Promise<Blob> {
  const canvas = new OffscreenCanvas(400, 300);
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#7fa83c';
  context.fillRect(0, 100, 400, 200);
  return canvas.convertToBlob({ type: 'image/jpeg' });
}

async function fillTown(town: number): Promise<void> {
  const path = `layer/${town}`;
  const folder = await documents.directory(`gis/${path}`, true);
  const tiles = Array.from({ length: tilesOfTown }, (_, tile) => `${tile}.png`);
  await inLanes(tiles, async (name) => {
    const file = await (await folder.getFileHandle(name, { create: true })).createWritable();
    await file.write('tile');
    await file.close();
  });
  await insertRow('layer', { pac: `${town}`, path, download: 1, decodesize: 4 * tilesOfTown });
}

async function inLanes<Item>(items: Item[], work: (item: Item) => Promise<unknown>): Promise<void> {
  const remaining = items.values();
  const lane = async () => {
    for (const item of remaining) await work(item);
  };
  await Promise.all(Array.from({ length: 8 }, lane));
}

async function fill(name: string): Promise<void> {
  const { proposals, photosOfNewest, pictures, towns } = amounts[name]!;
  const user = await AuthService.getUserInfo();
  const area = { administration1: '320000000000', administrationname1: '江苏省' };
  await WorkArea.takeFrom(TemporarySaveReq.with(area));
  await OfflineService.cacheInsurancesData(CacheType.offline_refresh);
  await OfflineService.creatTable();
  await OfflineService.creatTable_camera();
  const numberOf = (proposal: number) => `lihua${proposal + 1000}`;
  for (let n = 1; n <= proposals; n++) {
    const facts = { appliname: `投保人${n}`, classcode: '31', riskcode: '3101', riskname: '水稻' };
    await OfflineProposals.add(TemporarySaveReq.with({ ...facts, reservationNo: numberOf(n) }));
  }
  const photo = await picture();
  const place = { latitude: '33.02', longitude: '119.04', directionangle: '90' };
  const names = (count: number) => Array.from({ length: count }, (_, n) => `${n + 10_000}.jpg`);
  await inLanes(names(photosOfNewest), (name) =>
    keepPhoto(numberOf(proposals), name, photo, { fileTypeCode: '26', ...place }),
  );
  await inLanes(names(pictures), async (fileName) => {
    const fileAbsolutePath = `cameraimages/camera/${fileName}`;
    await documents.write(fileAbsolutePath, photo);
    const picture = ImageModel.with({ fileAbsolutePath, fileName });
    await AlbumService.list(picture, { ...place, aspectRatio: '4:3' }, user);
  });
  for (let town = 1; town <= towns; town++) await fillTown(town);
  await DatabaseManager.close();
}

Object.assign(window, { fill });
