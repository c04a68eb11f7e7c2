// The rows by which lists tell which policy it is, and how long it lasts.
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonWidget } from '@/widgets/base/common_widget';
import { CommonLabel } from '@/widgets/controls/common_label';
import css from './policy_rows.module.css';

interface NumberProps {
  policyno: string | null;
  onTap?: () => void;
}

export const PolicyNumberRow = ({ policyno, onTap }: NumberProps) => (
  <CommonLabel.common_14_666
    title="保单号"
    className={css.row}
    suffixWidget={
      <span className={WYXStyles.s14_cFF31D493}>
        <span className={css.copy}>{CommonWidget.copyWidget(policyno ?? '')}</span>
        {onTap ? (
          <button type="button" className={css.number} onClick={onTap}>
            {policyno}
          </button>
        ) : (
          policyno
        )}
      </span>
    }
  />
);

interface PeriodProps {
  policy: { startdate: string | null; enddate: string | null };
  backgroundColor?: string;
}

export const PolicyPeriodRow = ({
  policy: { startdate, enddate },
  backgroundColor,
}: PeriodProps) => (
  <CommonLabel.common_14_666
    title="保险期间"
    value={`${startdate ?? ''} 至 ${enddate ?? ''}`}
    backgroundColor={backgroundColor}
  />
);
