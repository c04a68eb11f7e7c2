import type { CacheType } from '@/controller/cache/cache_manager';
import type { administrationFields } from '@/model/common/administration_model';
import { CommonWidget } from '../base/common_widget';

type AreaFields<Value> = Record<(typeof administrationFields)[number], Value>;

/** Lets the user choose where the insured land lies; `change` gets the record's fields for that. */
export function pickInsureArea(
  record: AreaFields<string | null>,
  change: (fields: AreaFields<string>) => void,
  options?: { type?: CacheType },
): void {
  CommonWidget.showInsureAreaDialogNew(
    (area) =>
      change({
        administration1: area.provinceCodeNew,
        administration2: area.cityCodeNew,
        administration3: area.countryCodeNew,
        administration4: area.townCodeNew,
        administration5: area.villageCodeNew,
        administrationname1: area.provinceNameNew,
        administrationname2: area.cityNameNew,
        administrationname3: area.countryNameNew,
        administrationname4: area.townNameNew,
        administrationname5: area.villageNameNew,
      }),
    record.administration2 ?? '',
    record.administrationname2 ?? '',
    record.administration3 ?? '',
    record.administrationname3 ?? '',
    record.administration1 ?? '',
    record.administrationname1 ?? '',
    record.administration4 ?? '',
    record.administrationname4 ?? '',
    record.administration5 ?? '',
    record.administrationname5 ?? '',
    options,
  );
}
