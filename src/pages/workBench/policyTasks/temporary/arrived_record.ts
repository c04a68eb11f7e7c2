import { areaName } from '@/model/common/administration_model';
import { TemporaryListReq } from '@/model/workbench/claimTasks/temporary/temporary_list';
import {
  type CertificateOfCertificateSmallVoList,
  TemporarySaveReq,
} from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import type { Reading } from '@/services/api/report_failure';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { Alert } from '@/utils/alert';
import { areSimilar } from '@/utils/merge_changes';
import { findArrived } from '@/widgets/editors/find_arrived';

/**
 * Lets the next save of a new record change the one that an earlier save without an answer has made.
 * False when it can't be told yet whether there is one.
 */
export async function takeArrived(
  record: TemporarySaveReq,
  { appliname, identifynumber, riskcode }: TemporarySaveReq,
): Promise<boolean> {
  const twin = await findArrived({
    kind: '暂存单',
    facts: '投保人和险种',
    query: (reading) => find({ appliname }, reading),
    isTwin: (row) =>
      areSimilar(row.appliname, appliname) &&
      row.riskcode === riskcode &&
      areSimilar(row.identifynumber, identifynumber),
    numberOf: (row) => `${row.reservationNo}（${areaName(row)}）`,
  });
  if (twin) record.reservationNo = twin.reservationNo;
  return twin !== null;
}

/** The row of a record as its list would show it now; null, after a message, when that can't be had. */
export async function rowNow(
  reservationNo: string,
): Promise<CertificateOfCertificateSmallVoList | null> {
  const rows = await find({ reservationNo });
  const row = rows?.find((record) => record.reservationNo === reservationNo);
  if (rows && !row) Alert('暂存单已不存在，请刷新列表');
  return row ?? null;
}

/** The same as a record to change. */
export async function recordNow(reservationNo: string): Promise<TemporarySaveReq | null> {
  const row = await rowNow(reservationNo);
  return row && TemporarySaveReq.fromJson(row.toJson());
}

async function find(query: Partial<TemporaryListReq>, reading?: Reading) {
  const request = { appliname: '', reservationNo: '', classcode: '', page: 1, ...query };
  const reply = await TemporaryService.getTemporaryList(TemporaryListReq.with(request), reading);
  return reply && (reply.certificateOfCertificateSmallVoList ?? []);
}
