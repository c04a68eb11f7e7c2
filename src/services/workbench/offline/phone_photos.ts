// The photos of a case that lie on this phone: a file each, and a row of the table `file`.
//
// The file is written and deleted before its row: a row without its file can still be deleted, and is
// never sent. Whatever can't be done is an error.
import { DatabaseManager } from '@/controller/db/database_manager';
import { AuthService } from '@/controller/session/auth_service';
import { FileUploadReq } from '@/model/common/file_upload_req';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { documents } from '@/platform/folders';
import type { Outcome, Row } from '@/platform/sql';
import { assign } from '@/utils/assign';
import { isStorageFull } from '@/utils/storage_full';
import { ImageCacheManager } from '../../common/image_cache_manager';
import { deletePictures } from '../../common/picture_files';

/** A photo that isn't filed with its case yet; until then it has no `fileId`. */
export class PhonePhoto extends ResponseMaterialDto {
  /** Its id in the file store, once it is uploaded. */
  storeId = '';

  /** The origin that it is filed with, which only a photo with a position has. */
  get filedOrigin(): string | null {
    return this.latitude && this.longitude ? this.origin : null;
  }
}

/** What is known of a photo when it is taken. */
export type PhotoFacts = Record<
  'fileTypeCode' | 'latitude' | 'longitude' | 'directionangle',
  string
>;

/** The name of a new photo; a greater `attempt` gives another one, where the first is taken. */
export type PhotoNames = (attempt: number) => string;

export function namesByTime(typeName = ''): PhotoNames {
  const now = Date.now();
  return (attempt) => photoName(typeName, now + attempt);
}

/** A slash would lead into another folder. */
export const photoName = (typeName: string, rest: string | number) =>
  `app影像资料${typeName.replaceAll('/', '／')}${rest}.jpg`;

/** Keeps a photo under its own name, in the place of one that has it. */
export async function keepPhoto(
  number: string,
  fileName: string,
  content: FileSystemWriteChunkType,
  facts: PhotoFacts,
): Promise<PhonePhoto> {
  for (const name of [number, fileName]) {
    if (name === '' || name.includes('/')) throw new Error(`Not the name of a file: ${name}`);
  }
  const fileAbsolutePath = `images/${number}/${fileName}`;
  const { usercode, username, comCode } = await AuthService.getUserInfo();
  const row = {
    fileAbsolutePath,
    fileName,
    filePath: new FileUploadReq().filePath,
    ...facts,
    beforePolicyNum: number,
    proposalno: number,
    userCode: usercode,
    userName: username,
    loginComCode: comCode,
    standardflag: '1',
  };
  const columns = Object.keys(row);
  await documents.write(`gis/${fileAbsolutePath}`, content);
  await DatabaseManager.runOrFail(
    `insert into file (${columns.join()}) values (${columns.map(() => '?').join()})`,
    Object.values(row),
  );
  return photoOf(row);
}

export class PhonePhotos {
  /** By the number of a proposal or a claim. */
  constructor(private readonly number: string) {}

  async list(): Promise<PhonePhoto[]> {
    await this.adoptOldPhotos();
    return (await this.rows()).map(photoOf);
  }

  /** Keeps a new photo under the first name that is free. */
  async add(
    content: FileSystemWriteChunkType,
    facts: PhotoFacts,
    names: PhotoNames,
  ): Promise<PhonePhoto> {
    const pathOf = (attempt: number) => `gis/images/${this.number}/${names(attempt)}`;
    let attempt = 0;
    while (await documents.read(pathOf(attempt))) attempt++;
    try {
      return await keepPhoto(this.number, names(attempt), content, facts);
    } catch (error) {
      // On a full phone, what nobody will find mustn't take room.
      await documents.delete(pathOf(attempt)).catch(() => {});
      throw error;
    }
  }

  /** Notes where the file store has it, so that it needn't be uploaded again. */
  async noteUpload(photo: PhonePhoto, storeId: string, fileUrl: string | null): Promise<void> {
    const sql = 'update file set fileId = ?, fileUrl = ?';
    await this.change(photo, sql, [storeId, fileUrl]).catch((error) => {
      // A full phone gets room again only when its photos go on to the gateway.
      if (!isStorageFull(error)) throw error;
    });
    assign(photo, { storeId, fileUrl });
  }

  async changeType(photo: PhonePhoto, code: string): Promise<void> {
    await this.change(photo, 'update file set fileTypeCode = ?', [code]);
  }

  async delete(photo: PhonePhoto): Promise<void> {
    if (photo.fileName) await deletePictures(photo.filePath ?? '');
    await this.change(photo, 'delete from file');
  }

  /** The case has got another number. The files stay where they are. */
  async renumber(number: string): Promise<void> {
    const sql = 'update file set beforePolicyNum = ?, proposalno = ? where beforePolicyNum = ?';
    await DatabaseManager.runOrFail(sql, [number, number, this.number]);
  }

  private change({ fileName }: PhonePhoto, sql: string, values: unknown[] = []): Promise<Outcome> {
    const args = [...values, fileName ?? '', this.number];
    return DatabaseManager.runOrFail(`${sql} where fileName = ? and beforePolicyNum = ?`, args);
  }

  private async rows(): Promise<Row[]> {
    const sql = 'select * from file where beforePolicyNum = ?';
    return (await DatabaseManager.runOrFail(sql, [this.number])).rows;
  }

  /** Photos of an older store move here; those that can't be kept stay there. */
  private async adoptOldPhotos(): Promise<void> {
    const { comCode } = await AuthService.getUserInfo();
    const key = `${this.number}_${comCode ?? ''}`;
    const store = ImageCacheManager.getInstance();
    const photos = await store.getLocalImages(key);
    if (photos.length === 0) return;
    // An earlier attempt that was interrupted has kept some of them.
    const known = new Set((await this.rows()).map(({ fileName }) => fileName));
    const left: ResponseMaterialDto[] = [];
    for (const photo of photos) {
      if (!known.has(photo.fileName)) await this.adopt(photo).catch(() => left.push(photo));
    }
    if (left.length > 0) await store.replaceImages(key, left);
    else await store.deleteImages(key);
  }

  private async adopt(photo: ResponseMaterialDto): Promise<void> {
    const { typecode, latitude, longitude, directionangle, base64Image, fileName } = photo;
    const names = namesByTime();
    const content = await (await fetch(`data:;base64,${base64Image}`)).blob();
    await this.add(
      content,
      {
        fileTypeCode: typecode ?? '',
        latitude: latitude ?? '',
        longitude: longitude ?? '',
        directionangle: directionangle ?? '',
      },
      (attempt) => (attempt === 0 && fileName) || names(attempt),
    );
  }
}

function photoOf(row: Row): PhonePhoto {
  const { fileId, fileTypeCode, fileAbsolutePath } = row;
  return assign(PhonePhoto.fromJson(row), {
    fileId: '',
    storeId: (fileId ?? '') as string,
    typecode: fileTypeCode as string | null,
    filePath: `gis/${fileAbsolutePath}`,
    origin: 'APP',
  });
}
