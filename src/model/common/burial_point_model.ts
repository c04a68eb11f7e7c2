// One usage event: which product, which kind of user, which device.
import { JsonRecord, strict, text } from '../json_record';

export class BurialPointModel extends JsonRecord({
  relationPointId: strict(text),
  burialPointFieldV1: strict(text),
  burialPointFieldV2: strict(text),
  burialPointFieldV3: strict(text),
  burialPointFieldV4: strict(text),
  burialPointFieldV5: strict(text),
  burialPointFieldV6: strict(text),
  burialPointFieldV7: strict(text),
}) {
  override relationPointId: string | null = '3';
}
