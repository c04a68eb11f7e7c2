import { type DataDictionaryType, getChipDtoWithSourceList } from './data_dictionary_type';

type Dictionary = Pick<DataDictionaryType, 'pickSoruceList'>;
type Texts<Field extends string> = { [field in Field]: string | null };

/**
 * Puts the name of a record's code beside it: the empty text for a code that the dictionary doesn't
 * know. Where the dictionary can't be had, the present name stays.
 */
export async function fillName<Code extends string, Name extends string>(
  record: Texts<Code | Name>,
  code: Code,
  name: Name,
  dictionary: Dictionary,
  riskCode?: string,
): Promise<void> {
  const entries = await dictionary.pickSoruceList({ riskCode }).catch(() => []);
  if (entries.length === 0 && record[code]) return;
  // The user may have chosen another code meanwhile, so it is read only now.
  record[name] = getChipDtoWithSourceList(record[code], entries).chipName;
}

/** The name of a code; the empty text where the dictionary can't be had or doesn't know it. */
export async function nameOf(
  dictionary: Dictionary,
  code: string | null,
  riskCode = '',
): Promise<string> {
  const entries = await dictionary.pickSoruceList({ riskCode }).catch(() => []);
  return entries.findLast(({ chipCode }) => chipCode === code)?.chipName ?? '';
}
