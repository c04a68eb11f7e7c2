// A publicity's start, and the objections that insured persons raise against it.
import { JsonRecord, listOf, text } from '../../json_record';

export class SubmitPublicityResp extends JsonRecord({ rtnCode: text, rtnMsg: text }) {}

export class CiagrpublicityquestionDtoList extends JsonRecord({
  account: text,
  /** What the objection says. */
  context: text,
  edition: text,
  identifynumber: text,
  insuredname: text,
  /** The farmer's own share of the premium. */
  insuredpremium: text,
  linknumber: text,
  premium: text,
  /** When the objection was raised. */
  publicitydate: text,
  publicitynumber: text,
  /** How much is insured. */
  quality: text,
}) {}

export class PublicObjectionResp extends JsonRecord({
  ciagrpublicityquestionDtoList: listOf(() => CiagrpublicityquestionDtoList).whenPresent(),
  rtnCode: text,
  rtnMsg: text,
}) {}
