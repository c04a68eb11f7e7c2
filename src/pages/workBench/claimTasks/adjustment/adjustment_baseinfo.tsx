import { WYXStyles } from '@/theme/wyx_styles';
import { SectionCard } from '@/widgets/controls/section_card';
import { WYXForm } from '@/widgets/controls/wyx_form';
import type { AdjustmentBasicPageState } from './adjustment_basic_page_state';

const highlighted = { labelType: 'copy', valueStyle: WYXStyles.s14_cFF31D493 } as const;

/** The numbers of the case, whom it is about, and when it is up for public notice. */
export function AdjustmentBaseinfo({ state }: { state: AdjustmentBasicPageState }) {
  const { facts } = state.props;
  return (
    <SectionCard title="基本信息" icon="icon_basic">
      <WYXForm title="计算书号" value={facts.compensateno} labelType="copy" />
      <WYXForm title="保单号" value={facts.policyno} {...highlighted} />
      <WYXForm title="报案号" value={facts.registno} {...highlighted} />
      <WYXForm title="立案号" value={facts.claimno} {...highlighted} />
      <WYXForm title="险种" value={facts.riskcodename} />
      <WYXForm title="被保险人" value={facts.insuredname} />
      <WYXForm title="承包机构" value={facts.coinsname} />
      <WYXForm title="共保方式" value={facts.coinsflagname} />
      <WYXForm title="公示起期" {...state.moment('publicitystarttime', '公示起期')} />
      <WYXForm title="公示止期" {...state.moment('publicityendtime', '公示止期')} />
    </SectionCard>
  );
}
