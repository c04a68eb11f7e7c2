// The file store, and what is read off identity cards.
import { type Endpoints, open, refuse } from './endpoint';
import { newsPictures } from './news';
import { isOfAnimals, sampleClaimPhotos } from './sample_claims';
import type { State } from './state';

/**
 * Sample pictures keep their SVG source as a string, uploads their bytes. `type` goes out
 * unchanged as the Content-Type when the file is viewed.
 */
interface StoredFile {
  name: string;
  type: string;
  content: Uint8Array<ArrayBuffer> | string;
}

/**
 * Ends in a slash because file ids are appended to it directly. The links in the upload replies
 * and the key of the GET endpoint both build on it, so they keep matching.
 */
export const viewPath = '/temp/api/v1/insurance/public/file/view/';

/** A rice field under the sky, as a photograph of it would look from afar. */
const field = (sky: string, rice: string) => `<svg xmlns="http://www.w3.org/2000/svg"
  width="1200" height="800" viewBox="0 0 12 8" stroke-width=".06">
  <path fill="${sky}" d="M0 0h12v8H0z"/><path fill="#6d8a5c" d="M0 3.3q3-.7 6-.2t6-.3V8H0z"/>
  <path fill="${rice}" d="M0 3.8h12V8H0z"/>
  <path stroke="#0003" d="M6 3.8 0 5.2M6 3.8-3 8M6 3.8 1 8M6 3.8 4.4 8M6 3.8 7.6 8M6 3.8 11 8M6 3.8 15 8M6 3.8l6 1.4"/>
</svg>`;

/** A sow behind the bars of her pen. */
const pen = `<svg xmlns="http://www.w3.org/2000/svg" width="1200" height="800" viewBox="0 0 12 8">
  <path fill="#c9c2b4" d="M0 0h12v8H0z"/><path fill="#a08f74" d="M0 5.2h12V8H0z"/>
  <path fill="#d9a594" d="M4 5h.7v1.6H4zM7 5h.7v1.6H7z"/>
  <ellipse fill="#e3b5a4" cx="5.8" cy="4.4" rx="2.5" ry="1.3"/>
  <circle fill="#e3b5a4" cx="8.4" cy="3.9" r=".9"/><path fill="#d9a594" d="M8 3.2l.2-.9.7.6zM9.1 3.7h.6v.6h-.6z"/>
  <path stroke="#6f6a60" stroke-width=".15" d="M0 2.4h12M0 6.9h12M1 2v5.3M3 2v5.3M10.5 2v5.3"/>
</svg>`;

const claimPictures = (): Record<string, string> =>
  Object.fromEntries(
    sampleClaimPhotos().map(({ fileId, businessno }) => [
      fileId,
      isOfAnimals(businessno) ? pen : field('#b9c4c9', '#b39a4d'),
    ]),
  );

/**
 * Every call builds a new map, so files added to one don't turn up in another. Where ids coincide,
 * the later spread wins: claim pictures over news pictures over those written out here.
 */
export const sampleFiles = () =>
  new Map<string, StoredFile>(
    Object.entries({
      F202606180001: field('#a8d4ee', '#7fa83c'),
      F202606180002: field('#c3dfeb', '#94b547'),
      F202609050001: field('#b9c4c9', '#b39a4d'),
      F202606210001: field('#9fcbe6', '#8db04a'),
      F202606210002: field('#bcd9ea', '#79a13a'),
      ...newsPictures,
      ...claimPictures(),
    }).map(([id, content]) => [id, { name: `${id}.svg`, type: 'image/svg+xml', content }]),
  );

/** Keeps a file that arrived as Base64, and gives its id. */
function store(state: State, name: string, base64: string): string {
  // atob gives one character per byte, with codes from 0 to 255, so the character codes are the
  // file's bytes. It throws on text that isn't Base64, such as a whole data URL, whose prefix has
  // to be gone by now.
  const content = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
  // The 32 hex digits after the F keep uploads apart from the ids written out in sampleFiles,
  // which have 12 digits.
  const id = `F${crypto.randomUUID().replaceAll('-', '')}`;
  state.files.set(id, { name, type: /png$/i.test(name) ? 'image/png' : 'image/jpeg', content });
  return id;
}

function upload(state: State, { fileName, fileBase64, doZip }: Record<string, string>) {
  if (!fileName || !fileBase64) return refuse('上传文件不能为空');
  const keep = () => store(state, fileName, fileBase64);
  const fileId = keep();
  const file = { fileId, fileUrl: viewPath + fileId };
  if (!doZip) return file;
  // The second call stores the same bytes again under an id of their own, so each link works
  // without the other.
  const zipFileId = keep();
  return { ...file, zipFileId, zipFileUrl: viewPath + zipFileId };
}

/** Whatever card the picture shows, it belongs to 沈桂芳. */
function recognise(state: State, picture: string, card: object) {
  // The empty list stands in for a failed match. A missing picture, plain Base64 without the
  // prefix and a prefix with nothing behind it thus all leave `base64` undefined, and the one
  // check below refuses them before anything is stored.
  const [, base64] = /^data:image\/\w+;base64,(.+)$/.exec(picture) ?? [];
  if (!base64) return refuse('未识别到身份证，请重新拍摄');
  return { fileId: store(state, '身份证.jpg', base64), ...card };
}

/**
 * Counts bytes for an upload and characters for SVG text. An id that isn't stored gives 0.
 */
export const sizeOf = (state: State, id: string) => state.files.get(id)?.content.length ?? 0;

export const fileEndpoints: Endpoints = {
  'POST /temp/api/v1/insurance/public/file/upload': ({ body, state }) => upload(state, body),
  'POST /api/v1/insurance/public/uploadImage': ({ body, state }) => upload(state, body),

  // Pictures are fetched by the page's image elements, which send no token.
  [`GET ${viewPath}`]: open(({ id, state }) => {
    const file = state.files.get(id);
    return file
      ? new Response(file.content, { headers: { 'Content-Type': file.type } })
      : new Response(null, { status: 404 });
  }),

  'POST /temp/api/v1/public/ocr/getPositiveIdentityCardsAndUpload': ({ body, state }) =>
    recognise(state, body.imageInBase64Format, {
      name: '沈桂芳',
      sex: '女',
      sexCode: '2',
      nationality: '汉',
      dateOfBirth: '1968年5月12日',
      residentialAddress: '江苏省泽安县稻香镇新圩村三组12号',
      idCardNumber: '320832196805123427',
    }),

  'POST /temp/api/v1/public/ocr/oppositeIdentityCardsAndUpload': ({ body, state }) =>
    recognise(state, body.imageInBase64Format, {
      handleAdress: '泽安县公安局',
      startDate: '2018.06.21',
      endDate: '长期',
    }),
};
