import { JsonRecord, listOf, recordOf, truth } from '../json_record';
import { Result } from './query_dictionary_resp';
import { ResponseMaterialDto } from './response_material_dto';

/** The photos of one material type, as a photo screen shows them. */
export class ImageDataModel extends JsonRecord({
  /** Whether photos may be added and removed. */
  canEdit: truth,
  /** The material type. */
  itemResult: recordOf(() => Result).whenPresent(),
  imageList: listOf(() => ResponseMaterialDto).whenPresent(),
}) {
  get typeCode(): string {
    return this.itemResult?.codeCode ?? '';
  }

  get typeName(): string {
    return this.itemResult?.codecname ?? '';
  }
}
