// The photos of a case where each is sent at once, and none ever lies on this phone: one that can't be sent is
// dropped.
import { AuthService } from '@/controller/session/auth_service';
import { CommonFunctionUtil } from '@/services/common/common_function_util';
import { namesByTime, PhonePhoto } from '@/services/workbench/offline/phone_photos';
import { Alert } from '@/utils/alert';
import { fileToBase64 } from '@/utils/base64';
import type { DataModel } from './added_photos';
import { CasePhotos } from './case_photos';

export class DirectPhotos extends CasePhotos {
  override get usesPhone(): boolean {
    return false;
  }

  /** One after the other, so that none keeps the next from being sent. */
  override add = async (added: DataModel[]): Promise<void> => {
    const { archive, onSent } = this.options;
    const { session } = AuthService;
    for (const { imageDataModel: group, file, ...position } of added) {
      if (session.aborted) return;
      if (!(await this.isComplete())) {
        Alert('影像资料上传失败!');
        continue;
      }
      const photo = PhonePhoto.with({
        ...position,
        fileName: namesByTime(group.typeName)(0),
        typecode: group.typeCode,
      });
      // A photo of the album may lie in a cloud that can't be reached.
      photo.storeId = await this.store(photo, file, group.typeName).catch(() => '');
      if (session.aborted) return;
      const answer = photo.storeId && (await archive!.register([photo], false).catch(() => null));
      // Without an answer it may be filed nevertheless.
      const filed = answer === null ? await this.loadFiled() : [];
      // The user has been told that nobody knows. If it is there, it shows before the next one is added.
      if (!filed) continue;
      if (answer) {
        photo.fileId = photo.storeId;
        group.imageList = [...group.imageList!, photo];
        this.notifyListeners();
      }
      if (answer || filed.some(({ fileId }) => fileId === photo.storeId)) {
        archive!.onChanged?.();
        onSent?.();
      } else Alert('影像资料上传失败!');
    }
  };

  /** Its id in the file store; the empty text, after a message, when it isn't there. */
  private async store(photo: PhonePhoto, file: File, typeName: string): Promise<string> {
    const stored = await CommonFunctionUtil.fileLoad(
      photo.typecode!,
      typeName,
      photo.directionangle!,
      await fileToBase64(file),
      photo.fileName!,
      photo.latitude!,
      photo.longitude!,
      { busType: this.options.archive!.busType, showLoading: true },
    );
    return stored?.fileId ?? '';
  }
}
