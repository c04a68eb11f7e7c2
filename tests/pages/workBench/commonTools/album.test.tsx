import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DatabaseManager } from '@/controller/db/database_manager';
import { AuthService } from '@/controller/session/auth_service';
import { ImageModel } from '@/model/common/image_model';
import { UserInfo } from '@/model/user/user_info';
import { AppPhotographState } from '@/pages/workBench/commonTools/album_page_state';
import { chooseWatermarkPhotos, openAlbum } from '@/pages/workBench/commonTools/watermark_camera';
import { documents } from '@/platform/folders';
import { AlbumService } from '@/services/common/album_service';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { drawPicture } from '../../../support/pictures';
import { newRoute, openMainPage } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const heading = (name: string) => page.getByRole('heading', { name, exact: true });
const database = { dbNmae: 'hesuitong.db' };
const user = Object.assign(UserInfo.signedOut(), { usercode: 'u1' });
const facts = { latitude: '33', longitude: '119', directionangle: '0.0', aspectRatio: '1.5' };
const picture = await drawPicture(60, 40);
let toasts: string[];

/** A photo of a day; the newer ones have the later names. */
async function keep(day: string, owner = user): Promise<ImageModel> {
  const photo = await AlbumService.write(picture, owner.usercode ?? '');
  await AlbumService.list(photo, facts, owner);
  const change = 'update file set creatTime = ? where fileName = ?';
  if (day !== '今天') await DatabaseManager.delete(change, [day, photo.fileName], database);
  return photo;
}

beforeEach(async () => {
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(user);
  await OfflineService.creatTable_camera();
  toasts = recordToasts();
  await openMainPage();
});

test('two photos of one second have two names', async () => {
  vi.useFakeTimers({ now: new Date(2026, 4, 17, 23, 59, 59), toFake: ['Date'] });
  const names = [await keep('今天'), await keep('今天')].map(({ fileName }) => fileName);
  expect(names).toEqual(['u120260517235959.jpg', 'u120260518000000.jpg']);
});

test('the user finds the own photos by day, also those of another version', async () => {
  await keep('2026年05月16日');
  const { fileName } = await keep('今天');
  await keep('今天', Object.assign(UserInfo.signedOut(), { usercode: 'u2' }));
  const moved = `/data/user/0/app/cameraimages/camera/${fileName}`;
  const change = 'update file set fileAbsolutePath = ? where fileName = ?';
  await DatabaseManager.delete(change, [moved, fileName], database);
  openAlbum();
  await expect.element(heading('今天')).toBeVisible();
  const headings = page.getByRole('heading', { level: 2 }).elements();
  expect(headings.map(({ textContent }) => textContent)).toEqual(['今天', '2026年05月16日']);
  await button('今天 1').click();
  const photo = page.getByRole('img', { name: '水印照片' });
  await vi.waitFor(() => expect((photo.element() as HTMLImageElement).naturalWidth).toBe(60));

  // It goes from here without a second question.
  await button('删除').last().click();
  await button('确定').click();
  await expect.element(heading('今天')).not.toBeInTheDocument();
  expect(await documents.read(`cameraimages/camera/${fileName}`)).toBeNull();
  expect(await AlbumService.query('u1')).toHaveLength(1);
  expect(await AlbumService.query('u2')).toHaveLength(1);
});

test('a long album is shown to its end, also when the browser tells late how far the user is', async () => {
  const { IntersectionObserver } = globalThis;
  vi.stubGlobal(
    'IntersectionObserver',
    class extends IntersectionObserver {
      constructor(onChanges: IntersectionObserverCallback, options?: IntersectionObserverInit) {
        const late: IntersectionObserverEntry[] = [];
        super((changes, observer) => {
          if (late.length === 0) setTimeout(() => onChanges(late.splice(0), observer), 200);
          late.push(...changes);
        }, options);
      }
    },
  );
  for (let n = 100; n < 170; n++) {
    await AlbumService.list(ImageModel.with({ fileName: `${n}.jpg` }), facts, user);
  }
  openAlbum();
  await expect.element(button('今天 1')).toBeVisible();
  await vi.waitFor(() => {
    page.getByRole('listitem').last().element().scrollIntoView();
    expect(button('今天 70').elements()).toHaveLength(1);
  });
  expect(button('今天 71').elements()).toEqual([]);
});

test('a photo that is deleted while the older ones load takes none of them along', async () => {
  for (let n = 100; n < 162; n++) {
    await AlbumService.list(ImageModel.with({ fileName: `${n}.jpg` }), facts, user);
  }
  const query = AlbumService.query.bind(AlbumService);
  vi.spyOn(AlbumService, 'query').mockImplementation(async (userCode, options) => {
    const [newest] = await query(userCode, { count: 1 });
    if (options?.olderThan) await AlbumService.delete(newest!);
    return query(userCode, options);
  });
  const album = new AppPhotographState(newRoute(), undefined);
  album.initState();
  await vi.waitFor(() => expect(album.photos).toHaveLength(62));
});

test('only what is deleted leaves the screen', async () => {
  await keep('2026年05月16日');
  const stuck = await keep('今天');
  openAlbum();
  await button('编辑').click();
  await button('删除').click();
  expect(toasts).toEqual(['请选择图片']);
  await button('今天 1').click();
  await button('取消').click();
  await button('编辑').click();
  await expect.element(button('今天 1')).toHaveAttribute('aria-pressed', 'false');

  const remove = documents.delete.bind(documents);
  const failing = vi.spyOn(documents, 'delete').mockImplementation(async (path) => {
    if (path === stuck.fileAbsolutePath) throw new Error('in use');
    await remove(path);
  });
  await button('今天 1').click();
  await button('2026年05月16日 1').click();
  await button('删除').click();
  await button('确定').click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('删除失败'));
  await expect.element(heading('2026年05月16日')).not.toBeInTheDocument();
  await expect.element(heading('今天')).toBeVisible();

  failing.mockRestore();
  await button('编辑').click();
  await button('今天 1').click();
  await button('删除').click();
  await button('确定').click();
  await expect.element(page.getByText('暂无数据')).toBeVisible();
});

test('up to nine photos are chosen, newest first', async () => {
  const photos: ImageModel[] = [];
  for (let count = 0; count < 10; count++) photos.unshift(await keep('今天'));
  const chosen = chooseWatermarkPhotos();
  await button('确定').click();
  expect(toasts).toEqual(['请选择照片']);
  for (let count = 10; count > 0; count--) await button(`今天 ${count}`).click();
  expect(toasts.at(-1)).toBe('最多选择9张照片');
  await button('今天 5').click();
  await button('确定').click();
  const paths = photos.map(({ fileAbsolutePath }) => fileAbsolutePath);
  expect(await chosen).toEqual([...paths.slice(1, 4), ...paths.slice(5)]);
});

test('what a photo does not know is written as an empty text', () => {
  const json = ImageModel.fromJson({ latitude: '33', fileId: null }).toJson();
  expect(json).toMatchObject({ latitude: '33', fileId: '', aspectRatio: '' });
});
