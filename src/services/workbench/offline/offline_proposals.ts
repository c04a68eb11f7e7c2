// The proposals collected offline: a row of the table `proposal` each, until the user deletes it.
import { DatabaseManager } from '@/controller/db/database_manager';
import { insertRow } from '@/controller/db/insert_row';
import { AuthService } from '@/controller/session/auth_service';
import { administrationFields } from '@/model/common/administration_model';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import type { Row } from '@/platform/sql';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { isStorageFull, storageFull } from '@/utils/storage_full';
import { deletePictures } from '../../common/picture_files';

const columns = [
  ...administrationFields,
  'appliname',
  'businesstype1',
  'classcode',
  'identifynumber',
  'identifytype',
  'identifytypename',
  'mobile',
  'payMode',
  'policytype',
  'riskcode',
  'riskname',
  'awardfill',
] as const;

/** A proposal as its row has it: with codes whose names it lacks. */
export const proposalOf = (row: Row): TemporarySaveReq =>
  TemporarySaveReq.fromJson({
    ...row,
    subjectMatterLists: JSON.parse((row.subjectMatterLists as string | null) || '[]'),
  });

export class OfflineProposals {
  /** Those of the signed-in user, the newest first. */
  static async list(): Promise<TemporarySaveReq[]> {
    const { usercode } = await AuthService.getUserInfo();
    const rows = await DatabaseManager.query(
      'select * from proposal where userCode = ? order by reservationNo desc',
      [usercode ?? ''],
    );
    return rows.map(proposalOf);
  }

  static async read(reservationNo: string): Promise<TemporarySaveReq | null> {
    const [row] = await DatabaseManager.query('select * from proposal where reservationNo = ?', [
      reservationNo,
    ]);
    return row ? proposalOf(row) : null;
  }

  /** A new one gets its number here. */
  static async add(record: TemporarySaveReq): Promise<boolean> {
    const { usercode: userCode } = await AuthService.getUserInfo();
    record.reservationNo ||= `T${Date.now()}${userCode}`;
    const { reservationNo } = record;
    return insertRow('proposal', { ...valuesOf(record), reservationNo, submitFlag: 0, userCode });
  }

  /** Tells whether it did: one that was uploaded stays as it is. */
  static async change(record: TemporarySaveReq): Promise<boolean> {
    const values = valuesOf(record);
    const settings = Object.keys(values).map((column) => `${column} = ?`);
    const changes = await DatabaseManager.update(
      `update proposal set ${settings.join()} where reservationNo = ? and submitFlag = 0`,
      [...Object.values(values), record.reservationNo],
    );
    return changes === 1;
  }

  /** Deletes a proposal with its plots and photos, and tells whether all of it is gone. */
  static async delete(reservationNo: string): Promise<boolean> {
    try {
      // Without a name it would be the folder of all proposals.
      if (reservationNo === '') throw new Error('The proposal has no number');
      // What is still listed can be deleted again, so the files go first.
      await deletePictures(`gis/images/${reservationNo}`);
      const database = await DatabaseManager.getCurrentDB();
      await database.transaction([
        ['delete from bisPlot where beforePolicyNum = ?', [reservationNo]],
        ['delete from file where beforePolicyNum = ?', [reservationNo]],
        ['delete from proposal where reservationNo = ?', [reservationNo]],
      ]);
      return true;
    } catch (error) {
      LogUtil.get().error('A proposal was not deleted', error);
      if (isStorageFull(error)) Alert(storageFull);
      return false;
    }
  }
}

const valuesOf = (record: TemporarySaveReq) => ({
  ...Object.fromEntries(columns.map((column) => [column, record[column] ?? ''])),
  subjectMatterLists: JSON.stringify(record.subjectMatterLists ?? []),
  sumquantity: record.sumquantity ?? 0,
});
