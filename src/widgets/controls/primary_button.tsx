import { classNames } from '@/theme/class_names';
import css from './primary_button.module.css';

interface Props {
  text: string;
  /** Without it the button submits the form around it. */
  onPressed?: () => void;
  enable?: boolean;
  /** White with a green edge, for what stands beside the main step. */
  outlined?: boolean;
  /** Low, for the foot of a card. */
  small?: boolean;
  /** Its width and the space around it. */
  className?: string;
}

/** The green pill: the next step of a screen. */
export const PrimaryButton = ({
  text,
  onPressed,
  enable = true,
  outlined,
  small,
  className,
}: Props) => (
  <button
    type={onPressed ? 'button' : 'submit'}
    className={classNames(css.button, outlined && css.outlined, small && css.small, className)}
    disabled={!enable}
    onClick={() => onPressed?.()}
  >
    {text}
  </button>
);
