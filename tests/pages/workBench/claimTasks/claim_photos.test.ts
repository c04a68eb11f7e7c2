import { beforeEach, expect, test, vi } from 'vitest';
import { DatabaseManager } from '@/controller/db/database_manager';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { claimPhotos } from '@/pages/workBench/claimTasks/claim_photos';
import { Api } from '@/services/api/api';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { CasePhotos } from '@/widgets/photos/case_photos';
import { answerAt, useSignedInGateway } from '../../../support/gateway';
import { drawPicture } from '../../../support/pictures';
import { recordToasts } from '../../../support/toasts';

const picture = new File([await drawPicture(60, 40)], 'IMG_1.jpg');

beforeEach(() => OfflineService.creatTable());

async function open(businessno: string) {
  const { policyno, riskcode } = { policyno: '23208322026000033', riskcode: '3203' };
  const photos = new CasePhotos({
    number: businessno,
    archive: claimPhotos({ businessno, policyno, riskcode, templatecode: 'T02' }),
    codeType: 'ImageType',
    canEdit: ({ codeCode }) => codeCode !== 'Z999',
    isOffline: false,
  });
  await photos.load();
  return photos;
}

test('a photo sent at once is filed with its claim, moved and deleted again', async () => {
  const { state, sent } = await useSignedInGateway('zhouping');
  const toasts = recordToasts();
  const user = { usercode: 'zhouping', comCode: '32083200', loginComCode: '32000000' };
  await AuthService.saveUserInfo(UserInfo.with(user));
  const { registno } = state.claims[1]!;
  const photos = await open(registno);
  const place = { latitude: '33.02', longitude: '119.03', directionangle: '86' };
  await photos.add([{ imageDataModel: photos.groups[0]!, file: picture, ...place }]);
  expect(await sent(Api.FILE_UPLOAD)).toMatchObject([{ busType: 'claim' }]);
  const [photo] = photos.groups[0]!.imageList!;
  expect([Boolean(photo!.fileId), photo!.serialno]).toEqual([true, '1']);
  expect(await sent(Api.SAVEIMGLIST)).toMatchObject([
    {
      businessno: registno,
      loginComCode: user.comCode,
      fileList: [{ fileId: photo!.fileId, fileImgtypecode: '2', fileUrl: null, origin: 'APP' }],
    },
  ]);

  await photos.options.archive!.move([photo!], 'Z207');
  const filed = () => state.photos.filter(({ businessno }) => businessno === registno);
  expect(filed()).toMatchObject([{ typecode: 'Z207' }]);
  await photos.delete([photo!]);
  expect([filed(), photos.groups[0]!.imageList]).toEqual([[], []]);
  expect(await sent(Api.QUERY_DELETE_FILE)).toMatchObject([
    { deletePrplcertifyimgItemList: [{ serialno: 1, lossitemcode: '1', fileType: '0' }] },
  ]);
  await vi.waitFor(() => expect(toasts).toEqual(['删除成功']));

  const nowhere = { latitude: '', longitude: '', directionangle: '' };
  await photos.add([{ imageDataModel: photos.groups[0]!, file: picture, ...nowhere }]);
  expect((await sent(Api.SAVEIMGLIST))[1]!.fileList).toMatchObject([{ origin: null }]);
  const refusal = { rtnCode: '9999', rtnMsg: '该影像已审核' };
  answerAt(Api.QUERY_DELETE_FILE, refusal);
  await photos.delete(photos.groups[0]!.imageList!);
  photos.isBatch = true;
  await photos.delete(photos.groups[0]!.imageList!);
  await vi.waitFor(() => expect(toasts).toEqual(['删除成功', '删除失败', refusal.rtnMsg]));
});

test('a case with many photos shows the first hundred, and files none of the others again', async () => {
  const { state, sent } = await useSignedInGateway('zhouping');
  const { registno } = state.claims[1]!;
  const photos = await open(registno);
  const place = { latitude: '33.02', longitude: '119.03', directionangle: '86' };
  const loseAnswer = answerAt(Api.SAVEIMGLIST, async (request, ask) => {
    const [sample] = state.photos;
    const many = Array.from({ length: 120 }, (_, index) => ({
      ...sample!,
      businessno: registno,
      fileId: `F${index}`,
      typecode: 'Z207',
    }));
    state.photos.push(...many);
    await ask(request);
    return Response.error();
  });
  await photos.add([{ imageDataModel: photos.groups[0]!, file: picture, ...place }]);
  loseAnswer();
  expect(photos.upload.photos).toEqual([]);
  expect(await sent(Api.SAVEIMGLIST)).toHaveLength(1);
  const reopened = await open(registno);
  expect(reopened.groups.flatMap(({ imageList }) => imageList)).toHaveLength(100);
});

test('a waiting photo of a type that is no more shows where it can be changed', async () => {
  const { state } = await useSignedInGateway('zhouping');
  const { registno } = state.claims[2]!;
  await DatabaseManager.insert(
    'insert into file (fileAbsolutePath, fileName, fileTypeCode, beforePolicyNum) values (?, ?, ?, ?)',
    [`images/${registno}/1.jpg`, '1.jpg', 'Z300', registno],
  );
  const photos = await open(registno);
  const names = photos.groups.filter(({ imageList }) => imageList!.length > 0);
  expect(names.map(({ itemResult }) => itemResult!.codeCode)).toEqual(['Z200']);
});

test('a save waits for all photos, and asks again for those that it couldn’t get', async () => {
  const { state } = await useSignedInGateway('zhouping');
  const toasts = recordToasts();
  const { businessno } = state.photos.find(({ typecode }) => typecode === 'Z092')!;
  const relent = answerAt(Api.QUER_PRP_LCERTIFY_IMG, { rtnCode: '9999', rtnMsg: '系统维护中' });
  const photos = await open(businessno);
  expect(await photos.isComplete()).toBe(false);
  await vi.waitFor(() => expect(toasts).toContain('系统维护中'));
  relent();
  expect(await photos.isComplete()).toBe(true);
  expect(photos.groups.flatMap(({ imageList }) => imageList)).toHaveLength(2);
});
