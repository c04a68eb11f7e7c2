import { TemporaryListReq } from '@/model/workbench/claimTasks/temporary/temporary_list';
import type {
  CertificateOfCertificateSmallVoList,
  TemporarySaveReq,
} from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { Alert } from '@/utils/alert';
import { findArrived } from '@/widgets/base/find_arrived';

/** The records as the gateway has them now; null, after a message, when they can't be had. */
export async function findRecords(
  search: Partial<Pick<TemporaryListReq, 'appliname' | 'reservationNo'>>,
): Promise<CertificateOfCertificateSmallVoList[] | null> {
  const everywhere = { appliname: '', classcode: '', reservationNo: '', page: 1 };
  const query = TemporaryListReq.with({ ...everywhere, ...search });
  const reply = await TemporaryService.getTemporaryList(query);
  if (reply.rtnCode === '0000' || reply.total !== null) {
    return reply.certificateOfCertificateSmallVoList ?? [];
  }
  if (reply.rtnMsg) Alert(reply.rtnMsg);
  return null;
}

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
    query: () => findRecords({ appliname }),
    isTwin: (row) =>
      row.appliname === appliname &&
      row.riskcode === riskcode &&
      (row.identifynumber ?? '') === (identifynumber ?? ''),
    numberOf: ({ reservationNo }) => reservationNo,
  });
  if (twin) record.reservationNo = twin.reservationNo;
  return twin !== null;
}
