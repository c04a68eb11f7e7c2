import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { RouterUtil } from '@/controller/router/router_util';
import {
  openProposalImages,
  UploadImagUIType,
} from '@/pages/workBench/policyTasks/underwriting/open_proposal_images';
import { UploadItemImagePageNewSate } from '@/pages/workBench/policyTasks/underwriting/upload_item_image_page_new_state';
import { Api } from '@/services/api/api';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { useSignedInGateway } from '../../../../support/gateway';
import { drawPicture } from '../../../../support/pictures';
import { newRoute, openMainPage } from '../../../../support/screens';

/** It has a photo of type "41" and one of type "42". */
const proposalno = 'T3208322026000118';

beforeEach(() => OfflineService.creatTable());

test('new photos are sent at once, numbered within their type', async () => {
  const { state: gateway, requests } = await useSignedInGateway();
  const { photos } = new UploadItemImagePageNewSate(newRoute(), { proposalno, canEdit: true });
  await photos.load();
  const group = photos.groups.find(({ itemResult }) => itemResult!.codeCode === '41')!;
  const file = new File([await drawPicture(30, 20)], '1.jpg');
  const nowhere = { latitude: '', longitude: '', directionangle: '' };
  await photos.add([1, 2].map(() => ({ imageDataModel: group, file, ...nowhere })));
  const uploads = requests.filter(({ url }) => url === Api.FILE_UPLOAD);
  const names = await Promise.all(uploads.map(async (upload) => (await upload.json()).fileName));
  expect(names).toEqual(['app影像资料标的全景照片图片2.jpg', 'app影像资料标的全景照片图片3.jpg']);
  const [, second, third] = gateway.photos.filter(({ typecode }) => typecode === '41');
  expect([second, third]).toMatchObject(names.map((fileName) => ({ fileName, origin: null })));
});

const headings = () =>
  page
    .getByRole('heading', { level: 2 })
    .elements()
    .map(({ textContent }) => textContent);

test.each([
  { about: 'with photos', number: proposalno, types: ['标的全景照片', '标的近景照片'] },
  { about: 'without any', number: 'T1', types: expect.arrayContaining(['投保单', '其他资料']) },
])(
  'who only looks at a proposal $about sees no empty types beside full ones',
  async ({ number, types }) => {
    await useSignedInGateway();
    await openMainPage();
    openProposalImages({ proposalno: number, canEdit: false, mode: UploadImagUIType.view });
    await vi.waitFor(() => expect(headings()).toEqual(types));
    expect(page.getByRole('button', { name: /添加|删除|批量/ }).elements()).toEqual([]);
    // Until it is closed, it opens no second time.
    RouterUtil.pop();
  },
);
