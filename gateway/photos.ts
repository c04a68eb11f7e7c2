// The photos of proposals and claims. Each shows a file of the file store.
import { claimOf } from './claims';
import { type Call, type Endpoints, pageOf, Refusal, refuse } from './endpoint';
import { sizeOf, viewPath } from './files';
import { type Fields, proposalNumber } from './proposals';
import { sampleClaimPhotos } from './sample_claims';
import type { State } from './state';

/** A photo registered with a proposal, or with a claim by its report number. */
export interface Photo {
  businessno: string;
  fileId: string;
  fileName: string;
  /** The material type of a proposal, the image type of a claim. */
  typecode: string;
  serialno: number;
  latitude?: string;
  longitude?: string;
  directionangle?: string;
  origin?: string;
  /** The code of the plot that it shows. */
  blockno?: string;
}

const taken = { latitude: '33.024817', longitude: '119.036254', origin: 'APP' };

export const samplePhotos = (): Photo[] => [
  {
    businessno: 'T3208322026000118',
    fileId: 'F202606180001',
    fileName: '新圩村一组水稻.jpg',
    typecode: '41',
    serialno: 1,
    directionangle: '86',
    ...taken,
  },
  {
    businessno: 'T3208322026000118',
    fileId: 'F202606180002',
    fileName: '新圩村二组水稻.jpg',
    typecode: '42',
    serialno: 2,
  },
  {
    businessno: '43208322026000027',
    fileId: 'F202609050001',
    fileName: '受淹地块.jpg',
    typecode: 'Z207',
    serialno: 1,
    directionangle: '172',
    ...taken,
  },
  {
    businessno: proposalNumber(124, false),
    fileId: 'F202606210001',
    fileName: '北圩一号田.jpg',
    typecode: '26',
    serialno: 1,
    directionangle: '34',
    ...taken,
  },
  {
    businessno: proposalNumber(124, false),
    fileId: 'F202606210002',
    fileName: '高标准农田东片.jpg',
    typecode: '42',
    serialno: 2,
  },
  ...sampleClaimPhotos(),
];

/** Registers pictures of the file store with a proposal or a claim. */
export function addPhotos(state: State, businessno: string, files: Record<string, string>[]): void {
  let serialno = state.photos.filter((photo) => photo.businessno === businessno).length;
  for (const { fileId, fileName, fileTypeCode, ...file } of files) {
    const { latitude, longitude, directionangle, origin, blockno } = file;
    const place = { latitude, longitude, directionangle, origin, blockno };
    serialno++;
    state.photos.push({ businessno, fileId, fileName, typecode: fileTypeCode, serialno, ...place });
  }
}

/** Puts photos under other types: all of them, or none if one is missing. */
function movePhotos(state: State, moves: { fileid: string; changetype: string }[]) {
  const photoOf = (id: string) => state.photos.find(({ fileId }) => fileId === id);
  if (!moves.every(({ fileid }) => photoOf(fileid))) return refuse('影像资料不存在');
  for (const { fileid, changetype } of moves) photoOf(fileid)!.typecode = changetype;
  return {};
}

/** The photos of a claim, under the keys that claims have for them. */
export const imagesOf = (state: State, number: string) =>
  state.photos
    .filter(({ businessno }) => businessno === number)
    .map(({ fileId, fileName, ...photo }) => ({
      ...photo,
      fileid: fileId,
      displayname: fileName,
      imgsize: sizeOf(state, fileId),
    }));

/** Files photos under a number of a claim, each once; gives their serial numbers. */
export function registerPhotos(state: State, number: string, files: Record<string, string>[]) {
  if (!files.every(({ fileId = '' }) => state.files.has(fileId))) {
    throw new Refusal('影像资料不存在，请重新上传');
  }
  const filed = () => state.photos.filter(({ businessno }) => businessno === number);
  const known = new Set(filed().map(({ fileId }) => fileId));
  addPhotos(
    state,
    number,
    files.filter(({ fileId = '' }) => !known.has(fileId)),
  );
  return filed().filter((photo) => files.some(({ fileId }) => fileId === photo.fileId));
}

export function filePhotos({ body, state }: Call) {
  const number = body.businessno || body.registno;
  claimOf(state, number);
  const photos = registerPhotos(state, number, body.fileList ?? []);
  return { materialParamList: photos.map(({ serialno, fileId }) => [number, serialno, fileId]) };
}

export function deletePhotos({ body, state }: Call) {
  const ids: string[] = body.deletePrplcertifyimgItemList.map(({ fileid }: Fields) => fileid);
  const isFiled = (id: string) => state.photos.some(({ fileId }) => fileId === id);
  if (!ids.every(isFiled)) return refuse('影像资料不存在');
  state.photos = state.photos.filter(({ fileId }) => !ids.includes(fileId));
  return {};
}

export const photoEndpoints: Endpoints = {
  'POST /api/v1/proposal/public/queryPrpmaterialByConditionGis': ({ body, state }) =>
    state.photos
      .filter(({ businessno }) => businessno === body.businessno)
      .map((photo) => ({
        ...photo,
        fileTypeCode: photo.typecode,
        fileUrl: viewPath + photo.fileId,
        fileSize: sizeOf(state, photo.fileId),
      })),

  'POST /temp/api/v1/insurance/public/prplcertifyimg/queryPrplcertityimgPageList': ({
    body: { businessno, typecode, pageNum, pageSize },
    state,
  }) => {
    const images = imagesOf(state, businessno).filter(
      (image) => !typecode || image.typecode === typecode,
    );
    return { pageInfo: pageOf(images, pageNum, pageSize, 0) };
  },

  'POST /temp/api/v1/insurance/agriculture/prpmaterial/savePrpmaterial': ({ body, state }) => {
    const files: Record<string, string>[] = body.fileList;
    const added = files.filter(({ dealflag }) => dealflag !== 'D');
    const deleted = files.filter((file) => !added.includes(file)).map(({ fileId }) => fileId);
    if (!body.proposalno) return refuse('业务号不能为空');
    if (!added.every(({ fileId = '' }) => state.files.has(fileId))) {
      return refuse('影像资料不存在，请重新上传');
    }
    state.photos = state.photos.filter(
      ({ businessno, fileId }) => businessno !== body.proposalno || !deleted.includes(fileId),
    );
    addPhotos(state, body.proposalno, added);
    return {};
  },

  'POST /api/v1/insurance/public/prpmaterial/changeMaterialType': ({ body, state }) =>
    movePhotos(state, body.changeMaterialDtoList),
  'POST /api/v1/insurance/public/prplcertifyimg/changePrplcertifyimgPageList': ({ body, state }) =>
    movePhotos(state, body.changePrplcertifyimgItemList),

  'POST /api/v1/insurance/public/prplcertifyimg/savePrplcertifyImgList': filePhotos,
  'POST /api/v1/insurance/public/prplcertifyimg/deletePrplcertityimgPageList': deletePhotos,
};
