// The coverages of a record, of which several can be chosen.
import { useState } from 'react';
import type { ChipDto } from '@/model/common/chip_dto';
import { WYXStyles } from '@/theme/wyx_styles';
import { showSheet } from '@/widgets/base/dialog';
import css from './choose_dialog.module.css';
import { SheetBar } from './sheet_bar';

export class ChooseDialog {
  /**
   * Calls back with the items that were chosen at the start, then the others as they were tapped.
   * @param chosen the keys of the items to start with: code, comma, serial number
   */
  static async multy(
    callback: (chosen: ChipDto[]) => void,
    chosen: string[],
    items: ChipDto[],
  ): Promise<void> {
    const start = items.filter(({ chipCode, serialnum }) =>
      chosen.includes(`${chipCode},${serialnum}`),
    );
    const result = await showSheet<ChipDto[]>((close) => (
      <Panel items={items} start={start} close={close} />
    ));
    if (result) callback(result);
  }
}

interface Props {
  items: ChipDto[];
  start: ChipDto[];
  close: (chosen?: ChipDto[]) => void;
}

function Panel({ items, start, close }: Props) {
  const [chosen, setChosen] = useState(start);
  const flip = (item: ChipDto) =>
    setChosen((chosen) =>
      chosen.includes(item) ? chosen.filter((other) => other !== item) : [...chosen, item],
    );
  return (
    <div className={css.panel}>
      <h2 hidden>选择标的</h2>
      <SheetBar onCancel={() => close()} onConfirm={() => close(chosen)} />
      <div className={css.items}>
        {items.map((item) => (
          <label key={`${item.chipCode},${item.serialnum}`} className={WYXStyles.s14_cFF333333}>
            {`${item.flag === '1' ? '主险    ' : '附加险'}   ${item.chipCode}-${item.chipName}-${item.serialnum}`}
            <input type="checkbox" checked={chosen.includes(item)} onChange={() => flip(item)} />
          </label>
        ))}
      </div>
    </div>
  );
}
