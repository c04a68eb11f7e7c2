// The way of an offline proposal to the gateway: first its photos, then everything in one request.
import { CacheType } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { AuthService } from '@/controller/session/auth_service';
import { lastAdministration } from '@/model/common/administration_model';
import { FileUploadReq } from '@/model/common/file_upload_req';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { documents } from '@/platform/folders';
import type { Row } from '@/platform/sql';
import { Alert } from '@/utils/alert';
import { fileToBase64 } from '@/utils/base64';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { DataDictionaryService } from '../../common/data_dictionary_service';
import {
  FileUploadService,
  type StoredPicture,
  storeAddress,
} from '../../common/file_upload_service';
import { TemporaryService } from '../claimTasks/temporary_service';
import { OfflineProposals } from './offline_proposals';

/**
 * The proposal's number at the gateway; null, after a message, when it stays on the phone. One that
 * is there already isn't sent again.
 */
export async function uploadProposal(
  reservationNo: string,
  showLoading: boolean,
): Promise<string | null> {
  const { session } = AuthService;
  // The caller's list may be older than the last change.
  const record = await OfflineProposals.read(reservationNo);
  if (!record) throw new Error('The proposal is not on this phone');
  if (record.submitFlag === 1) return record.proposalno ?? '';

  const { isAgent, comCode } = await AuthService.getUserInfo();
  record.xieBaoFlag = isAgent ? '1' : '0';
  if (isAgent) record.comcode = comCode;

  const plots = await plotsOf(record, showLoading);
  const rows = await collected('file', reservationNo);
  const photos = await uploadPhotos(rows, showLoading, session);
  if (!photos) return null;

  session.throwIfAborted();
  const { rtnCode, rtnMsg, proposalNoList } = await netUtils.post(
    Api.SAVE_OFFLINE,
    {
      certificateOfCertificateDtoList: [record],
      objectList: plots,
      prptImageOneByOneDtoList: photos,
    },
    { showLoading, dealResponse: true },
  );
  if (rtnCode !== '0000') {
    Alert(rtnMsg);
    // It may miss the photos, so they travel again.
    const sql = 'update file set fileId = null where beforePolicyNum = ?';
    await DatabaseManager.update(sql, [reservationNo]);
    return null;
  }
  if (!proposalNoList?.length) throw new Error('The gateway gave the proposal no number');
  const proposalNo: string = proposalNoList[0] ?? '';
  const changes = await DatabaseManager.update(
    'update proposal set submitFlag =?, proposalno =? where reservationNo = ?',
    [1, proposalNo, reservationNo],
  );
  if (changes === 0) Alert(`暂存单${proposalNo}已提交，但本机未能记录，请勿重复上传`, 1);
  const lost = rows.length - photos.length;
  if (lost > 0) Alert(`暂存单${proposalNo}有${lost}张照片已从本机丢失，未能上传`, 1);
  return proposalNo;
}

/** The plots; area and applicant may have been corrected since they were drawn. */
async function plotsOf(record: TemporarySaveReq, showLoading: boolean): Promise<Row[]> {
  const plots = await collected('bisPlot', record.reservationNo ?? '');
  if (plots.length === 0) return [];
  const area = lastAdministration(record);
  const options = { showLoading };
  const code = await TemporaryService.checkAdministrative(area, CacheType.online, options);
  return plots.map((plot) => ({
    ...plot,
    pac: code ?? area,
    policyPerson: record.appliname,
    bounds: JSON.parse(plot.bounds as string),
  }));
}

/** What was collected for a proposal. Unlike other queries this one fails rather than lose a row. */
async function collected(table: 'bisPlot' | 'file', reservationNo: string): Promise<Row[]> {
  const sql = `select * from ${table} where beforePolicyNum = ?`;
  return (await DatabaseManager.runOrFail(sql, [reservationNo])).rows;
}

/** The photos as the gateway registers them; null, after a message, as soon as its file store lacks one. */
async function uploadPhotos(
  rows: Row[],
  showLoading: boolean,
  session: AbortSignal,
): Promise<Row[] | null> {
  const photos: Row[] = [];
  for (const row of rows) {
    const file = await documents.read(`gis/${row.fileAbsolutePath}`);
    if (!file) continue;
    session.throwIfAborted();
    const { fileId, zipFileId } = await storePhoto(row, file, showLoading);
    if (!fileId) {
      Alert(`${await placeOf(row, rows)}上传失败，暂存单未提交。请重试，或更换这张照片`);
      return null;
    }
    photos.push({
      ...row,
      compress: null,
      origin: 'APP',
      fileId,
      fileUrl: ownAddress(fileId),
      zipFileId: zipFileId ?? '',
      zipFileUrl: zipFileId ? ownAddress(zipFileId) : '',
    });
  }
  return photos;
}

/** Where the gateway itself has a file: the page reaches it by way of our server. */
const ownAddress = (fileId: string) => storeAddress(fileId).replace(Api.TEST_OPEN_URL, Api.WEB_URL);

/** Where the user finds a photo on the screen of its proposal. */
async function placeOf(photo: Row, rows: Row[]): Promise<string> {
  const types = await DataDictionaryService.queryByMoreCodeType(['MaterialType'], false, {
    type: CacheType.offline,
  });
  const { fileTypeCode } = photo;
  const name = types.find(({ codeCode }) => codeCode === fileTypeCode)?.codecname ?? '影像资料';
  const ofType = rows.filter((row) => row.fileTypeCode === fileTypeCode);
  return `“${name}”第${ofType.indexOf(photo) + 1}张照片`;
}

/** An attempt that broke off has brought some photos there, which needn't travel twice. */
async function storePhoto(row: Row, file: File, showLoading: boolean): Promise<StoredPicture> {
  // The column `compress` has the id of the reduced copy, if there is one.
  if (row.fileId) return { fileId: String(row.fileId), zipFileId: row.compress as string | null };
  const fileName = String(row.fileName);
  const stored = await uploadImage(await fileToBase64(file), fileName, { showLoading });
  if (stored.fileId) {
    await DatabaseManager.update('update file set fileId = ?, compress = ? where id = ?', [
      stored.fileId,
      stored.zipFileId ?? null,
      row.id,
    ]);
  }
  return stored;
}

/** Puts a photo of an insured object into the file store. */
export function uploadImage(
  fileBase64: string,
  fileName: string,
  options?: { showLoading: boolean },
): Promise<StoredPicture> {
  const request = FileUploadReq.with({
    busType: 'prpall',
    fileBase64,
    fileName,
    doZip: true,
    zipSize: 10,
  });
  // Pictures of the map also get a reduced copy.
  return fileName.includes('GIS')
    ? FileUploadService.fileUpload_thumbnail(request, options)
    : FileUploadService.fileUploadInfo(request, options);
}
