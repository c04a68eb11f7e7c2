import { SectionCard } from '@/widgets/controls/section_card';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';
import css from './calculation_card.module.css';

interface Props {
  text: string | null;
  canEdit: boolean;
  onChanged: (text: string) => void;
}

/** How the compensation was calculated, in words. */
export const CalculationCard = ({ text, canEdit, onChanged }: Props) => (
  <SectionCard title="赔款计算过程" icon="icon_loss">
    <div className={css.calculation}>
      <WYXTextView
        text={text}
        hintText="备注（理赔联系记录）"
        enable={canEdit}
        onChanged={onChanged}
        className={css.box}
      />
    </div>
  </SectionCard>
);
