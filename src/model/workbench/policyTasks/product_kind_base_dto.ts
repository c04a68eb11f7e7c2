import { JsonRecord, strict, text } from '../../json_record';

/** One coverage of a risk, with what it insures. */
export class ProductKindBaseDto extends JsonRecord({
  kindcode: strict(text),
  kindcname: strict(text),
  itemcname: strict(text),
  itemcode: strict(text),
  rate: text,
  /** The sum insured per unit. */
  coverage: text,
  coverageflag: strict(text),
  /** "1" marks a main coverage. */
  calculateflag: strict(text),
}) {}

/** What the coverages of a record insure, in one text. */
export const subjectNames = (coverages: ProductKindBaseDto[] | null): string =>
  (coverages ?? []).map(({ itemcname }) => itemcname ?? '').join('、');
