import { JsonRecord, number, strict, text } from '../../../json_record';

/** The totals of a proposal in its own currency and in two others. */
export class PrpTfee extends JsonRecord({
  amount: strict(number),
  amount1: strict(number),
  amount2: strict(number),
  currency: strict(text),
  currency1: strict(text),
  currency2: strict(text),
  currencyname: strict(text),
  currencyname1: strict(text),
  currencyname2: strict(text),
  exchangerate1: strict(number),
  exchangerate2: strict(number),
  premium: strict(number),
  premium1: strict(number),
  premium2: strict(number),
}) {}
