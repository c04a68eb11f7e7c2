// What is paid for each damaged thing, in an adjustment or a quick claim. It belongs into an `OVKForm`.
import type { ReactNode } from 'react';
import type { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import type { ProductKindBaseDto } from '@/model/workbench/policyTasks/product_kind_base_dto';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { SectionCard } from '@/widgets/controls/section_card';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { LineCards } from './line_cards';
import css from './loss_rows.module.css';
import { LossRowState } from './loss_rows_state';

interface SharedProps {
  /** Of the risk: they name what a row falls under. */
  coverages: ProductKindBaseDto[];
  /** Whether the rows are those of a quick claim, where the compensation can always be typed. */
  isQuick?: boolean;
}

export interface LossRowProps extends SharedProps {
  row: PrpllossDto;
}

interface Props extends SharedProps {
  /** Changed in place. */
  rows: PrpllossDto[];
  /** Stands at the end of the title. */
  trailing?: ReactNode;
  /** Asks again for what couldn't be had. */
  onRetry?: () => void;
}

export const LossRows = ({ rows, trailing, onRetry, ...shared }: Props) => (
  <>
    <SectionCard title="我方赔付标的信息" icon="icon_loss2" trailing={trailing}>
      {onRetry && (
        <button
          type="button"
          className={classNames(css.message, WYXStyles.s14_cFF999999)}
          onClick={onRetry}
        >
          加载失败，点击重试
        </button>
      )}
      {!onRetry && rows.length === 0 && (
        <p className={classNames(css.message, WYXStyles.s14_cFF999999)}>暂无数据</p>
      )}
    </SectionCard>
    <LineCards lines={rows} draw={(row) => <LossRow row={row} {...shared} />} canEdit={false} />
  </>
);

function LossRow(props: LossRowProps) {
  const { row, isQuick } = props;
  const { kindName, number, operand, compensation } = useScreenState(LossRowState, props);
  return (
    <>
      <WYXForm title="险别" required value={kindName} />
      <WYXForm title="损失标的" required value={row.lossname} />
      <WYXForm title="保险金额" value={row.amount?.toString()} />
      <WYXForm title="标的价值" {...number('itemvalue')} />
      <WYXForm title="核定损失" required={isQuick} {...operand('sumloss')} />
      <WYXForm title="残值" {...operand('sumrest')} />
      <WYXForm title="赔付比例(%)" required={isQuick} {...operand('claimrate')} />
      <WYXForm title="免赔率(%)" {...operand('deductiblerate')} />
      <WYXForm title="免赔额" {...operand('deductible')} />
      <WYXForm title="赔偿金额" required={isQuick} {...compensation} />
    </>
  );
}
