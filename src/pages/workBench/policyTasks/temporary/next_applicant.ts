import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { StringExt } from '@/utils/string_ext';
import { chosenSide } from '@/widgets/base/answer_to';

export type Applicant = Pick<TemporarySaveReq, 'appliname' | 'identifynumber'>;

/** The name of an applicant, with the number where a list has others of that name. */
export function nameAmong(applicant: Applicant, all: Applicant[]): string | null {
  const { appliname, identifynumber } = applicant;
  const alike = all.filter((other) => other.appliname === appliname);
  if (alike.length < 2 || !identifynumber) return appliname;
  return `${appliname}（${StringExt.certificateNumberForDesensitization(identifynumber)}）`;
}

/**
 * Who enters somebody else into a record that is kept may correct it, or go on with the next farmer, who must
 * not get what belongs to the first one. Null when the user leaves that open.
 */
export function isNextApplicant(before: Applicant, now: Applicant): Promise<boolean | null> {
  const [first, second] = [before, now].map((applicant, _, both) => nameAmong(applicant, both));
  return chosenSide(`已保存的投保人是“${first}”。\n“${second}”是另一位投保人吗？`, {
    title: '投保人已更改',
    leftTitle: before.appliname === now.appliname ? '更正证件号码' : '更正姓名',
    rightTitle: '另一位投保人',
  });
}
