import { CacheType } from '@/controller/cache/cache_manager';
import { CopyButton } from '@/widgets/controls/copy_button';
import { AreaSheet } from '../area/area_sheet';
import { type InsureArea, InsureAreaState } from '../area/insure_area_state';
import css from './common_widget.module.css';
import { showSheet } from './dialog';

export class CommonWidget {
  /** The small icon in a list that puts a text on the clipboard. */
  static copyWidget(text: string) {
    return (
      <span className={css.copy}>
        <CopyButton text={text} message="内容已复制到您的粘贴板" />
      </span>
    );
  }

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
