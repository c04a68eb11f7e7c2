import { parseNumber } from '@/utils/json_analytic';
import { NumUtil } from '@/utils/num_util';
import { blurOnEnter, useFieldText } from './field_text';
import css from './stepper.module.css';

interface Props {
  /** What is counted, for those who hear it. */
  label: string;
  value: number;
  min?: number;
  max: number;
  /** Gets a typed number as it is, within the limits or not. */
  onChanged: (value: number) => void;
}

/** A number between a button that takes one away and one that adds one. */
export function Stepper({ label, value, min = 0, max, onChanged }: Props) {
  const field = useFieldText<HTMLInputElement>(String(value), (text) => {
    const number = text ? parseNumber(text) : 0;
    if (number !== null) onChanged(number);
  });
  const step = (by: number) => {
    const next = NumUtil.sumDec([value, by]).toNumber();
    onChanged(Math.min(Math.max(next, min), max));
  };
  return (
    <div className={css.stepper}>
      <button type="button" className={css.less} aria-label="减少" onClick={() => step(-1)}>
        —
      </button>
      <input
        {...field}
        inputMode="decimal"
        autoComplete="off"
        enterKeyHint="done"
        aria-label={label}
        onKeyDown={blurOnEnter}
      />
      <button type="button" className={css.more} aria-label="增加" onClick={() => step(1)}>
        +
      </button>
    </div>
  );
}
