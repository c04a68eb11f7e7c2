import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './wyx_step_widget.module.css';

interface Props {
  currentStep: number;
  /** The furthest step reached so far. */
  maxStep?: number;
  steps: string[];
  onTap: (step: number) => void;
  className?: string;
}

/** The numbered steps of an editor. */
export function WYXStepWidget({ currentStep, maxStep = 0, steps, onTap, className }: Props) {
  const reached = Math.max(currentStep, maxStep);
  const picture = (step: number) => {
    if (step === currentStep) return 'current';
    return step <= reached ? 'enable' : 'unable';
  };
  const titleStyle = (step: number) => {
    if (step === currentStep) return WYXStyles.s12_cFFFEAC21;
    return step < currentStep ? WYXStyles.s12_cFF31D493 : WYXStyles.s12_cFF999999;
  };
  return (
    <ol className={classNames(css.steps, className)}>
      {steps.map((title, step) => (
        <li key={title} className={classNames(step <= reached && css.reached)}>
          <button
            type="button"
            className={css.step}
            aria-current={step === currentStep && 'step'}
            onClick={() => onTap(step)}
          >
            <span
              className={classNames(css.icon, WYXStyles.s16_cFFFFFFFF_youshe)}
              style={{
                backgroundImage: `url(/images/workbench/icon_step_${picture(step)}.svg)`,
              }}
            >
              {step + 1}
            </span>
            <span className={titleStyle(step)}>{title}</span>
          </button>
        </li>
      ))}
    </ol>
  );
}
