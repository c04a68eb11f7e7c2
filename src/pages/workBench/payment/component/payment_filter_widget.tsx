import { useState } from 'react';
import { WYXStyles } from '@/theme/wyx_styles';
import { showSheet } from '@/widgets/base/dialog';
import { ChoiceChip } from '@/widgets/controls/choice_chip';
import css from './payment_filter_widget.module.css';

type Codes = [riskcategory: string, status: string];

/** The names of the choices by their codes. */
const groups = [
  { title: '险类', contents: { '': '全部', '01': '种植险', '02': '养殖险', '03': '森林险' } },
  { title: '缴费状态', contents: { '0': '待缴费', '2': '已缴费' } },
];

/** The filter of the premium orders. */
export const PaymentFilterWidget = {
  async show(callback: (...codes: Codes) => void, ...codes: Codes): Promise<void> {
    const chosen = await showSheet<Codes>((close) => <Filter codes={codes} onConfirm={close} />);
    if (chosen) callback(...chosen);
  },
};

function Filter({ codes, onConfirm }: { codes: Codes; onConfirm: (codes: Codes) => void }) {
  const [chosen, setChosen] = useState(codes);
  return (
    <div className={css.filter}>
      <button type="button" className={WYXStyles.s16_cFF31D493} onClick={() => onConfirm(chosen)}>
        确定
      </button>
      {groups.map(({ title, contents }, group) => (
        <section key={title}>
          <h2 className={WYXStyles.s15_cFF333333_bold}>{title}</h2>
          <div className={css.contents}>
            {Object.entries(contents).map(([code, name]) => (
              <ChoiceChip
                key={code}
                text={name}
                isChosen={chosen[group] === code}
                onTap={() => setChosen(chosen.with(group, code) as Codes)}
              />
            ))}
          </div>
        </section>
      ))}
    </div>
  );
}
