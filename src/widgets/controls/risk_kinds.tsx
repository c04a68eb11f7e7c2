import { Alert } from '@/utils/alert';
import css from './risk_kinds.module.css';

interface Props {
  /** The names of the kinds, by code. */
  kinds: Record<string, string>;
  /** The codes of those that are on. */
  chosen: string[];
  onChanged: (chosen: string[]) => void;
}

/** The kinds of insurance that a list shows: any of them, but at least one. */
export const RiskKinds = ({ kinds, chosen, onChanged }: Props) => {
  const toggle = (code: string) => {
    const others = chosen.filter((other) => other !== code);
    if (others.length === 0) return Alert('至少包含一个险种');
    onChanged(others.length < chosen.length ? others : [...chosen, code]);
  };
  return (
    <div className={css.row}>
      {Object.entries(kinds).map(([code, name]) => (
        <button
          key={code}
          type="button"
          className={css.kind}
          aria-pressed={chosen.includes(code)}
          onClick={() => toggle(code)}
        >
          {name}
        </button>
      ))}
    </div>
  );
};
