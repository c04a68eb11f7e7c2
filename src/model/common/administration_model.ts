import { safeStr } from '@/utils/json_analytic';

/** From the province down to the village. */
export const administrationLevels = [1, 2, 3, 4, 5] as const;
export type AdministrationLevel = (typeof administrationLevels)[number];

/** Where records hold an area: its codes from the province down, then the names. */
export const administrationFields = [
  'administration1',
  'administration2',
  'administration3',
  'administration4',
  'administration5',
  'administrationname1',
  'administrationname2',
  'administrationname3',
  'administrationname4',
  'administrationname5',
] as const;

/** The names of a record's area, from the province down, in one text. */
export const areaName = (
  record: {
    [Level in (typeof administrationLevels)[number] as `administrationname${Level}`]: string | null;
  },
): string =>
  administrationLevels.map((level) => record[`administrationname${level}`] ?? '').join('');

/** The code of the smallest area that a record names. */
export const lastAdministration = (
  record: {
    [Level in (typeof administrationLevels)[number] as `administration${Level}`]: string | null;
  },
): string =>
  administrationLevels.map((level) => record[`administration${level}`]).findLast(Boolean) ?? '';

/** How the records of persons name the first levels. */
const addressKeys = ['addressprovince', 'addressprefecture', 'addresscounty'];

/** An administrative area with all that lies above it, as forms and area dialogs exchange it. */
export class AdministrationModel {
  administrationname1: string | null = null;
  administration1: string | null = null;
  administrationname2: string | null = null;
  administration2: string | null = null;
  administrationname3: string | null = null;
  administration3: string | null = null;
  administrationname4: string | null = null;
  administration4: string | null = null;
  administrationname5: string | null = null;
  administration5: string | null = null;

  /** The area that a record's JSON tells of, under whichever of the known keys. */
  static formJson(json: Record<string, unknown>): AdministrationModel {
    const read = (...keys: string[]) => {
      const key = keys.find((key) => (json[key] ?? null) !== null);
      return key === undefined ? null : safeStr(json[key]);
    };
    const area = new AdministrationModel();
    for (const level of administrationLevels) {
      const address = addressKeys.slice(level - 1, level);
      area[`administration${level}`] = read(`administration${level}`, ...address);
      area[`administrationname${level}`] = read(
        `administrationname${level}`,
        `administrationcname${level}`,
        `administration${level}Name`,
        ...address.map((key) => `${key}name`),
      );
    }
    return area;
  }

  /** The fields of a record that keeps the area, which calls the names as `nameKey` tells. */
  toFields<NameKey extends string>(
    nameKey: (level: AdministrationLevel) => NameKey,
  ): Record<`administration${AdministrationLevel}` | NameKey, string> {
    return Object.fromEntries(
      administrationLevels.flatMap((level) => [
        [`administration${level}`, this[`administration${level}`] ?? ''],
        [nameKey(level), this[`administrationname${level}`] ?? ''],
      ]),
    ) as Record<`administration${AdministrationLevel}` | NameKey, string>;
  }
}
