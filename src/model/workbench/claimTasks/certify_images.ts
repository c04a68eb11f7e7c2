// How the photos of a claim are registered with it after their upload, and deleted again.
import type { ResponseMaterialDto } from '../../common/response_material_dto';
import { fixed, integer, JsonRecord, listOf, text } from '../../json_record';

export class FileInfo extends JsonRecord({
  fileBase64: fixed(null),
  fileId: text,
  /** "2" for animals, else "1". */
  fileImgtypecode: text,
  fileName: text,
  fileRemark: fixed(null),
  /** In bytes, as text. */
  fileSize: text,
  fileTypeCode: text,
  fileTypeName: fixed(null),
  picName: fixed(null),
  latitude: text,
  longitude: text,
  directionangle: text,
  origin: text,
  fileUrl: text,
}) {
  /** An uploaded photo of a case whose risk follows the template `templateCode`. */
  static ofPhoto(photo: ResponseMaterialDto, templateCode: string | null): FileInfo {
    const { fileId, fileName, latitude, longitude, directionangle, origin, fileUrl } = photo;
    return FileInfo.with({
      fileId,
      fileImgtypecode: templateCode === 'T02' ? '2' : '1',
      fileName,
      fileSize: String(photo.fileSize || 10000),
      fileTypeCode: photo.fileTypeCode || photo.typecode,
      latitude,
      longitude,
      directionangle,
      origin,
      fileUrl,
    });
  }
}

export class SavePrplcertifyimgReqDto extends JsonRecord({
  /** The report number; quick claims name it in `registno` instead. */
  businessno: text,
  fileList: listOf(() => FileInfo).whenPresent(),
  loginComCode: text,
  policyno: text,
  riskCode: text,
  userCode: text,
  userName: text,
  registno: text,
}) {}

export class DeletePrplcertifyimgItem extends JsonRecord({
  serialno: integer,
  /** The report number. */
  businessno: text,
  lossitemcode: text,
  fileid: text,
  fileType: text,
}) {
  static ofPhoto(photo: ResponseMaterialDto, businessno: string | null): DeletePrplcertifyimgItem {
    const serialno = photo.serialno ?? '10000';
    return DeletePrplcertifyimgItem.with({
      serialno: /^\d+$/.test(serialno) ? Number(serialno) : null,
      businessno,
      lossitemcode: photo.lossitemcode ?? '1',
      fileid: photo.fileId,
      fileType: '0',
    });
  }
}

export class DeletePrplcertifyimgReqDto extends JsonRecord({
  deletePrplcertifyimgItemList: listOf(() => DeletePrplcertifyimgItem),
}) {}

export class DeletePrplcertifyimgResDto extends JsonRecord({
  rtnCode: text,
  rtnMsg: text,
}) {}
