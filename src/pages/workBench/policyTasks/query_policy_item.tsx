import type { Content } from '@/model/workbench/policyTasks/query_policy_list';
import { useScreenState } from '@/provider/screen_state';
import { WYXColors } from '@/theme/global_style';
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ListCard } from '@/widgets/controls/list_card';
import { PagedList } from '@/widgets/controls/paged_list';
import { PolicyNumberRow, PolicyPeriodRow } from './policy_rows';
import css from './query_policy_item.module.css';
import { type PolicyTab, QueryPolicyItemState } from './query_policy_item_state';

/** The policies of one tab. */
export function QueryPolicyItemWidget(tab: PolicyTab) {
  const state = useScreenState(QueryPolicyItemState, tab);
  return (
    <PagedList
      list={state.list}
      draw={(policy) => <Policy policy={policy} onTap={() => state.open(policy)} />}
    />
  );
}

/** By the template of the policy. */
const labels: Record<string, { text: string; color: string }> = {
  T01: { text: '种植', color: '#14a8a5' },
  T02: { text: '养殖', color: '#f29600' },
  T03: { text: '森林', color: '#3e9cff' },
  T04: { text: '种植', color: '#14a8a5' },
};
const otherLabel = { text: '其他', color: '#ccc' };

function Policy({ policy, onTap }: { policy: Content; onTap: () => void }) {
  const { text, color } = labels[policy.templatecode ?? ''] ?? otherLabel;
  return (
    <ListCard onTap={onTap}>
      <header className={css.head}>
        <h2 className={WYXStyles.s16_cFF333333_bold}>{policy.riskname}</h2>
        <span style={{ color }}>{text}</span>
      </header>
      <PolicyNumberRow policyno={policy.policyno} />
      <CommonLabel.common_14_666
        title="投保人"
        value={policy.appliname}
        backgroundColor={WYXColors.StripeColor}
        className={css.name}
      />
      <CommonLabel.common_14_666 title="被保险人" value={policy.insuredname} className={css.name} />
      <PolicyPeriodRow policy={policy} backgroundColor={WYXColors.StripeColor} />
    </ListCard>
  );
}
