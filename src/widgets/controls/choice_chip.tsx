import { classNames } from '@/theme/class_names';
import css from './choice_chip.module.css';

interface Props {
  text: string;
  isChosen: boolean;
  onTap: () => void;
  className?: string;
}

/** One of several choices, green when it is the chosen one. */
export const ChoiceChip = ({ text, isChosen, onTap, className }: Props) => (
  <button
    type="button"
    className={classNames(css.chip, className)}
    aria-pressed={isChosen}
    onClick={() => onTap()}
  >
    {text}
  </button>
);
