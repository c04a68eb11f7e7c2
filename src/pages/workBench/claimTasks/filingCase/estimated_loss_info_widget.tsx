import { useScreenState } from '@/provider/screen_state';
import { ImageTextTitle } from '@/widgets/controls/image_text_title';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';
import { LineCards } from '../widgets/line_cards';
import { EstimatedLossState } from './estimated_loss_state';
import css from './filing_case.module.css';
import type { SectionProps } from './insurance_info_widget';

/** What the coverages of a claim are estimated to cost, and what the insured were told. */
export const EstimatedLossInfoWidget = ({ registration, state }: SectionProps) => (
  <>
    <div className={css.card}>
      <ImageTextTitle title="险别估损金额信息" icon="icon_loss" />
    </div>
    <OVKForm state={state.form}>
      <LineCards
        lines={registration.losses}
        draw={(line) => <EstimatedLoss line={line} registration={registration} />}
        canEdit={state.canEdit}
        keepsLast
        onAdd={state.addLoss}
        onDelete={state.deleteLoss}
      />
    </OVKForm>
    <div className={css.card}>
      <ImageTextTitle title="理赔联系记录" icon="icon_records" />
      <div className={css.text}>
        <WYXTextView
          text={registration.remark}
          hintText="备注（理赔联系记录）"
          enable={state.canEdit}
          onChanged={state.setRemark}
        />
      </div>
    </div>
  </>
);

type LineProps = EstimatedLossState['props'];

function EstimatedLoss(props: LineProps) {
  const { kind, item, feeType, fields } = useScreenState(EstimatedLossState, props);
  return (
    <>
      <WYXForm title="险别" {...kind} />
      <WYXForm title="标的名称" {...item} />
      <WYXForm title="币别" value={props.registration.policy.currency} />
      <WYXForm title="类别" {...feeType} />
      <WYXForm title="预计给付金额" {...fields.number('sumclaim', 0)} />
    </>
  );
}
