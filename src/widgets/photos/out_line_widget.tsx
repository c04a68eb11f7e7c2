import { WYXStyles } from '@/theme/wyx_styles';
import css from './out_line_widget.module.css';

interface Props {
  value: boolean;
  onChanged: (value: boolean) => void;
}

/** Lets the user keep new photos on the phone until they are uploaded all at once. */
export const OutLineWidget = ({ value, onChanged }: Props) => (
  <div className={css.banner}>
    <div>
      <p className={WYXStyles.s14_cFF333333_bold}>离线作业模式</p>
      <p className={WYXStyles.s12_cFF999999}>先拍照保存，网络允许时再上传影像</p>
    </div>
    <input
      type="checkbox"
      role="switch"
      aria-label="离线作业模式"
      className={css.switch}
      aria-checked={value}
      checked={value}
      onChange={() => onChanged(!value)}
    />
  </div>
);
