import type { AdjustmentBasicRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { isLivestock } from '@/model/workbench/claimTasks/risk_class';
import { useScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { SectionCard } from '@/widgets/controls/section_card';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { AdjustmentLossState } from './adjustment_loss_widget_state';

export interface AdjustmentLossProps {
  /** Changed in place. */
  facts: AdjustmentBasicRespDto;
  /** Leaves out what a quick claim doesn't ask. */
  isQuick?: boolean;
}

/** How much a case has lost, for an adjustment or a quick claim. It belongs into an `OVKForm`. */
export function AdjustmentLossWidget(props: AdjustmentLossProps) {
  const { fields, count } = useScreenState(AdjustmentLossState, props);
  const { facts, isQuick } = props;
  const isOfAnimals = isQuick ? isLivestock(facts.riskcode) : facts.isOfAnimals;
  return (
    <SectionCard title="损失信息" icon="icon_loss2">
      <WYXForm title={`赔付数量(${facts.lossesunitname ?? ''})`} {...count('lossesnumber')} />
      {isOfAnimals ? (
        <>
          <WYXForm
            title={`死亡数量(${facts.deathunitname ?? ''})`}
            required={isQuick}
            {...fields.number('deathquantity')}
          />
          <WYXForm
            title={`扑杀数量(${facts.killunitname ?? ''})`}
            required={isQuick}
            {...fields.number('killquantity')}
          />
        </>
      ) : (
        <>
          <WYXForm
            title={`受灾面积(${facts.disasterunitname ?? ''})`}
            required={isQuick}
            {...count('disasterarea')}
          />
          <WYXForm
            title={`成灾面积(${facts.affectedunitname ?? ''})`}
            required={isQuick}
            {...count('affectedarea')}
          />
          <WYXForm
            title={`绝产面积(${facts.noproductionunitname ?? ''})`}
            required={isQuick}
            {...count('noproductionarea')}
          />
          <WYXForm title="生长期" required={isQuick} {...fields.text('growthphase')} />
        </>
      )}
      {!isQuick && (
        <WYXForm
          title="是否涉诉"
          required
          {...fields.choice('lawsuitflag', 'lawsuitflagname', DataDictionaryType.yesOrNot)}
        />
      )}
      <WYXForm title="受益户次" required={isQuick} {...fields.number('damageinsured')} />
      <WYXForm title="立案估损金额" value={String(facts.sumclaimloss ?? 0)} />
      {!isQuick && (
        <>
          <WYXForm title="立案估损费用" value={String(facts.sumclaimlossfee ?? 0)} />
          <WYXForm
            title="是否可追偿"
            {...fields.choice('replevyflag', 'replevyflagname', DataDictionaryType.replevyFlag)}
          />
        </>
      )}
    </SectionCard>
  );
}
