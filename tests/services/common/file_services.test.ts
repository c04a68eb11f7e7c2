import { expect, test, vi } from 'vitest';
import { CaptchaImgDto } from '@/model/common/captcha_img_dto';
import { FileIdQueryReq } from '@/model/common/file_id_query';
import { FileUploadReq } from '@/model/common/file_upload_req';
import { QueryPrplcertifyimgReq } from '@/model/common/query_prplcertifyimg_resp';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { FileList } from '@/model/workbench/policyTasks/file_list';
import { FileSaveReq } from '@/model/workbench/policyTasks/file_save_req';
import { HttpError } from '@/platform/http';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { CustomerOcrService } from '@/services/common/customer_ocr_service';
import { FileUploadService } from '@/services/common/file_upload_service';
import { FileSaveService } from '@/services/workbench/policyTasks/file_save_service';
import { fileToBase64 } from '@/utils/base64';
import { answerRequests, useSampleGateway, useSignedInGateway } from '../../support/gateway';
import { missingKeys } from '../../support/gateway_keys';
import { drawPicture } from '../../support/pictures';
import { recordToasts } from '../../support/toasts';

const view = `${Api.TEST_OPEN_URL}/temp/api/v1/insurance/public/file/view/`;

const photo = async () =>
  FileUploadReq.with({
    busType: 'claim',
    fileName: '现场.jpg',
    fileBase64: await fileToBase64(await drawPicture(30, 20)),
  });

test('an upload names the folder of the day, and the store shows the file', async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1), toFake: ['Date'] });
  const { requests } = await useSignedInGateway();
  const request = await photo();
  vi.useRealTimers();
  const { fileId, ...rest } = await FileUploadService.fileUploadInfo(request);
  expect(Object.keys(rest)).toEqual(['fileUrl']);
  expect(await requests[0]!.text()).toBe(
    `{"busType":"claim","compress":null,"fileAbsolutePath":null,"fileName":"现场.jpg",` +
      `"filePath":"/2026/03/01","systemId":"system01","fileBase64":"${request.fileBase64}",` +
      `"doZip":null,"zipSize":null}`,
  );
  // As an image element asks for it: without a token.
  const shown = await netUtils.fetch(view + fileId);
  expect(await createImageBitmap(await shown.blob())).toMatchObject({ width: 30, height: 20 });
});

test('the store tells of a reduced copy, if it made one', async () => {
  await useSignedInGateway();
  const request = await photo();
  const plain = await FileUploadService.fileUpload_thumbnail(request);
  expect(Object.keys(plain)).toEqual(['fileId', 'fileUrl', 'zipFileId', 'zipFileUrl']);
  expect(plain).toMatchObject({ zipFileId: null, zipFileUrl: null });
  Object.assign(request, { doZip: true, zipSize: 10 });
  const reduced = await FileUploadService.fileUpload_thumbnail(request);
  expect(reduced.zipFileId).toMatch(/^F/);
});

test('only a reply with a file id is an upload', async () => {
  const toasts = recordToasts();
  const request = await photo();
  const replies: [unknown, string][] = [
    [{ rtnCode: '9999', rtnMsg: '文件过大' }, '文件过大'],
    [{ rtnCode: '0000', fileId: '', fileUrl: '/a.jpg' }, '服务异常!'],
    [null, '服务异常!'],
  ];
  for (const [reply, message] of replies) {
    answerRequests(() => Response.json(reply));
    expect(await FileUploadService.fileUploadInfo(request)).toEqual({});
    expect(await FileUploadService.fileUpload_thumbnail(request)).toEqual({});
    await vi.waitFor(() => expect(toasts.splice(0)).toEqual([message, message]));
  }
  answerRequests(() => Response.json({}, { status: 500 }));
  await expect(FileUploadService.fileUploadInfo(request)).rejects.toThrow();
});

test('the photos of a proposal', async () => {
  const { requests } = await useSignedInGateway();
  const businessno = 'T3208322026000118';
  const request = FileIdQueryReq.with({ businessno });
  const { ResponseMaterialDto: photos } = await FileSaveService.queryFileInfo(request);
  expect(photos).toHaveLength(2);
  expect(photos![0]).toMatchObject({ fileId: 'F202606180001', serialno: '1', origin: 'APP' });
  expect(photos![0]).toBeInstanceOf(ResponseMaterialDto);

  const sent = await requests[0]!.json();
  const keys =
    'businessno description familyname familyno fileid filename filepath filetype flag operatetime ' +
    'operatorcode operatorname picname policyno serialno sysfilename typecode validstatus';
  expect(missingKeys(sent, keys)).toEqual([]);
  expect(Object.values(sent).filter((value) => value !== null)).toEqual([businessno]);
});

