// The proposals collected offline: a row of the table `proposal` each, until the user deletes it.
import { DatabaseManager } from '@/controller/db/database_manager';
import { insertRow } from '@/controller/db/insert_row';
import { AuthService } from '@/controller/session/auth_service';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import type { Row } from '@/platform/sql';

const columns = [
  'administration1',
  'administrationname1',
  'administration2',
  'administrationname2',
  'administration3',
  'administrationname3',
  'administration4',
  'administrationname4',
  'administration5',
  'administrationname5',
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
    subjectMatterLists: JSON.parse((row.subjectMatterLists as string | null) ?? '[]'),
  });

export class OfflineProposals {
  static async read(reservationNo: string): Promise<TemporarySaveReq | null> {
    const [row] = await DatabaseManager.query('select * from proposal where reservationNo = ?', [
      reservationNo,
    ]);
    return row ? proposalOf(row) : null;
  }

  static async add(record: TemporarySaveReq): Promise<boolean> {
    const { usercode: userCode } = await AuthService.getUserInfo();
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
}

const valuesOf = (record: TemporarySaveReq) => ({
  ...Object.fromEntries(columns.map((column) => [column, record[column] ?? ''])),
  subjectMatterLists: JSON.stringify(record.subjectMatterLists ?? []),
  sumquantity: record.sumquantity ?? 0,
});
