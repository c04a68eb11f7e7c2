import type { Content } from '@/model/workbench/policyTasks/one_click_renewal';
import { WYXColors } from '@/theme/global_style';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumExt } from '@/utils/num_ext';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ImageButton } from '@/widgets/controls/image_button';
import { ListCard } from '@/widgets/controls/list_card';
import css from './one_key_policy_item.module.css';
import type { OneKeyPolicyMainPageState } from './one_key_policy_main_state';
import { PolicyNumberRow, PolicyPeriodRow } from './policy_rows';

interface Props {
  policy: Content;
  state: Pick<OneKeyPolicyMainPageState, 'showDetail' | 'renew'>;
}

export const OneKeyPolicyItemWidget = ({ policy, state }: Props) => (
  <ListCard
    actions={
      <ImageButton
        image="/images/workbench/one_click_renewal.svg"
        size={NumExt.scale(18)}
        text="一键续保"
        textStyle={WYXStyles.s14_cFF31D493}
        onPressed={() => state.renew(policy)}
      />
    }
  >
    <header className={css.head}>
      <h2 className={WYXStyles.s15_cFF333333_bold}>{policy.insuredname}</h2>
      <span className={WYXStyles.s14_cFF666666}>{policy.appliidentifynumber}</span>
    </header>
    <PolicyNumberRow policyno={policy.policyno} onTap={() => state.showDetail(policy)} />
    <CommonLabel.common_14_666
      title="险种"
      value={policy.riskname}
      backgroundColor={WYXColors.StripeColor}
    />
    <PolicyPeriodRow policy={policy} />
  </ListCard>
);
