import { AuthService } from '@/controller/session/auth_service';
import { FileIdQueryReq } from '@/model/common/file_id_query';
import { FileList } from '@/model/workbench/policyTasks/file_list';
import { FileSaveReq } from '@/model/workbench/policyTasks/file_save_req';
import { FileSaveService } from '@/services/workbench/policyTasks/file_save_service';
import type { PhotoArchive } from '@/widgets/photos/photo_archive';

/** How the photos of a proposal are filed. */
export function proposalPhotos(proposalno: string, { showLoading = true } = {}): PhotoArchive {
  const save = async (fileList: FileList[]) => {
    const { usercode, username, loginComCode } = await AuthService.getUserInfo();
    const request = FileSaveReq.with({
      userCode: usercode,
      userName: username,
      loginComCode,
      proposalno,
      standardflag: '1',
      fileList,
    });
    return (await FileSaveService.fileSaveInfo(request)) === '0000';
  };
  return {
    async query(reading) {
      const request = FileIdQueryReq.with({ businessno: proposalno });
      const { ResponseMaterialDto: photos } = await FileSaveService.queryFileInfo(request, {
        showLoading,
        ...reading,
      });
      return photos?.sort((a, b) => compare(a.serialno ?? '', b.serialno ?? '')) ?? null;
    },
    register: (photos) =>
      save(
        photos.map((photo) =>
          FileList.with({
            fileId: photo.storeId,
            fileUrl: photo.fileUrl,
            fileName: photo.fileName,
            fileTypeCode: photo.typecode,
            latitude: photo.latitude,
            longitude: photo.longitude,
            directionangle: photo.directionangle,
            origin: photo.filedOrigin,
          }),
        ),
      ),
    delete: (photos) => save(photos.map(({ fileId }) => FileList.with({ fileId, dealflag: 'D' }))),
    move: (photos, changetype) =>
      FileSaveService.changeMateriaType(
        photos.map(({ fileId }) => ({ changetype, fileid: fileId ?? '' })),
      ),
  };
}

/** Texts by their characters: "10" comes before "2". */
const compare = (a: string, b: string) => Number(a > b) - Number(a < b);
