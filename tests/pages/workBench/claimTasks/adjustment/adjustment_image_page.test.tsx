import { expect, test, vi } from 'vitest';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { AdjustmentImagePageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_image_page_state';
import { Api } from '@/services/api/api';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { PhonePhotos } from '@/services/workbench/offline/phone_photos';
import { answerAt, loseAnswers } from '../../../../support/gateway';
import { drawPicture } from '../../../../support/pictures';
import { newRoute } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';
import { openCase, useCase } from './case';

const begun = '43208322026000011';
const picture = new File([await drawPicture(60, 40)], 'IMG_1.jpg');

/** The documents of a case, as the foot of its steps opens them. */
async function useDocuments({ canEdit = true, templatecode = '' } = {}) {
  await AuthService.saveUserInfo(
    UserInfo.fromJson({ userCode: 'lihua', comCode: '32083200', loginComCode: '32000000' }),
  );
  await OfflineService.creatTable();
  const gateway = await useCase(begun);
  const { adjustment } = (await openCase(begun)).editor!;
  const map = { canEdit, templatecode, saveAdjustmentReq: adjustment.toJson() };
  const { photos } = new AdjustmentImagePageState(newRoute(map), undefined);
  await photos.load();
  const add = (...groups: number[]) =>
    photos.add(
      groups.map((group) => ({
        imageDataModel: photos.groups[group]!,
        file: picture,
        latitude: '33.02',
        longitude: '119.04',
        directionangle: '86',
      })),
    );
  return { ...gateway, photos, add };
}

test('photos are sent one after the other, filed, and never kept on the phone', async () => {
  // Their names tell the time.
  vi.useRealTimers();
  const toasts = recordToasts();
  const { photos, add, sent, claim } = await useDocuments({ templatecode: 'T02' });
  const before = photos.groups[0]!.imageList!.length;
  await add(0, 0);
  expect(toasts).toContain('影像资料上传成功');
  const added = photos.groups[0]!.imageList!.slice(before);
  expect(added).toHaveLength(2);
  expect(new Set(added.map(({ fileName }) => fileName)).size).toBe(2);
  const type = photos.groups[0]!.itemResult!;
  expect((await sent(Api.FILE_UPLOAD))[0]).toMatchObject({
    busType: 'claim',
    systemId: 'system01',
  });
  const [request] = await sent(Api.SAVEIMGLIST);
  expect(request).toMatchObject({
    businessno: begun,
    policyno: claim.policyno,
    loginComCode: '32083200',
    fileList: [
      {
        fileId: added[0]!.fileId,
        fileName: expect.stringMatching(new RegExp(`^app影像资料${type.codecname}\\d{13}\\.jpg$`)),
        fileImgtypecode: '2',
        fileTypeCode: type.codeCode,
        fileSize: '10000',
        origin: 'app',
      },
    ],
  });
  expect(await new PhonePhotos(begun).list()).toEqual([]);
});

test('a photo that isn’t filed is dropped, and the next one is sent', async () => {
  const toasts = recordToasts();
  const { photos, add } = await useDocuments();
  const count = () => photos.groups.flatMap(({ imageList }) => imageList!).length;
  const before = count();
  answerAt(Api.SAVEIMGLIST, { rtnCode: '1', rtnMsg: '案件已结案' });
  await add(0, 1);
  expect(toasts.filter((text) => text === '影像资料上传失败!')).toHaveLength(2);
  answerAt(Api.FILE_UPLOAD, { rtnCode: '1' });
  await add(0);
  expect(toasts.at(-1)).toBe('影像资料上传失败!');
  expect(toasts).not.toContain('影像资料上传成功');
  expect(count()).toBe(before);
});

test('a photo whose filing isn’t answered is never called failed, and shows before the next one is added', async () => {
  const toasts = recordToasts();
  const { photos, add, sent } = await useDocuments();
  const before = photos.groups[0]!.imageList!.length;
  const regain = loseAnswers(Api.SAVEIMGLIST);
  await add(0);
  expect(photos.groups[0]!.imageList).toHaveLength(before + 1);
  await vi.waitFor(() => expect(toasts).toContain('影像资料上传成功'));

  const relent = loseAnswers(Api.QUER_PRP_LCERTIFY_IMG);
  await add(0);
  expect([photos.isPartial, photos.groups[0]!.imageList!.length]).toEqual([true, before + 1]);
  expect(toasts).not.toContain('影像资料上传失败!');
  regain();
  relent();
  await add(0);
  expect(await sent(Api.SAVEIMGLIST)).toHaveLength(3);
  expect(photos.groups[0]!.imageList).toHaveLength(before + 3);
});

test('of several photos, one whose filing isn’t answered doesn’t keep the next from being sent', async () => {
  const { photos, add } = await useDocuments();
  const before = photos.groups[0]!.imageList!.length;
  const regain = loseAnswers(Api.SAVEIMGLIST);
  const relent = answerAt(Api.QUER_PRP_LCERTIFY_IMG, () => {
    regain();
    relent();
    return Response.error();
  });
  await add(0, 0, 0);
  expect(photos.groups[0]!.imageList).toHaveLength(before + 3);
});

test('a photo that can’t be read doesn’t keep the next from being sent', async () => {
  const toasts = recordToasts();
  const { photos, add } = await useDocuments();
  const before = photos.groups[0]!.imageList!.length;
  vi.spyOn(FileReader.prototype, 'readAsDataURL').mockImplementationOnce(() => {
    throw new DOMException('', 'NotReadableError');
  });
  await add(0, 0);
  expect(toasts).toEqual(['影像资料上传失败!', '影像资料上传成功']);
  expect(photos.groups[0]!.imageList).toHaveLength(before + 1);
});

test('a photo is deleted when the gateway has done so, which else says why not', async () => {
  const toasts = recordToasts();
  const { photos, add, sent } = await useDocuments();
  await add(0);
  const [photo] = photos.groups[0]!.imageList!.slice(-1);
  const relent = answerAt(Api.QUERY_DELETE_FILE, { rtnCode: '1', rtnMsg: '该影像已审核' });
  await photos.delete([photo!]);
  expect(toasts.at(-1)).toBe('该影像已审核');
  expect(photos.groups[0]!.imageList).toContain(photo);
  relent();
  await photos.delete([photo!]);
  expect(toasts.at(-1)).toBe('删除成功');
  expect(photos.groups[0]!.imageList).not.toContain(photo);
  expect((await sent(Api.QUERY_DELETE_FILE))[0]).toMatchObject({
    deletePrplcertifyimgItemList: [{ fileid: photo!.fileId, businessno: begun, fileType: '0' }],
  });
});

test('a viewer changes nothing', async () => {
  const { photos } = await useDocuments({ canEdit: false });
  expect(photos.groups.some(({ canEdit }) => canEdit)).toBe(false);
  expect(photos.groups.some(({ imageList }) => imageList!.length > 0)).toBe(true);
});
