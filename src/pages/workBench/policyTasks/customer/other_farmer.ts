// Whoever is entered over another farmer gets nothing of theirs.
import {
  type CustomerBasicInfoDto,
  HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { assign } from '@/utils/assign';
import { areSimilar } from '@/utils/merge_changes';
import { areOthers, nameWithNumber } from '@/utils/two_people';
import { chosenSide } from '@/widgets/base/answer_to';

type Farmer = HistoryCustomerQueryRespDto;
type Person = Pick<CustomerBasicInfoDto, 'customerName' | 'identifyNumber'>;

const whoIs = ({ customerName, identifyNumber }: Person) => [customerName, identifyNumber] as const;

/** After a slip in the certificate the register may have somebody twice. */
export const isOther = (person: Person) => (other: Person) =>
  areOthers(whoIs(other), whoIs(person));

/** Whether what the form has may be of somebody else than this person. */
export const mayBeOther = ({ holder }: Farmer, person: Person): boolean =>
  holder !== null && isOther(person)(holder);

/** Asks whether another farmer is named by now, who begins with nothing but that. False while it stays open. */
export async function settleHolder(farmer: Farmer): Promise<boolean> {
  const { customerName, customerType, identifyType, identifyTypecName, identifyNumber } =
    farmer.customerBasicInfoDto!;
  const person = { customerName, identifyNumber };
  const isNamed = customerName && identifyNumber;
  if (!isNamed || (farmer.holder && !mayBeOther(farmer, person))) return true;
  const other = HistoryCustomerQueryRespDto.of({
    ...person,
    customerType,
    identifyType,
    identifyTypecName,
  });
  if (farmer.holder && !areSimilar(farmer, other)) {
    const isAnother = await askWhetherOther(farmer.holder, person);
    if (isAnother === null) return false;
    if (isAnother) assign(farmer, other);
  }
  farmer.holder = person;
  return true;
}

function askWhetherOther(...people: Person[]): Promise<boolean | null> {
  const [before, now] = people.map((person) => `“${nameWithNumber(whoIs(person))}”`);
  return chosenSide(`联系方式、银行账户和标的是${before}的。\n${now}是另一位农户吗？`, {
    title: '证件号码已更改',
    leftTitle: '更正信息',
    rightTitle: '另一位农户',
  });
}
