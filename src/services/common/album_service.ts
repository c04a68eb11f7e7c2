// The watermark camera's photos on this phone: a file in the album and a row that describes it.
import { DatabaseManager } from '@/controller/db/database_manager';
import { insertRow } from '@/controller/db/insert_row';
import { ImageModel } from '@/model/common/image_model';
import type { UserInfo } from '@/model/user/user_info';
import { documents } from '@/platform/folders';
import { DateFormat, DateUtil } from '@/utils/date_util';
import { deletePictures } from './picture_files';

const folder = 'cameraimages/camera/';
const database = { dbNmae: 'hesuitong.db' };

type Facts = Pick<ImageModel, 'latitude' | 'longitude' | 'directionangle' | 'aspectRatio'>;

export class AlbumService {
  /** The user's photos, newest first: all, so many of them, or those that are older than one. */
  static async query(
    userCode: string,
    { count = -1, olderThan }: { count?: number; olderThan?: ImageModel } = {},
  ): Promise<ImageModel[]> {
    const name = olderThan?.fileName ?? null;
    const rows = await DatabaseManager.query(
      'select * from file where userCode = ? and (? is null or fileName < ?) order by fileName desc limit ?',
      [userCode, name, name, count],
      database,
    );
    return rows.map((row) => {
      const photo = ImageModel.fromJson(row);
      // Other versions have stored where the folder lay on the phone.
      photo.fileAbsolutePath = photo.fileAbsolutePath?.replace(/^.*?(?=cameraimages)/s, '') ?? '';
      return photo;
    });
  }

  /** Writes the file; the name says who took the photo and when. */
  static async write(picture: Blob, userCode: string): Promise<ImageModel> {
    const now = Date.now();
    for (let second = 0; ; second++) {
      const time = DateUtil.getDateStrByMs(now + second * 1000, DateFormat.NORMAL);
      const fileName = `${userCode}${time.replace(/\D/g, '')}.jpg`;
      const fileAbsolutePath = folder + fileName;
      // Another photo of this second keeps its name.
      if (await documents.read(fileAbsolutePath)) continue;
      await documents.write(fileAbsolutePath, picture);
      return ImageModel.with({ fileAbsolutePath, fileName });
    }
  }

  /** Lists a written photo in the album, and tells whether it did. */
  static async list(
    { fileAbsolutePath, fileName }: ImageModel,
    facts: Facts,
    user: UserInfo,
  ): Promise<boolean> {
    const row = {
      fileAbsolutePath,
      fileName,
      ...facts,
      userCode: user.usercode ?? '',
      userName: user.username,
      loginComCode: user.comCode,
      creatTime: DateUtil.getNowDateStr(DateFormat.ZH_YEAR_MONTH_DAY),
    };
    // A database that can't be used at all is an error.
    return insertRow('file', row, database).catch(() => false);
  }

  /** Throws unless the photo is gone, and may be tried again then. */
  static async delete({ fileAbsolutePath, fileName, userCode }: ImageModel): Promise<void> {
    if (fileAbsolutePath) await deletePictures(fileAbsolutePath);
    const deleted = await DatabaseManager.delete(
      'delete from file where userCode = ? and fileName = ?',
      [userCode ?? '', fileName ?? ''],
      database,
    );
    if (deleted === 0) throw new Error('The photo is still in the album');
  }
}
