import { integer, JsonRecord, strict, text } from '../json_record';

/** One choice of a picker. */
export class ChipDto extends JsonRecord({
  chipCode: strict(text),
  chipName: strict(text),
  chipNewCode: strict(text),
  level: integer,
  /** Carried from what the choice stands for, like the serial number. */
  flag: strict(text),
  serialnum: strict(text),
}) {
  override level: number | null = 1;

  static of(chipCode: string | null, chipName: string | null): ChipDto {
    return ChipDto.with({ chipCode: chipCode ?? '', chipName: chipName ?? '' });
  }
}
