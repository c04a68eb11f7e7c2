import { TemporaryListReq } from '@/model/workbench/claimTasks/temporary/temporary_list';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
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
    query: async (reading) => {
      const query = TemporaryListReq.with({ appliname, classcode: '', reservationNo: '', page: 1 });
      const reply = await TemporaryService.getTemporaryList(query, reading);
      return reply && (reply.certificateOfCertificateSmallVoList ?? []);
    },
    isTwin: (row) =>
      row.appliname === appliname &&
      row.riskcode === riskcode &&
      (row.identifynumber ?? '') === (identifynumber ?? ''),
    numberOf: ({ reservationNo }) => reservationNo,
  });
  if (twin) record.reservationNo = twin.reservationNo;
  return twin !== null;
}
