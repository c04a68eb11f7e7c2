import { AuthService } from '@/controller/session/auth_service';
import { type Content, QueryPrplcertifyimgReq } from '@/model/common/query_prplcertifyimg_resp';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import {
  DeletePrplcertifyimgItem,
  DeletePrplcertifyimgReqDto,
  FileInfo,
  SavePrplcertifyimgReqDto,
} from '@/model/workbench/claimTasks/certify_images';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { SurveyAssisService } from '@/services/workbench/claimTasks/survey_assis_service';
import type { PhonePhoto } from '@/services/workbench/offline/phone_photos';
import { FileSaveService } from '@/services/workbench/policyTasks/file_save_service';
import { assign } from '@/utils/assign';
import type { PhotoArchive } from '@/widgets/photos/photo_archive';

type Text = string | null;

interface Case {
  businessno: Text;
  policyno: Text;
  riskcode: Text;
  templatecode: Text;
  isAdjustment?: boolean;
  /** How many are shown at most. */
  pageSize?: number;
  /** Runs when there are more photos, or fewer. */
  onChanged?: () => void;
  /** Whether something else than a refusal tells that there are none. */
  hasNone?: () => Promise<boolean>;
}

type InsuredRisk = Pick<Case, 'policyno' | 'riskcode' | 'templatecode'>;

/** What photos are filed with, whichever way their loss is settled. */
async function filingOf(
  photos: PhonePhoto[],
  isBatch: boolean,
  { policyno, riskcode, templatecode }: InsuredRisk,
): Promise<SavePrplcertifyimgReqDto> {
  const { usercode, username, comCode } = await AuthService.getUserInfo();
  return SavePrplcertifyimgReqDto.with({
    policyno,
    riskCode: riskcode,
    loginComCode: comCode,
    userCode: usercode,
    userName: username,
    fileList: photos.map((photo) =>
      assign(fileOf(photo, templatecode), isBatch && { fileSize: '0' }),
    ),
  });
}

/** How the photos of a reported loss are filed. */
export function claimPhotos({
  businessno,
  policyno,
  riskcode,
  templatecode,
  isAdjustment = false,
  pageSize = 100,
  onChanged,
  hasNone = async () => false,
}: Case): PhotoArchive {
  return {
    busType: 'claim',
    mostShown: pageSize,
    onChanged,
    async query(reading) {
      const images: Content[] = [];
      for (let pageNum = 0, pages = 1; pageNum < pages; pageNum++) {
        const request = { businessno: businessno ?? '', pageNum, pageSize, typecode: '' };
        const reply = await FileSaveService.queryPrplceritifyimg(
          QueryPrplcertifyimgReq.with(request),
          reading && (await hasNone()) ? undefined : reading,
        );
        if (!reply) return (await hasNone()) ? [] : null;
        images.push(...(reply.pageInfo?.content ?? []));
        pages = reply.pageInfo?.pages ?? 1;
      }
      return images.map((image) =>
        assign(photoOf(image), {
          // What is unknown differs from what is empty when a photo is deleted.
          serialno: image.serialno?.toString() ?? null,
          lossitemcode: image.lossitemcode,
        }),
      );
    },
    async register(photos, isBatch) {
      const request = await filingOf(photos, isBatch, { policyno, riskcode, templatecode });
      request.businessno = businessno;
      for (const file of request.fileList!) {
        if (!isBatch) file.fileUrl = null;
        if (isAdjustment) file.origin = 'app';
      }
      const filed = await SurveyAssisService.savePrplcertifyImgList(request, { showLoading: true });
      numberPhotos(photos, filed);
      return filed !== null;
    },
    async delete(photos, isBatch) {
      const items = photos.map((photo) => DeletePrplcertifyimgItem.ofPhoto(photo, businessno));
      const { rtnCode, rtnMsg } =
        await SurveyAssisService.prplcertifyimgDeletePrplcertityimgPageList(
          DeletePrplcertifyimgReqDto.with({ deletePrplcertifyimgItemList: items }),
        );
      return rtnCode === '0000' || ((isBatch || isAdjustment) && (rtnMsg ?? ''));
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

/** The same for a loss that is settled as a quick claim, whose photos can't be moved. */
export function quickClaimPhotos({
  registno,
  policyno = null,
  riskcode = null,
  templatecode = null,
}: Partial<InsuredRisk> & { registno: string }): PhotoArchive {
  return {
    async query() {
      const images = await QuickClaimService.queryQuickClaimImage(registno);
      return images?.map(photoOf) ?? null;
    },
    async register(photos, isBatch) {
      const request = await filingOf(photos, isBatch, { policyno, riskcode, templatecode });
      request.registno = registno;
      const filed = await QuickClaimService.savePrplcertifyImgList(request);
      numberPhotos(photos, filed);
      return filed !== null;
    },
    delete: (photos) =>
      QuickClaimService.deleteImages(
        DeletePrplcertifyimgReqDto.with({
          deletePrplcertifyimgItemList: photos.map((photo) =>
            DeletePrplcertifyimgItem.ofPhoto(photo, registno),
          ),
        }),
      ),
    move: async () => false,
  };
}

const photoOf = (image: Content): ResponseMaterialDto =>
  assign(ResponseMaterialDto.fromJson(image.toJson()), {
    fileName: image.displayname ?? '',
    fileSize: image.imgsize,
  });

/** A photo that is in the file store, but not filed yet. */
const fileOf = (photo: PhonePhoto, templatecode: Text): FileInfo =>
  assign(FileInfo.ofPhoto(photo, templatecode), {
    fileId: photo.storeId,
    origin: photo.filedOrigin,
  });

/** Takes over the numbers that filed photos have got. */
function numberPhotos(photos: PhonePhoto[], filed: Content[] | null): void {
  for (const photo of photos) {
    const { serialno } = filed?.find(({ fileid }) => fileid === photo.storeId) ?? {};
    assign(photo, { serialno: serialno?.toString() ?? null, lossitemcode: null });
  }
}
