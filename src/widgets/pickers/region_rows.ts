// The two rows by which forms choose a province, and then one of its cities.
import { ChipDto } from '@/model/common/chip_dto';
import { QueryAreaReq } from '@/model/common/query_area_resp';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { QueryAreaService } from '@/services/common/query_area_service';
import { Alert } from '@/utils/alert';
import { OVKPickerDataService } from './ovk_picker_data_service';
import type { Place, RecordFields } from './record_fields';

interface Options {
  /** Said where the province isn't chosen yet. */
  noProvince?: string;
  /** Finds the cities of a province, by its code. */
  findCities?: (province: string) => Promise<ChipDto[]>;
}

/** `province` and `city` tell where the record holds them. */
export function regionRows<R extends object>(
  fields: RecordFields<R>,
  province: Place<R>,
  city: Place<R>,
  { noProvince = '请先选择省', findCities = citiesBelow }: Options = {},
) {
  return {
    province: fields.pick(fields.held(province)?.chipName ?? null, (change) => {
      const initCode = fields.held(province)?.chipCode;
      const choose = (chosen: ChipDto) =>
        change({
          // Another province has other cities.
          ...(chosen.chipCode !== initCode && fields.holding(city, ChipDto.of('', ''))),
          ...fields.holding(province, chosen),
        });
      return OVKPickerDataService.pickSingleData(choose, DataDictionaryType.administration1, {
        initCode,
      });
    }),
    city: fields.oneOf(city, async () => {
      const code = fields.held(province)?.chipCode;
      return code ? findCities(code) : void Alert(noProvince);
    }),
  };
}

async function citiesBelow(upperCode: string): Promise<ChipDto[]> {
  const request = QueryAreaReq.with({ codeType: 'Administration2', upperCode });
  const reply = await QueryAreaService.queryAreaInfo(request);
  return (reply?.areaList ?? []).map(({ codeCode, codecname }) => ChipDto.of(codeCode, codecname));
}
