import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { isAsProposed, propose } from '@/utils/filled_in';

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
    Object.assign(payment, noBank, account);
  }
  if (payment.payfeename === payfeename) propose(payment, account);
}

/** The account that was filled in isn't that of somebody else whom the user enters. */
export function leaveAccount(payment: PrplclaimpaymentDto): void {
  const isSamePerson =
    isAsProposed(payment, 'payfeename') || isAsProposed(payment, 'identifynumber');
  if (!isSamePerson) propose(payment, { accountcode: null });
}
