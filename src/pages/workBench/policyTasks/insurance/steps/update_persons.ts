// The applicant and the insured are the first household, until the user enters somebody else.
import {
  CustomerListReqDto,
  type CustomerListRespDto,
} from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { PrpTbeneficialowner } from '@/model/workbench/policyTasks/proposal/unit_people';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { assign } from '@/utils/assign';
import { propose } from '@/utils/filled_in';
import type { OpenedProposal } from '../load_proposal';
import { applicantOf, personsOf } from '../proposal_persons';

/**
 * Puts the first household in the place of one that has gone, and lets persons have the phone and the
 * account of their household.
 */
export function followHouseholds({ proposal, households }: OpenedProposal): void {
  for (const person of personsOf(proposal)) {
    const household = householdOf(person, households) ?? households[0];
    if (!household) continue;
    const { identifynumber } = person;
    const isNews = propose(person, identityOf(household));
    if (person.identifynumber === household.identifyNumber) followContact(person, household);
    if (!isNews || person.identifynumber === identifynumber) continue;
    person.clear();
    become(person, household);
    proposal.hasNewPersons = true;
    const isApplicant = person === applicantOf(proposal);
    if (isApplicant) proposal.tbeneficialownerDtos = [new PrpTbeneficialowner()];
  }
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

/** Lets somebody without a name be the household with the same certificate; without one, the first. */
export function nameAfterHousehold(person: PrpTinsured, households: CustomerListRespDto[]): void {
  const household = person.identifynumber ? householdOf(person, households) : households[0];
  if (household && !person.insuredname) become(person, household);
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
  const { customerCode, identifyNumber } = household;
  if (customerCode || !identifyNumber) return household;
  const query = CustomerListReqDto.with({ pageNo: 1, identifyNumber });
  const { content } = await CustomerService.queryCustomerListInfo(query);
  return content?.find((farmer) => farmer.identifyNumber === identifyNumber) ?? household;
}

const become = (person: PrpTinsured, household: CustomerListRespDto) =>
  assign(person, { ...identityOf(household), isUnknownFarmer: true });

const householdOf = ({ identifynumber }: PrpTinsured, households: CustomerListRespDto[]) =>
  households.find(({ identifyNumber }) => identifyNumber === identifynumber);

function followContact(person: PrpTinsured, household: CustomerListRespDto): void {
  const { phoneNumber, openBank: bank, accountNum: account } = household;
  propose(person, { mobile: phoneNumber });
  propose(person, { linkermobile: phoneNumber });
  propose(person, { bank, account });
}

const identityOf = (household: CustomerListRespDto): Partial<PrpTinsured> => ({
  insuredname: household.customerName,
  identifytype: household.identifyType,
  identifynumber: household.identifyNumber,
});
