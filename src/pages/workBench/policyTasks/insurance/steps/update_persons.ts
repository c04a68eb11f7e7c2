// The applicant and the insured are the first household, until the user enters somebody else.
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { controllerFields, PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { PrpTbeneficialowner } from '@/model/workbench/policyTasks/proposal/unit_people';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { assign } from '@/utils/assign';
import { propose, takeAsProposed } from '@/utils/filled_in';
import { emptyForeign } from '@/utils/two_people';
import type { OpenedProposal } from '../load_proposal';
import { applicantOf, insuredOf, personsOf } from '../proposal_persons';

/**
 * Makes the persons that a proposal lacks, and puts the first household in the place of one that has gone. Whoever
 * was taken from a household follows it until the user enters another number.
 */
export function followHouseholds({ proposal, households }: OpenedProposal): void {
  addMissingPersons(proposal);
  for (const person of personsOf(proposal)) {
    let household = householdOf(person, households);
    if (household && !isHousehold(person)) {
      takeAsProposed(person, factsOf(household));
    } else if (!household && (isHousehold(person) || isNobody(person)) && households.length > 0) {
      makeRoom(proposal, person);
      household = households[0];
    }
    if (household) follow(person, household);
  }
  for (const household of households) household.formerNumber = null;
}

/**
 * The same, and asks the farmer register for whatever it hasn't told yet. False, after a message, while
 * it can't be asked.
 */
export async function updatePersons(opened: OpenedProposal): Promise<boolean> {
  followHouseholds(opened);
  const { proposal, households } = opened;
  const unknown = personsOf(proposal).filter(({ isUnknownFarmer }) => isUnknownFarmer);
  let isComplete = true;
  for (const household of households) {
    const persons = unknown.filter((person) => householdOf(person, [household]));
    if (persons.length === 0) continue;
    await fillGaps(persons, household);
    isComplete &&= !persons[0]!.isUnknownFarmer;
  }
  return isComplete;
}

/** Fills in what is known of a household, or usual without one, where nothing has been entered. */
export async function fillGaps(
  persons: PrpTinsured[],
  household?: CustomerListRespDto,
): Promise<void> {
  const person = new PrpTinsured();
  const registered = household && (await findFarmer(household).catch(() => null));
  const isKnown = await PersonService.initPrp(person, registered ?? household);
  for (const other of persons) {
    const gaps = Object.entries(person).filter(([field]) => !other[field as keyof PrpTinsured]);
    const isUnknownFarmer = !isKnown || registered === null;
    assign(other, { ...Object.fromEntries(gaps), isUnknownFarmer });
  }
}

/** A household of a stored proposal comes without its code in the farmer register. */
async function findFarmer(household: CustomerListRespDto): Promise<CustomerListRespDto> {
  const { certificate, customerCode, identifyNumber } = household;
  if (customerCode || !identifyNumber) return household;
  return (await CustomerService.findRow(certificate)) ?? household;
}

/** The household with the number of a person, also where that has just been corrected. */
export const householdOf = ({ identifynumber }: PrpTinsured, households: CustomerListRespDto[]) =>
  households.find(({ formerNumber }) => formerNumber && formerNumber === identifynumber) ??
  households.find(({ identifyNumber }) => identifyNumber === identifynumber);

/** Whether somebody was taken from a household, and the user hasn't entered another number. */
const isHousehold = ({ household, identifynumber }: PrpTinsured): boolean =>
  household !== null && household === identifynumber;

const isNobody = ({ insuredname, identifynumber }: PrpTinsured): boolean =>
  !insuredname && !identifynumber;

/** It follows the same household, but the insurer's customer code isn't copied. */
export const copyAsInsured = (applicant: PrpTinsured): PrpTinsured =>
  assign(PrpTinsured.revive<PrpTinsured>(structuredClone(applicant)), {
    insuredflag: '1',
    insuredcode: '',
    totalPremium: null,
  });

/** What somebody has of their own. Each line is emptied as a whole, unless some of it has been entered since. */
const belongings = [
  ['idstartdate', 'identifyvaatelidperiod'],
  ['mobile'],
  ['insuredaddress'],
  ['email'],
  ['linkername', 'linkeraddress', 'linkermobile'],
  ['bank', 'account'],
  controllerFields,
  // Nobody sees these.
  ['linkeremail', 'linkerphonenumber', 'phonenumber', 'postaddress', 'residentialaddress'],
] as const;

/**
 * Whoever gets another name and another number is somebody else, who lives elsewhere and has other people behind
 * them. The farmer register may know them, too. To be called before the user changes them, and after.
 */
export function emptyBelongings(proposal: ProposalSaveReq, person: PrpTinsured): void {
  const { insuredname, identifynumber } = person;
  const isOther = belongings
    .map((fields) => emptyForeign(person, [insuredname, identifynumber], fields))
    .some(Boolean);
  if (!isOther) return;
  person.isUnknownFarmer = true;
  forgetOwnerOf(proposal, person);
}

/** The beneficial owner is the applicant's. */
export function forgetOwnerOf(proposal: ProposalSaveReq, person: PrpTinsured): void {
  if (person === applicantOf(proposal)) proposal.tbeneficialownerDtos = [new PrpTbeneficialowner()];
}

function addMissingPersons(proposal: ProposalSaveReq): void {
  if (!applicantOf(proposal)) {
    const applicant = PrpTinsured.with({ insuredflag: '2' });
    proposal.tappliQueryDetailjRespDtos = [applicant];
    forgetOwnerOf(proposal, applicant);
  }
  if (!insuredOf(proposal)) {
    proposal.tinsuredQueryDetailjRespDtos = [copyAsInsured(applicantOf(proposal)!)];
  }
  if (!proposal.tbeneficialownerDtos?.length) forgetOwnerOf(proposal, applicantOf(proposal)!);
}

function makeRoom(proposal: ProposalSaveReq, person: PrpTinsured): void {
  person.clear();
  proposal.hasNewPersons = true;
  forgetOwnerOf(proposal, person);
}

function factsOf(household: CustomerListRespDto) {
  const { customerName, identifyType, phoneNumber, openBank, accountNum } = household;
  return {
    insuredname: customerName,
    identifytype: identifyType,
    mobile: phoneNumber,
    linkermobile: phoneNumber,
    bank: openBank,
    account: accountNum,
  };
}

function follow(person: PrpTinsured, household: CustomerListRespDto): void {
  const { insuredname, identifytype, mobile, linkermobile, bank, account } = factsOf(household);
  propose(person, { insuredname });
  propose(person, { identifytype });
  propose(person, { mobile });
  propose(person, { linkermobile });
  propose(person, { bank, account });
  const { identifyNumber: identifynumber } = household;
  if (person.identifynumber !== identifynumber) {
    person.forgetCustomer();
    // These are told by the number.
    assign(person, { identifynumber, sex: null, sexname: null, birthday: null, age: null });
    person.isUnknownFarmer = true;
  }
  person.household = identifynumber;
}
