import { useScreenState } from '@/provider/screen_state';
import { SectionCard } from '@/widgets/controls/section_card';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';
import { type Calculated, isOutdated, noticeId } from './calculation';
import css from './calculation_card.module.css';
import { CalculationCardState } from './calculation_card_state';

export interface CalculationCardProps {
  /** Changed in place. */
  claim: Calculated;
  canEdit: boolean;
}

/** How the compensation was calculated, in words. */
export function CalculationCard(props: CalculationCardProps) {
  const { setText } = useScreenState(CalculationCardState, props);
  const { claim, canEdit } = props;
  return (
    <SectionCard title="赔款计算过程" icon="icon_loss">
      <div className={css.calculation}>
        <WYXTextView
          text={claim.calculation}
          hintText="备注（理赔联系记录）"
          enable={canEdit}
          onChanged={setText}
          className={css.box}
        />
        {canEdit && isOutdated(claim) && (
          <p id={noticeId} className={css.notice}>
            其中没有现在的赔款{claim.compensation}元，请修改，或
            <button type="button" onClick={() => setText('')}>
              清空后由系统重新生成
            </button>
          </p>
        )}
        {canEdit && !claim.calculation && <p className={css.hint}>留空时由系统生成</p>}
      </div>
    </SectionCard>
  );
}
