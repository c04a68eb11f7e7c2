import { safeNum } from '@/utils/json_analytic';
import { integer, JsonRecord, number, text } from '../../../json_record';

/** One main or additional coverage of a proposal. Its amounts, rates and quantities are texts. */
export class PrpTitemkindMain extends JsonRecord({
  addressno: integer,
  /** The sum insured. */
  amount: text,
  currency: text,
  forestuse: text,
  forestusename: text,
  coverstylename: text,
  /** How the animals are kept. */
  coverstyle: text,
  flag: text,
  itemcode: text,
  itemdetailname: text,
  itemkindno: integer,
  kindcode: text,
  kindname: text,
  notaxpremium: text,
  ocnotaxpremium: text,
  ocpremium: text,
  octaxfee: text,
  premium: text,
  quantity: text,
  /** In percent, as all rates. */
  rate: text,
  /** The share of a full period that is charged. */
  shortrate: number,
  shortrateflag: text,
  shortrateflagname: text,
  taxfee: text,
  taxflag: text,
  taxrate: text,
  /** The sum insured for each unit of the quantity. */
  unitamount: text,
  /** "1" marks a main coverage. */
  kindflag: text,
  clauseTxt: text,
}) {
  override addressno: number | null = 1;
  override currency: string | null = 'CNY';
  override flag: string | null = '2';
  override shortrateflag: string | null = '3';
  override shortrateflagname: string | null = '不计';
  /** "1" where the product has it as a main coverage; known only until the proposal is stored. */
  calculateflag: string | null = null;

  /** Works out sum insured and premium; what is absent or no number counts as 0. */
  calulatePremium(): void {
    const amount = safeNum(this.quantity) * safeNum(this.unitamount);
    const premium = (((amount * (this.shortrate ?? 0)) / 100) * safeNum(this.rate)) / 100;
    this.amount = amount.toFixed(2);
    this.premium = premium.toFixed(2);
  }
}
