// Whoever is entered over another farmer gets nothing of theirs.
//
// Where it may be the same one corrected, the user is asked before the form goes on. The answer stands in `openedAs`,
// for the lists and proposals that have the farmer.
import {
  CustomerBankInfoDto,
  type CustomerBasicInfoDto,
  type HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { assign } from '@/utils/assign';
import { StringExt } from '@/utils/string_ext';
import { areOthers } from '@/utils/two_people';
import { chosenSide } from '@/widgets/base/answer_to';

type Farmer = HistoryCustomerQueryRespDto;
type Person = Pick<CustomerBasicInfoDto, 'customerName' | 'identifyNumber'>;

const whoIs = ({ customerName, identifyNumber }: Partial<Person>) => [customerName, identifyNumber];

/** Whether it may be another farmer who is named now. */
export const mayBeOther = (before: Partial<Person> | null, now: Person): boolean =>
  before !== null && whoIs(now).every(Boolean) && areOthers(whoIs(before), whoIs(now));

/** What the record has now is of the farmer whom it names. */
export function noteHolder(farmer: Farmer): void {
  const base = farmer.customerBasicInfoDto!;
  if (base.customerName && base.identifyNumber) farmer.holder = { ...base };
}

/** The form is another farmer's from now on. */
export function noteOther(farmer: Farmer): void {
  farmer.openedAs = null;
  farmer.predecessors = (farmer.predecessors ?? 0) + 1;
}

/** What has just been entered is still of the same farmer, unless it is clear that another one is. */
export function followHolder(farmer: Farmer): void {
  const { holder } = farmer;
  if (!holder) return void noteHolder(farmer);
  const { customerName, identifyNumber } = holder;
  const base = farmer.customerBasicInfoDto as unknown as Record<string, unknown>;
  // What has been changed since is nothing of theirs, even if it becomes the same again.
  const theirs = Object.entries(holder).filter(([name, value]) => base[name] === value);
  const held = mayBeOther(holder, farmer.customerBasicInfoDto!) ? Object.fromEntries(theirs) : base;
  farmer.holder = { ...held, customerName, identifyNumber };
}

/**
 * Lets another farmer begin with what was entered since, if the user says that it is one. False when that
 * stays open.
 */
export async function separateFarmers(
  farmer: Farmer,
  entered: Person = farmer.customerBasicInfoDto!,
): Promise<boolean> {
  if (mayBeOther(farmer.holder, entered)) {
    const [before, now] = [farmer.holder!, entered].map(
      ({ customerName, identifyNumber = null }) =>
        `“${customerName}（${StringExt.certificateNumberForDesensitization(identifyNumber)}）”`,
    );
    const question = `联系方式、银行账户和标的是${before}的。\n${now}是另一位农户吗？`;
    const answer = await chosenSide(question, {
      title: '证件号码已更改',
      leftTitle: '更正信息',
      rightTitle: '另一位农户',
    });
    if (answer === null) return false;
    if (answer) leaveBehind(farmer);
  }
  noteHolder(farmer);
  return true;
}

const identity: string[] = [
  'customerName',
  'customerType',
  'identifyType',
  'identifyTypecName',
  'identifyNumber',
] satisfies (keyof CustomerBasicInfoDto)[];

/** A code and its name are one entry, and so are the levels of an area. */
const entryOf = (name: string) => name.replace(/\d?(c?Name)?$/, '');

function leaveBehind(farmer: Farmer): void {
  const base = farmer.customerBasicInfoDto as unknown as Record<string, unknown>;
  const theirs = farmer.holder as Record<string, unknown>;
  const names = Object.keys(base);
  const kept = new Set(names.filter((name) => base[name] !== theirs[name]).map(entryOf));
  for (const name of names) {
    if (!identity.includes(name) && !kept.has(entryOf(name))) base[name] = '';
  }
  assign(farmer, {
    customerBankInfoDto: new CustomerBankInfoDto(),
    customerTargetDtos: [],
    knownCertificate: null,
  });
  noteOther(farmer);
}
