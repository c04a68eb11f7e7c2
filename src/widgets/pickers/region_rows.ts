import { ChipDto } from '@/model/common/chip_dto';
import { QueryAreaReq } from '@/model/common/query_area_resp';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { QueryAreaService } from '@/services/common/query_area_service';
import { Alert } from '@/utils/alert';
import { OVKCupertinoPick } from './cupertino_pick';
import { OVKPickerDataService } from './ovk_picker_data_service';
import { RecordFields } from './record_fields';

/** Where a bank is: `province` and `city` have the names, `provincename` and `cityname` the codes. */
interface Region {
  province: string | null;
  provincename: string | null;
  city: string | null;
  cityname: string | null;
}

/** The rows by which the payments and fees of a claim choose a province and one of its cities. */
export function regionRows(region: Region, redraw: () => void) {
  const fields = new RecordFields(() => region, redraw);
  return {
    province: fields.pick(region.province, (change) =>
      OVKPickerDataService.pickSingleData(
        ({ chipCode: provincename, chipName: province }) =>
          change({ province, provincename, city: '', cityname: '' }),
        DataDictionaryType.administration1,
        { initCode: region.provincename },
      ),
    ),
    city: fields.pick(region.city, async (change) => {
      const { province, provincename, cityname: initCode } = region;
      if (!province) return Alert('请先选择省');
      const request = QueryAreaReq.with({ codeType: 'Administration2', upperCode: provincename });
      const { areaList } = (await QueryAreaService.queryAreaInfo(request)) ?? {};
      await OVKCupertinoPick.dropSingleSelect(
        ({ chipCode: cityname, chipName: city }) => change({ city, cityname }),
        (areaList ?? []).map(({ codeCode, codecname }) => ChipDto.of(codeCode, codecname)),
        { initCode },
      );
    }),
  };
}
