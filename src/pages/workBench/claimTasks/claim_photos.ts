import { AuthService } from '@/controller/session/auth_service';
import { QueryPrplcertifyimgReq } from '@/model/common/query_prplcertifyimg_resp';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import {
  DeletePrplcertifyimgItem,
  DeletePrplcertifyimgReqDto,
  FileInfo,
  SavePrplcertifyimgReqDto,
} from '@/model/workbench/claimTasks/certify_images';
import { SurveyAssisService } from '@/services/workbench/claimTasks/survey_assis_service';
import { FileSaveService } from '@/services/workbench/policyTasks/file_save_service';
import { Alert } from '@/utils/alert';
import type { PhotoArchive } from '@/widgets/photos/photo_archive';

type Text = string | null;

interface Case {
  businessno: Text;
  policyno: Text;
  riskcode: Text;
  templatecode: Text;
}

/** How the photos of a reported loss are filed. Those beyond the first `pageSize` aren't shown. */
export function claimPhotos(
  { businessno, policyno, riskcode, templatecode }: Case,
  { pageSize = 100 } = {},
): PhotoArchive {
  return {
    busType: 'claim',
    async query() {
      const request = { businessno: businessno ?? '', pageNum: 0, pageSize, typecode: '' };
      const { pageInfo, rtnCode, rtnMsg } = await FileSaveService.queryPrplceritifyimg(
        QueryPrplcertifyimgReq.with(request),
      );
      if (rtnCode && rtnCode !== '0000') Alert(rtnMsg || '服务异常!');
      if (rtnCode !== '0000') return null;
      return (pageInfo?.content ?? []).map((image) =>
        Object.assign(ResponseMaterialDto.fromJson(image.toJson()), {
          fileName: image.displayname ?? '',
          fileSize: image.imgsize,
        }),
      );
    },
    async register(photos) {
      const { usercode, username, loginComCode } = await AuthService.getUserInfo();
      const request = SavePrplcertifyimgReqDto.with({
        businessno,
        policyno,
        riskCode: riskcode,
        loginComCode,
        userCode: usercode,
        userName: username,
        fileList: photos.map((photo) =>
          Object.assign(FileInfo.ofPhoto(photo, templatecode), { fileId: photo.storeId }),
        ),
      });
      const filed = await SurveyAssisService.savePrplcertifyImgList(request, { showLoading: true });
      for (const photo of photos) {
        const { serialno } = filed?.find(({ fileid }) => fileid === photo.storeId) ?? {};
        photo.serialno = serialno?.toString() ?? null;
      }
      return filed !== null;
    },
    async delete(photos) {
      const items = photos.map((photo) => DeletePrplcertifyimgItem.ofPhoto(photo, businessno));
      const { rtnCode, rtnMsg } =
        await SurveyAssisService.prplcertifyimgDeletePrplcertityimgPageList(
          DeletePrplcertifyimgReqDto.with({ deletePrplcertifyimgItemList: items }),
        );
      return rtnCode === '0000' || (photos.length > 1 && (rtnMsg ?? ''));
    },
    move: (photos, changetype) =>
      FileSaveService.changePrplcerimgList(
        photos.map(({ fileId }) => ({
          changetype,
          fileid: fileId ?? '',
          businessno: businessno ?? '',
        })),
      ),
  };
}
