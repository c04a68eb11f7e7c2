// Where the areas to choose from come from: one list for each parent.
import { CacheType } from '@/controller/cache/cache_manager';
import { type AreaList, QueryAreaReq } from '@/model/common/query_area_resp';
import { QueryDictionaryReq } from '@/model/common/query_dictionary_resp';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { QueryAreaService } from '@/services/common/query_area_service';
import { getAdministrations } from './area_tree';

export interface Area {
  codeCode: string | null;
  codecname: string | null;
  /** The areas below it, where the list brings them along. */
  listQueryRespDtos?: Area[] | null;
}

/**
 * Gives the areas below the last of the given codes, which lead there from the province; without any
 * the provinces. Null when they can't be had.
 */
export type AreaSource = (codes: string[]) => Promise<Area[] | null>;

/** Some lists and older records leave out the zeros at the end of a code. */
export const fullCode = (code: string) => code.padEnd(12, '0');

export const sameCode = (one: string | null, other: string | null) =>
  fullCode(one ?? '') === fullCode(other ?? '');

/** The area tree, continued by the towns and villages of the area service. */
export function areaTree(type: CacheType): AreaSource {
  let provinces: AreaList[] | null = null;
  return async (codes) => {
    if (codes.length > 2) return queryAreaList(codes, type);
    provinces ??= await getAdministrations(type);
    if (!provinces) return null;
    if (codes.length === 0) return homeFirst(provinces);
    return codes.reduce<AreaList[]>(
      (areas, code) => areas.find((area) => sameCode(area.codeCode, code))?.listQueryRespDtos ?? [],
      provinces,
    );
  };
}

/** The dictionary of areas, whose codes have 6 digits, continued in the same way. */
export const areaDictionary: AreaSource = async (codes) => {
  if (codes.length > 2) return queryAreaList(codes, CacheType.online);
  const request = QueryDictionaryReq.with({
    codeType: 'AdminDivisionCode',
    // The country is the first level.
    codeLevel: codes.length === 0 ? null : String(codes.length + 2),
    upperCode: codes.at(-1)?.slice(0, 6) ?? '000000',
  });
  const areas = await DataDictionaryService.getDataDictionaryByCodetype(request, {
    showLoading: false,
  });
  return codes.length === 0 ? homeFirst(areas) : areas;
};

/** The towns of a county or the villages of a town. */
async function queryAreaList(codes: string[], type: CacheType): Promise<Area[] | null> {
  const request = QueryAreaReq.with({
    codeType: `Administration${codes.length + 1}`,
    upperCode: fullCode(codes.at(-1)!),
  });
  const answer = await QueryAreaService.queryAreaInfo(request, { type, showLoading: false });
  return answer?.areaList ?? null;
}

/** 江苏省 and 内蒙古自治区, where most of the insurer's business is, lead the provinces, once each. */
function homeFirst<A extends Area>(provinces: A[]): A[] {
  const home = ['320000', '150000'].flatMap(
    (code) => provinces.find(({ codeCode }) => sameCode(codeCode, code)) ?? [],
  );
  const isHome = (area: A) => home.some(({ codeCode }) => sameCode(codeCode, area.codeCode));
  return [...home, ...provinces.filter((province) => !isHome(province))];
}
