// The farmers of the register's list, which also stand for the households of a proposal.
import { safeStr } from '@/utils/json_analytic';
import { fixed, integer, JsonRecord, listOf, strict, text } from '../../../json_record';
import { CustomerTargetDto } from './customer_target_dto';

/** What a household insures under one name, such as "投保标的" or the name of a coverage. */
export interface TargetGroup {
  name: string;
  targets: CustomerTargetDto[];
  /** What was chosen until one of them couldn't be told any more: the user begins with the others. */
  outdated?: CustomerTargetDto[];
}

export class CustomerListRespDto extends JsonRecord({
  address: text,
  /** "1" for a person, "2" for a unit. */
  customerType: text,
  customerName: text,
  identifyNumber: text,
  customerTypeName: text,
  identifyType: text,
  identifyTypecName: text,
  phoneNumber: text,
  /** What the register knows the farmer by. */
  customerCode: text,
  accountNum: text,
  openBank: text,
  poorHouseHoldFlag: text,
}) {
  /** The certificate's number before a correction that the persons of the proposal haven't followed yet. */
  formerNumber: string | null = null;
  /** The certificate's number under which the gateway has it with the proposal. */
  storedNumber: string | null = null;
  /** What the household insures in a stored proposal. */
  itemCode: string | null = null;
  itemName: string | null = null;
  /** Whether the register hasn't got the farmer any more. */
  isGone = false;
  /** What was chosen for the proposal; a copy made through JSON has none. */
  targetGroups: TargetGroup[] | null = null;

  /** Reads a household of a stored proposal. */
  static fromJsonWithPC(json: Record<string, unknown>): CustomerListRespDto {
    const { name: customerName, contactWay: phoneNumber } = json;
    const household = CustomerListRespDto.fromJson({ ...json, customerName, phoneNumber });
    household.itemCode = safeStr(json.itemCode);
    household.itemName = safeStr(json.itemCodeName);
    household.storedNumber = household.identifyNumber;
    return household;
  }

  static override revive<R extends object>(this: new () => R, copy: unknown): R {
    const household = super.revive(copy) as CustomerListRespDto;
    for (const group of household.targetGroups ?? []) {
      group.targets = group.targets.map((target) => CustomerTargetDto.revive(target));
      group.outdated = group.outdated?.map((target) => CustomerTargetDto.revive(target));
    }
    return household as R;
  }

  /** Type and number, by which the gateway tells farmers apart. */
  get certificate(): string {
    return `${this.identifyType} ${this.identifyNumber}`;
  }

  /** What the gateway has to be asked for a household of a stored proposal by. */
  get storedAs() {
    const { identifyType, itemCode, identifyNumber, storedNumber } = this;
    return { identifyNumber: storedNumber ?? identifyNumber, identifyType, itemCode };
  }

  /** Whether what was chosen has changed since, so that it has to be chosen again. */
  get lacksTargets(): boolean {
    return this.targetGroups?.some(({ targets }) => targets.length === 0) ?? false;
  }

  /** Tells the customer type from the certificate, since households of a proposal come without. */
  exportCustomerType(): void {
    this.customerType = ['71', '73'].includes(this.identifyType ?? '') ? '2' : '1';
  }
}

export class CustomerListReqDto extends JsonRecord({
  /** The first page is 1. */
  pageNo: integer,
  phoneNumber: text,
  identifyNumber: text,
  pageSize: fixed(10),
  customerName: text,
}) {}

export class QueryCustomerListResp extends JsonRecord({
  pageSize: strict(integer),
  pages: strict(integer),
  totalCount: strict(integer),
  startRow: strict(integer),
  content: listOf(() => CustomerListRespDto),
  /** Null where no page was had. */
  rtnCode: text,
  pageNum: strict(integer),
}) {}
