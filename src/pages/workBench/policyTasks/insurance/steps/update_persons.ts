// The applicant and the insured are the first household, until the user enters somebody else.
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { PrpTbeneficialowner } from '@/model/workbench/policyTasks/proposal/unit_people';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { propose } from '@/utils/filled_in';
import type { OpenedProposal } from '../load_proposal';
import { applicantOf, personsOf } from '../proposal_persons';

/** Puts the first household in the place of one that has gone. */
export function followHouseholds({ proposal, households }: OpenedProposal): void {
  for (const person of personsOf(proposal)) {
    const household = householdOf(person, households) ?? households[0];
    if (!household) continue;
    const { identifynumber } = person;
    const isNews = propose(person, identityOf(household));
    if (!isNews || person.identifynumber === identifynumber) continue;
    person.clear();
    become(person, household);
    if (person === applicantOf(proposal))
      proposal.tbeneficialownerDtos = [new PrpTbeneficialowner()];
  }
}

/**
 * The same, and asks the farmer register for whatever it hasn't told yet. False, after a message, while
 * it can't be asked.
 */
export async function updatePersons(opened: OpenedProposal): Promise<boolean> {
  followHouseholds(opened);
  const { proposal, households } = opened;
  for (const household of households) {
    const persons = personsOf(proposal).filter(
      (person) => person.isUnknownFarmer && householdOf(person, [household]),
    );
    if (persons.length > 0) await fillGaps(persons, household);
  }
  return !personsOf(proposal).some(({ isUnknownFarmer }) => isUnknownFarmer);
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
  const farmer = new PrpTinsured();
  const isKnown = await PersonService.initPrp(farmer, household);
  for (const person of persons) {
    const gaps = Object.entries(farmer).filter(([field]) => !person[field as keyof PrpTinsured]);
    Object.assign(person, Object.fromEntries(gaps), { isUnknownFarmer: !isKnown });
  }
}

const become = (person: PrpTinsured, household: CustomerListRespDto) =>
  Object.assign(person, identityOf(household), { isUnknownFarmer: true });

const householdOf = ({ identifynumber }: PrpTinsured, households: CustomerListRespDto[]) =>
  households.find(({ identifyNumber }) => identifyNumber === identifynumber);

const identityOf = (household: CustomerListRespDto): Partial<PrpTinsured> => ({
  insuredname: household.customerName,
  identifytype: household.identifyType,
  identifynumber: household.identifyNumber,
});
