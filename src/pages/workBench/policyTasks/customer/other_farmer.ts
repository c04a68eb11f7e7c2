// Whoever is entered over another farmer gets nothing of theirs.
//
// One of name and number is often corrected. Both together may be a correction, or another farmer: then the
// user is asked before the form goes on.
import {
  CustomerBankInfoDto,
  type CustomerBasicInfoDto,
  type HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { assign } from '@/utils/assign';
import { chosenSide } from '@/widgets/base/answer_to';

type Farmer = HistoryCustomerQueryRespDto;
type Person = Pick<CustomerBasicInfoDto, 'customerName' | 'identifyNumber'>;

const isOther = ({ holder }: Farmer, { customerName, identifyNumber }: Person): boolean =>
  Boolean(holder && customerName && identifyNumber) &&
  customerName !== holder!.customerName &&
  identifyNumber !== holder!.identifyNumber;

/** What the record has now is of the farmer whom it names. */
export function noteHolder(farmer: Farmer): void {
  const base = farmer.customerBasicInfoDto!;
  if (base.customerName && base.identifyNumber) farmer.holder = { ...base };
}

/** What has just been entered is still of the same farmer, unless it is clear that another one is. */
export function followHolder(farmer: Farmer): void {
  const { holder } = farmer;
  if (!holder) return void noteHolder(farmer);
  const { customerName, identifyNumber } = holder;
  const base = farmer.customerBasicInfoDto as unknown as Record<string, unknown>;
  // What has been changed since is nothing of theirs, even if it becomes the same again.
  const theirs = Object.entries(holder).filter(([name, value]) => base[name] === value);
  const held = isOther(farmer, farmer.customerBasicInfoDto!) ? Object.fromEntries(theirs) : base;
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
  if (isOther(farmer, entered)) {
    const question =
      `联系方式、银行账户和标的是“${farmer.holder!.customerName}”的。\n` +
      `“${entered.customerName}”是另一位农户吗？`;
    const answer = await chosenSide(question, {
      title: '姓名和证件号码已更改',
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
}
