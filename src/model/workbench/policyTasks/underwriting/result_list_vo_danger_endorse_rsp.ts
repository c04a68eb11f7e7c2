/*
 * Wraps the danger units of an endorsement; an absent list defaults to empty.
 */
import { JsonRecord, listOf, strict } from '../../../json_record';
import { DangerEndorseRsp } from './danger_endorse_rsp';

export class ResultListVoDangerEndorseRsp extends JsonRecord({
  data: strict(listOf(() => DangerEndorseRsp)).whenAbsent(() => []),
}) {}
