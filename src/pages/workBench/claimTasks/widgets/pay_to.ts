import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { assign } from '@/utils/assign';
import { isAsProposed, propose } from '@/utils/filled_in';
import { answerTo } from '@/widgets/base/answer_to';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';

type Person = Pick<PrplvirturlitemDto, 'familyname' | 'identifynumber'>;

const noBank = {
  payfeebanktypecode: null,
  payfeebanktypename: null,
  unitname: null,
  province: null,
  provincename: null,
  city: null,
  cityname: null,
};

/** Pays a household, unless somebody else was entered. An account goes with its owner. */
export function payTo(payment: PrplclaimpaymentDto, household: PrplvirturlitemDto): void {
  const { familyname: payfeename, identifytype, identifynumber } = household;
  const account = { accountcode: household.cardnumber };
  if (propose(payment, { payfeename, identifytype, identifynumber })) {
    assign(payment, { ...noBank, ...account });
  }
  if (payment.payfeename === payfeename) propose(payment, account);
}

/** The account that was filled in isn't that of somebody else whom the user enters. */
export function leaveAccount(payment: PrplclaimpaymentDto): void {
  const isSamePerson =
    isAsProposed(payment, 'payfeename') || isAsProposed(payment, 'identifynumber');
  if (!isSamePerson) propose(payment, { accountcode: null });
}

export const isPaidTo = (
  { payfeename, identifynumber }: PrplclaimpaymentDto,
  person: Person,
): boolean =>
  Boolean(person.familyname) &&
  person.familyname === payfeename &&
  person.identifynumber === identifynumber;

/** Which of the insured are paid although none of the households is theirs. */
export const payeesWithoutHousehold = (
  payments: PrplclaimpaymentDto[] | null,
  households: Person[] | null,
  insured: Person[],
): string[] =>
  (payments ?? [])
    .filter((payment) => {
      const isPaid = (person: Person) => isPaidTo(payment, person);
      return insured.some(isPaid) && !households?.some(isPaid);
    })
    .map(({ payfeename }) => payfeename ?? '');

/** Whose loss nobody is paid for. Whoever isn't insured, such as a village, may be paid for all of them. */
function householdsWithoutPayment(
  payments: PrplclaimpaymentDto[] | null,
  households: Person[] | null,
  insured: Person[],
): string[] {
  const isInsured = (payment: PrplclaimpaymentDto) =>
    insured.some((person) => isPaidTo(payment, person));
  if (!payments?.length || !payments.every(isInsured)) return [];
  const names = (households ?? [])
    .filter((household) => !payments.some((payment) => isPaidTo(payment, household)))
    .map(({ familyname }) => familyname ?? '');
  return [...new Set(names)].filter(Boolean);
}

/** Asks before the wrong people are paid, as after a household was given to somebody else. */
export async function maySubmitPayments(
  ...paid: Parameters<typeof payeesWithoutHousehold>
): Promise<boolean> {
  const payees = payeesWithoutHousehold(...paid).join('、');
  const unpaid = householdsWithoutPayment(...paid).join('、');
  if (!payees && !unpaid) return true;
  const question = payees
    ? `出险分户信息中没有${payees}，确定仍向其支付赔款吗？`
    : `支付对象信息中没有${unpaid}，确定不向其支付赔款吗？`;
  const answer = await answerTo((yes) => ShowDialogPage.showCommonDialog(question, yes));
  return answer === true;
}
