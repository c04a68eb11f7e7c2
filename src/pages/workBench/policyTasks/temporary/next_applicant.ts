import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { assign } from '@/utils/assign';
import { areOthers, nameWithNumber } from '@/utils/two_people';
import { chosenSide } from '@/widgets/base/answer_to';

type Applicant = Pick<TemporarySaveReq, 'appliname' | 'identifynumber'>;

/** The name of an applicant, with the number where a list has others of that name. */
export function nameAmong(applicant: Applicant, all: Applicant[]): string | null {
  const { appliname, identifynumber } = applicant;
  const alike = all.filter((other) => other.appliname === appliname);
  const isAlone = alike.length < 2 || !identifynumber;
  return isAlone ? appliname : nameWithNumber([appliname, identifynumber]);
}

/** What two applicants are called in one sentence. */
export const namesOf = (...both: [Applicant, Applicant]) =>
  both.map((applicant) => nameAmong(applicant, both));

/** Whether more than the name, or a slip in the number, was corrected. */
export const mayBeOther = (before: Applicant, now: Applicant): boolean =>
  areOthers([before.appliname, before.identifynumber], [now.appliname, now.identifynumber]);

/**
 * Whether a record that is kept has got another applicant by now, who needs one of their own. The user is asked
 * where it isn't plain. Null when that stays open.
 */
export async function isNextApplicant(before: Applicant, now: Applicant): Promise<boolean | null> {
  if (!mayBeOther(before, now)) return false;
  const [first, second] = namesOf(before, now);
  return chosenSide(`上次保存的投保人是“${first}”。\n“${second}”是另一位投保人吗？`, {
    title: '投保人已更改',
    leftTitle: '更正信息',
    rightTitle: '另一位投保人',
  });
}

/** Makes a record the next applicant's own. Nobody can tell any more whose phone it has. */
export const startNext = (record: TemporarySaveReq): TemporarySaveReq =>
  assign(record, { reservationNo: null, mobile: '' });
