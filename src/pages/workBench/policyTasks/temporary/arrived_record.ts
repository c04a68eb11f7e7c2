import { TemporaryListReq } from '@/model/workbench/claimTasks/temporary/temporary_list';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import type { Reading } from '@/services/api/report_failure';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { Alert } from '@/utils/alert';
import { findArrived } from '@/widgets/base/find_arrived';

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
      row.appliname === appliname &&
      row.riskcode === riskcode &&
      (row.identifynumber ?? '') === (identifynumber ?? ''),
    numberOf: ({ reservationNo }) => reservationNo,
  });
  if (twin) record.reservationNo = twin.reservationNo;
  return twin !== null;
}

/** The record as the gateway has it now; null, after a message, when that can't be had. */
export async function recordNow(reservationNo: string): Promise<TemporarySaveReq | null> {
  const rows = await find({ reservationNo });
  const row = rows?.find((record) => record.reservationNo === reservationNo);
  if (rows && !row) Alert('暂存单已不存在，请刷新列表');
  return row ? TemporarySaveReq.fromJson(row.toJson()) : null;
}

async function find(query: Partial<TemporaryListReq>, reading?: Reading) {
  const request = { appliname: '', reservationNo: '', classcode: '', page: 1, ...query };
  const reply = await TemporaryService.getTemporaryList(TemporaryListReq.with(request), reading);
  return reply && (reply.certificateOfCertificateSmallVoList ?? []);
}
