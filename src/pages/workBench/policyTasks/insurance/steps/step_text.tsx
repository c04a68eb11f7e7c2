import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';
import css from './step.module.css';

interface Props {
  title: string;
  text: string | null;
  hintText: string;
  required?: boolean;
  enable: boolean;
  onChanged: (text: string) => void;
}

/** A row of a step with room for several lines. */
export const StepText = ({ title, required, ...view }: Props) => (
  <div className={css.text}>
    <h3 className={classNames(required && css.required, WYXStyles.s14_cFF666666)}>{title}</h3>
    <WYXTextView {...view} />
  </div>
);
