import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import css from './dialogs.module.css';

interface PillProps {
  onCancel: () => void;
  onConfirm: () => void;
  cancel?: string;
  confirm?: string;
  /** Between them, as a CSS length. */
  gap?: string;
}

/** Two round buttons in the middle. */
export const PillButtons = ({
  onCancel,
  onConfirm,
  cancel = '取消',
  confirm = '确定',
  gap,
}: PillProps) => (
  <div className={css.pills} style={{ gap }}>
    <WYXTextButton
      text={cancel}
      textStyle={WYXStyles.s16_cFF31D493}
      className={css.pill}
      onPressed={onCancel}
    />
    <WYXTextButton
      text={confirm}
      textStyle={WYXStyles.s16_cFFFFFFFF}
      className={classNames(css.pill, css.filled)}
      onPressed={onConfirm}
    />
  </div>
);

interface BarProps {
  /** Without it there is only the other button. */
  onCancel?: () => void;
  onConfirm: () => void;
  cancel?: string;
  confirm?: string;
  cancelColor?: string;
  confirmColor?: string;
}

/** Two buttons that share the lower edge. */
export const ButtonBar = ({
  onCancel,
  onConfirm,
  cancel = '取消',
  confirm = '确定',
  cancelColor = '#9e9e9e',
  confirmColor = 'var(--primary)',
}: BarProps) => (
  <div className={css.bar}>
    {onCancel && (
      <button type="button" style={{ color: cancelColor }} onClick={onCancel}>
        {cancel}
      </button>
    )}
    <button type="button" style={{ color: confirmColor }} onClick={onConfirm}>
      {confirm}
    </button>
  </div>
);
