import { underOverlay } from '@/controller/event/loading_event';
import { TemporaryListReq } from '@/model/workbench/claimTasks/temporary/temporary_list';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { Alert } from '@/utils/alert';
import { isKnownAgain } from '../is_known_again';

/**
 * A new record that was sent without an answer may have arrived, and the next save would make it
 * twice. So this looks for it; where the user knows it again, the next save changes it. False when
 * that can't be told yet.
 */
export async function takeArrived(
  record: TemporarySaveReq,
  { appliname, identifynumber, riskcode }: TemporarySaveReq,
): Promise<boolean> {
  const query = TemporaryListReq.with({ appliname, classcode: '', reservationNo: '', page: 1 });
  const reply = await underOverlay(() => TemporaryService.getTemporaryList(query));
  if (reply.rtnCode !== '0000' && reply.total === null) {
    if (reply.rtnMsg) Alert(reply.rtnMsg);
    return false;
  }
  const twin = reply.certificateOfCertificateSmallVoList?.find(
    (row) =>
      row.appliname === appliname &&
      row.riskcode === riskcode &&
      (row.identifynumber ?? '') === (identifynumber ?? ''),
  );
  if (!twin) return true;
  const { reservationNo: number } = twin;
  const isSame = await isKnownAgain({ kind: '暂存单', facts: '投保人和险种', number });
  if (isSame) record.reservationNo = number;
  return isSame !== null;
}