test('uploaded photos are registered with a proposal, moved and removed', async () => {
  const toasts = recordToasts();
  const { state } = await useSignedInGateway();
  const proposalno = 'P1';
  const photosOf = () => state.photos.filter(({ businessno }) => businessno === proposalno);
  const save = (file: Partial<FileList>) =>
    FileSaveService.fileSaveInfo(FileSaveReq.with({ proposalno, fileList: [FileList.with(file)] }));

  const { fileId } = await FileUploadService.fileUploadInfo(await photo());
  expect(await save({ fileId, fileName: '现场.jpg', fileTypeCode: '41' })).toBe('0000');
  expect(await FileSaveService.changeMateriaType([{ changetype: '42', fileid: fileId! }])).toBe(
    true,
  );
  expect(photosOf()).toMatchObject([{ fileId, typecode: '42' }]);
  expect(await save({ fileId, dealflag: 'D' })).toBe('0000');
  expect(photosOf()).toEqual([]);
  expect(toasts).toEqual([]);

  const claimMove = { changetype: 'Z092', fileid: fileId!, businessno: 'R1' };
  expect(await FileSaveService.changePrplcerimgList([claimMove])).toBe(false);
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['影像资料不存在']));
  answerRequests(() => Response.json({ rtnCode: '9999' }));
  expect(await save({})).toBe('9999');
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['服务器异常']));
  answerRequests(() => new Response());
  expect([await save({}), await FileSaveService.changeMateriaType([])]).toEqual([null, false]);
  expect(toasts).toEqual([]);
});

test('a photo is removed by its id alone', () => {
  const { fileList, ...request } = FileSaveReq.with({
    fileList: [FileList.with({ dealflag: 'D', fileId: 'F1' })],
  }).toJson() as { fileList: object[] };
  expect(Object.keys(request)).toEqual([
    'loginComCode',
    'proposalno',
    'riskCode',
    'userCode',
    'userName',
    'standardflag',
  ]);
  const keys =
    'dealflag directionangle familyname familyno fileBase64 fileId fileName fileTypeCode fileUrl ' +
    'latitude longitude origin picName';
  expect(missingKeys(fileList[0]!, keys)).toEqual([]);
  expect(Object.values(fileList[0]!).filter(Boolean)).toEqual(['D', 'F1']);
});

test('the images of a claim become photos', async () => {
  await useSignedInGateway();
  const page = QueryPrplcertifyimgReq.with({
    businessno: '43208322026000027',
    pageNum: 0,
    pageSize: 100,
    typecode: '',
  });
  const { pageInfo } = (await FileSaveService.queryPrplceritifyimg(page))!;
  expect(pageInfo).toMatchObject({ totalCount: 1, pages: 1 });
  const [image] = pageInfo!.content!;
  const asPhoto = ResponseMaterialDto.fromJson(image!.toJson());
  expect(asPhoto).toMatchObject({ fileId: 'F202609050001', serialno: '1', fileName: '' });
  expect(asPhoto.toJson()).not.toHaveProperty('fileSize');
  expect(ResponseMaterialDto.fromJson({ fileId: '', fileid: 7, fileSize: 12 })).toMatchObject({
    fileId: '7',
    fileSize: 12,
  });
});

test('a list that did not arrive is empty, and the user is told', async () => {
  const toasts = recordToasts();
  const queries = [
    () => FileSaveService.queryFileInfo(new FileIdQueryReq()),
    () => FileSaveService.queryPrplceritifyimg(new QueryPrplcertifyimgReq()),
  ] as const;
  answerRequests(() => Response.json(null));
  expect(await queries[0]()).toMatchObject({ ResponseMaterialDto: null });
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['服务异常!']));
  await expect(queries[1]()).rejects.toThrow(HttpError);
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['服务异常!']));
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '无权查看' }));
  expect(await queries[0]()).toMatchObject({ ResponseMaterialDto: null });
  answerRequests(() =>
    Response.json({ rtnCode: '0000', pageInfo: { content: [{ serialno: '一' }] } }),
  );
  await expect(queries[1]()).rejects.toThrow(HttpError);
});

test('an identity card is read off its two sides', async () => {
  const { requests } = await useSignedInGateway();
  const picture = await fileToBase64(await drawPicture(30, 20));
  expect(await CustomerOcrService.queryIdentificationCards(picture)).toMatchObject({
    name: '沈桂芳',
    idCardNumber: '320832196805123427',
    rtnCode: '0000',
  });
  expect(await CustomerOcrService.queryIdentificationCardsReverse(picture)).toMatchObject({
    handleAdress: '泽安县公安局',
    endDate: '长期',
  });
  const bodies = await Promise.all(requests.map((request) => request.json()));
  expect(bodies).toEqual(
    ['jpg', 'png'].map((format) => ({
      imageInBase64Format: `data:image/${format};base64,${picture}`,
      systemOrigin: 'Ovk-App',
      businessType: 'Ovk-App-BusinessesIndividualsInfo',
    })),
  );

  const unread = await CustomerOcrService.queryIdentificationCards('');
  expect(unread).toMatchObject({ rtnCode: '9999', idCardNumber: null, name: null });
  for (const reply of [null, 'card', { name: [] }]) {
    answerRequests(() => Response.json(reply));
    await expect(CustomerOcrService.queryIdentificationCards(picture)).rejects.toThrow();
  }
});

test('a captcha arrives as a data address', async () => {
  const { state } = useSampleGateway();
  const { data } = await netUtils.postNoparams(`${Api.CAPTCHA_GEN_IMG}?expirationType=SMS`);
  const captcha = CaptchaImgDto.fromJson(data);
  expect(state.captchas.get(captcha.captchaId!)).toMatch(/^\d{4}$/);
  const image = new Image();
  image.src = `data:image/png;base64,${captcha.captchaImg}`;
  await image.decode();
  expect(image.naturalWidth).toBe(228);
  for (const captchaImg of [undefined, '', 'iVBORw0KGgo=']) {
    expect(CaptchaImgDto.fromJson({ captchaImg }).captchaImg).toBe('');
  }
});
