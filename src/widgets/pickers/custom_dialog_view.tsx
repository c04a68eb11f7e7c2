// The insurance types of a class, to be searched by name or code.
import { useEffect, useMemo, useRef, useState } from 'react';
import { Wheel } from '@/packages/datetime_wheel_picker/wheel';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { showSheet } from '@/widgets/base/dialog';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import css from './custom_dialog_view.module.css';
import { SheetBar } from './sheet_bar';

interface Risk {
  riskcode: string | null;
  riskcname: string | null;
  templatecode: string | null;
}

export type ChosenRisk = Record<keyof Risk, string>;

export class CustomDialogView {
  static async showRiskDialog(
    callback: (chosen: ChosenRisk) => void,
    risks: Risk[],
    initCode: string,
  ): Promise<void> {
    const chosen = await showSheet<Risk>((close) => (
      <RiskPanel risks={risks} initCode={initCode} close={close} />
    ));
    if (!chosen?.riskcode || !chosen.riskcname) return;
    const { riskcode, riskcname, templatecode } = chosen;
    callback({ riskcode, riskcname, templatecode: templatecode ?? '' });
  }
}

interface Props {
  risks: Risk[];
  initCode: string;
  close: (chosen?: Risk) => void;
}

function RiskPanel({ risks, initCode, close }: Props) {
  const typed = useRef('');
  const [text, setText] = useState('');
  const [chosen, setChosen] = useState(() => startOf(risks, initCode));
  const rows = useMemo(() => matching(risks, text), [risks, text]);
  const names = useMemo(
    () => rows.map(({ riskcname, riskcode }) => `${riskcname ?? ''}\u2003${riskcode ?? ''}`),
    [rows],
  );

  const search = () => {
    if (typed.current === text) return;
    setText(typed.current);
    // Where nothing is found the choice stays.
    setChosen(startOf(matching(risks, typed.current), initCode) ?? chosen);
  };

  /** Whoever has typed a name without searching for it doesn't mean the risk that stands there. */
  const confirm = () => (typed.current === text ? close(chosen) : search());

  // The keyboard shares the screen with the page, so the page hears of its going.
  useEffect(() => {
    addEventListener('resize', search);
    return () => removeEventListener('resize', search);
  });

  return (
    <div className={css.panel}>
      <h2 hidden>选择险种</h2>
      <SheetBar
        onCancel={() => close()}
        onConfirm={confirm}
        cancelStyle={WYXStyles.s16_cFF999999}
        confirmStyle={WYXStyles.s16_cFF31D493}
      >
        <WYXSearchBarWidget
          className={css.search}
          hintText="请输入险种名称或代码"
          showSuffixSearch
          onChanged={(text) => {
            typed.current = text;
          }}
          onSearch={search}
        />
      </SheetBar>
      {rows.length > 0 && (
        <Wheel
          // Other rows begin at their own place.
          key={text}
          label="险种"
          items={names}
          index={rows.indexOf(chosen!)}
          onChanged={(index) => setChosen(rows[index])}
          className={classNames(css.wheel, WYXStyles.s16_cFF333333)}
        />
      )}
    </div>
  );
}

const matching = (risks: Risk[], text: string) =>
  text === ''
    ? risks
    : risks.filter((risk) => risk.riskcname?.includes(text) || risk.riskcode?.includes(text));

/** The risk that the wheel starts with; in a long list there are others above it. */
const startOf = (risks: Risk[], initCode: string): Risk | undefined =>
  risks.find(({ riskcode }) => initCode && riskcode === initCode) ??
  risks[risks.length > 5 ? 2 : 0];
