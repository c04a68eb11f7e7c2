import { CacheType } from '@/controller/cache/cache_manager';
import { showSheet } from '@/widgets/base/dialog';
import { AreaSheet } from './area_sheet';
import css from './common_widget.module.css';
import { type InsureArea, InsureAreaState } from './insure_area_state';

export class CommonWidget {
  /** Asks where the insured land lies. What the caller doesn't know is an empty text. */
  static async showInsureAreaDialogNew(
    callback: (area: InsureArea) => void,
    cityCode: string,
    cityName: string,
    countyCode: string,
    countyName: string,
    provinceCode: string,
    provinceName: string,
    townCode: string,
    townName: string,
    villageCode: string,
    villageName: string,
    { type = CacheType.online }: { type?: CacheType } = {},
  ): Promise<void> {
    const start = [
      { codeCode: provinceCode, codecname: provinceName },
      { codeCode: cityCode, codecname: cityName },
      { codeCode: countyCode, codecname: countyName },
      { codeCode: townCode, codecname: townName },
      { codeCode: villageCode, codecname: villageName },
    ];
    const state = new InsureAreaState(start, type);
    const area = await showSheet<InsureArea>(
      (close) => <AreaSheet choice={state} close={close} />,
      { className: css.sheet },
    );
    if (area) callback(area);
  }
}
