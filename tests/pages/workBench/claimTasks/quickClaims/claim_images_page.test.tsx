import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { ClaimImagesPageState } from '@/pages/workBench/claimTasks/quickClaims/claim_images_page_state';
import { Api } from '@/services/api/api';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { useSignedInGateway } from '../../../../support/gateway';
import { drawPicture } from '../../../../support/pictures';
import { newRoute, openRoute, signInUser } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const picture = new File([await drawPicture(60, 40)], 'IMG_1.jpg');

beforeEach(() => OfflineService.creatTable());

test('photos wait on the phone, are filed with the quick claim, and deleted again', async () => {
  const { state, sent } = await useSignedInGateway();
  await signInUser();
  const toasts = recordToasts();
  const { registno } = state.claims.find(({ quick }) => quick?.status === '1')!;
  state.photos = state.photos.filter(({ businessno }) => businessno !== registno);
  const { photos } = new ClaimImagesPageState(newRoute({ businessno: registno }), undefined);
  await photos.load();
  const group = photos.groups.find(({ canEdit }) => canEdit)!;
  const place = { latitude: '33.02', longitude: '119.03', directionangle: '86' };
  await photos.add([{ imageDataModel: group, file: picture, ...place }]);
  expect(await sent(Api.QUICK_SAVE_IMAGES)).toEqual([]);

  await photos.send(true);
  expect(await sent(Api.QUICK_SAVE_IMAGES)).toMatchObject([
    {
      businessno: null,
      registno,
      policyno: null,
      riskCode: null,
      userCode: 'lihua',
      fileList: [{ fileImgtypecode: '1', fileTypeCode: group.itemResult!.codeCode, fileSize: '0' }],
    },
  ]);
  expect(state.photos.filter(({ businessno }) => businessno === registno)).toHaveLength(1);

  await photos.delete(group.imageList!);
  expect(await sent(Api.QUICK_DELETE_IMAGES)).toMatchObject([
    { deletePrplcertifyimgItemList: [{ businessno: registno, serialno: 1, fileType: '0' }] },
  ]);
  expect([toasts, group.imageList]).toEqual([['删除成功'], []]);
});

test('whoever only looks sees what has been filed, and no switch', async () => {
  const { state } = await useSignedInGateway();
  const { registno } = state.claims.find(({ quick }) => quick?.status === '4')!;
  await openRoute('/quick_claims_image/', { businessno: registno, enableEdit: false });
  await expect.element(page.getByRole('button', { name: '受损标的照片 1/1' })).toBeVisible();
  expect(page.getByRole('switch').elements()).toEqual([]);
});
