import { JsonRecord, number, strict, text } from '../../json_record';

/** How a proposal was handed in, and what its farmers pay themselves. */
export class SubmitproposalagriDto extends JsonRecord({
  reason: text,
  rtnCode: text,
  selfpremium: strict(number),
  /** "2" when the farmers' own premium is collected for them. */
  spcflag: text,
}) {}
