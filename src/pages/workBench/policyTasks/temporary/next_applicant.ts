import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { StringExt } from '@/utils/string_ext';
import { areOfTwoPeople } from '@/utils/two_people';
import { chosenSide } from '@/widgets/base/answer_to';

export type Applicant = Pick<TemporarySaveReq, 'appliname' | 'identifynumber'>;

const withNumber = ({ appliname, identifynumber }: Applicant) =>
  `${appliname}（${StringExt.certificateNumberForDesensitization(identifynumber)}）`;

/** The name of an applicant, with the number where a list has others of that name. */
export function nameAmong(applicant: Applicant, all: Applicant[]): string | null {
  const { appliname, identifynumber } = applicant;
  const alike = all.filter((other) => other.appliname === appliname);
  return alike.length > 1 && identifynumber ? withNumber(applicant) : appliname;
}

/** Whether these are two people of the same name, such as father and son. */
export const areNamesakes = (a: Applicant, b: Applicant): boolean =>
  a.appliname === b.appliname && areOfTwoPeople(a.identifynumber, b.identifynumber);

/**
 * Who enters somebody else into a record that is kept may correct it, or go on with the next farmer, who must
 * not get what belongs to the first one. Null when the user leaves that open.
 */
export function isNextApplicant(before: Applicant, now: Applicant): Promise<boolean | null> {
  const hasSameName = areNamesakes(before, now);
  const [first, second] = [before, now].map((applicant) =>
    hasSameName ? withNumber(applicant) : applicant.appliname,
  );
  return chosenSide(`已保存的投保人是“${first}”。\n“${second}”是另一位投保人吗？`, {
    title: '投保人已更改',
    leftTitle: hasSameName ? '更正证件号码' : '更正姓名',
    rightTitle: '另一位投保人',
  });
}
