// What is paid for each damaged thing, by coverage.
import { assign } from '@/utils/assign';
import { NumUtil } from '@/utils/num_util';
import { integer, JsonRecord, listOf, number, strict, text } from '../../../json_record';
import { PrplvirturlitemDto } from '../prplvirturlitem_dto';

/** What a quick claim has of a row. */
class QuickLoss extends JsonRecord({
  lossname: text.as('lossName'),
  deductiblerate: strict(number).as('deductibleRate'),
  itemvalue: strict(number).as('itemValue'),
  sumloss: strict(number).as('sumLoss'),
  amount: strict(number),
  deductible: strict(number),
  sumrest: strict(number).as('sumRest'),
  kindcode: text.as('kindCode'),
  itemcode: text.as('itemCode'),
  serialno: strict(integer),
  claimrate: strict(number).as('claimRate'),
  sumrealpay: strict(number).as('sumRealPay'),
}) {}

export class PrpllossDto extends JsonRecord({
  currency3: text,
  iscompel: text,
  familyname: text,
  unitprice: strict(number),
  currency4: text,
  feetypecode: text,
  /** What the damaged thing is worth. */
  itemvalue: strict(number),
  itemcode: text,
  itemaddress: text,
  itemkindno: strict(integer),
  serialno: strict(integer),
  /** The sum insured. */
  amount: strict(number),
  recoveryobject: text,
  currency: text,
  arrangerate: strict(number),
  lossitem: text,
  flag: text,
  compelpay: strict(integer),
  driverdeductiblerate: strict(number),
  /** The verified loss. */
  sumloss: strict(number),
  shouldpay: strict(integer),
  policyno: text,
  exchrate: strict(number),
  sumdefpaytotalcommer: strict(number),
  sumthirdpaytotalcommer: strict(number),
  paylimit: strict(integer),
  deprerate: strict(number),
  indemnitydutyrate: strict(number),
  recoveryrelateobject: text,
  /** What the remains are worth. */
  sumrest: strict(number).whenAbsent(0),
  /** What the insured bear themselves, as an amount; as a share, in percent, `deductiblerate`. */
  deductible: strict(number),
  feetypename: text,
  remark: text,
  dutydeductiblerate: strict(number),
  riskcode: text,
  abdeductible: strict(integer),
  isduty: text,
  /** The coverage. */
  kindcode: text,
  nodutydeductamount: strict(number),
  familyno: strict(integer),
  compensateno: text,
  lossquantity: strict(number),
  licenseno: text,
  nodutypay: strict(integer),
  /** What was damaged. */
  lossname: text,
  deductiblerate: strict(number),
  hispaid: strict(number),
  sumdefpay: strict(number),
  /** The compensation. */
  sumrealpay: strict(number),
  unit: text,
  compelcom: text,
  rejectreason: text,
  currency1: text,
  lossitemname: text,
  buydate: text,
  /** The share of the loss that is paid, in percent. */
  claimrate: strict(number),
  currency2: text,
}) {
  override sumrest: number | null = 0;

  static fromQuickJson(json: unknown): PrpllossDto {
    return PrpllossDto.with(QuickLoss.fromJson(json));
  }

  toQuickJson() {
    const { deductible, deductiblerate } = this;
    return QuickLoss.pickFrom({
      ...this,
      deductible: deductible ?? 0,
      deductiblerate: deductiblerate ?? 0,
    }).toJson();
  }

  /**
   * The rows that the losses make now, with what was entered in those before. A row is known by its coverage and
   * name.
   */
  static keepEntries(formed: PrpllossDto[], before: PrpllossDto[]): PrpllossDto[] {
    const left = [...before];
    return formed.map((row) => {
      const { kindcode, lossname, amount, itemcode, itemkindno, lossquantity, unit } = row;
      const place = left.findIndex((other) => isSame(row, other));
      const [kept = PrpllossDto.with(newRow)] = place < 0 ? [] : left.splice(place, 1);
      return assign(kept, { kindcode, lossname, amount, itemcode, itemkindno, lossquantity, unit });
    });
  }

  /** Whether more would remain than was lost, of which the user is warned. */
  get restExceedsLoss(): boolean {
    return (this.sumrest ?? 0) > (this.sumloss ?? 0);
  }

  /** Works out the compensation, exactly and without rounding it; tells whether it has changed. */
  compensate(): boolean {
    const before = this.sumrealpay;
    const loss = NumUtil.subtractDec(this.sumloss ?? 0, this.sumrest ?? 0);
    const base = loss.times(this.claimrate ?? 0).div(100);
    const afterAmount = base.minus(this.deductible ?? 0);
    const afterShare = base.times(NumUtil.subtractDec(100, this.deductiblerate ?? 0)).div(100);
    this.sumrealpay = Math.max(0, Math.min(afterAmount.toNumber(), afterShare.toNumber()));
    return this.sumrealpay !== before;
  }
}

const isSame = (row: PrpllossDto, other: PrpllossDto) =>
  (row.kindcode ?? '') === (other.kindcode ?? '') &&
  (row.lossname ?? '') === (other.lossname ?? '');

const newRow: Partial<PrpllossDto> = {
  currency: 'CNY',
  currency1: 'CNY',
  currency2: 'CNY',
  currency3: 'CNY',
  currency4: 'CNY',
  serialno: 1,
  sumrest: 0,
};

/** What the rows pay together, in whole cents; null until that was worked out. */
export function compensationOf(losses: PrpllossDto[] | null): number | null {
  const paid = (losses ?? []).map(({ sumrealpay }) => sumrealpay);
  return paid.some((amount) => amount !== null) ? NumUtil.sumCents(paid) : null;
}

/** Asks for the rows that the losses of the households make. */
export class FormPaidLossReqDto extends JsonRecord({
  compensateno: text,
  prplvirturlitemDtoList: listOf(() => PrplvirturlitemDto),
  claimno: text,
  paymententrymethod: text,
}) {}

export class FormPaidLossRespDto extends JsonRecord({
  rtnCode: text,
  prpllossDtoList: strict(listOf(() => PrpllossDto)).whenAbsent(() => []),
  rtnMsg: text,
}) {}
