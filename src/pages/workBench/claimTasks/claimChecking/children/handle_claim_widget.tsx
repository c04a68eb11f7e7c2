import { useScreenState } from '@/provider/screen_state';
import { ClaimFacts } from '../../widgets/claim_card';
import type { TaskBodyProps } from '../task_body';
import { ClaimTitleWidget, TaskText } from './claim_title_widget';
import { HandleClaimWidgetState } from './handle_claim_widget_state';

/** A filed claim, or its cancellation, as its approver reads it. */
export function HandleClaimWidget(props: TaskBodyProps) {
  const state = useScreenState(HandleClaimWidgetState, props);
  const { policy, report, estimate } = state;
  return (
    <>
      <ClaimTitleWidget title="保单信息">
        <ClaimFacts
          rows={{
            报案号: state.registno,
            险种: policy?.riskcodename,
            保单号: policy?.policyno,
            被保人: policy?.insuredname,
            承保机构: policy?.comName,
            共保方式: policy?.coinsflagname,
            共保比例: policy?.coinsrate,
            参保戸次: policy?.suminsured,
            承保数量: policy?.statquantity,
            '主险保额（元）': policy?.sumamount,
            保险期间: `${policy?.startdate ?? ''}-${policy?.enddate ?? ''}`,
          }}
        />
      </ClaimTitleWidget>
      <ClaimTitleWidget title="出险信息">
        <ClaimFacts
          rows={{
            出险地点: report?.damageaddress,
            出险时间: `${report?.damagestartdate ?? ''} ${report?.damagestarthour ?? ''}`,
            出险原因: report?.damagename,
            灾害事件: report?.catastrophename1,
          }}
        />
      </ClaimTitleWidget>
      <ClaimTitleWidget title="估损信息">
        <ClaimFacts
          rows={{
            立案号: props.task.claimNo,
            立案估损合计: estimate.sumClaimLoss,
            立案估损金额: estimate.sumKindLoss,
            立案估损费用: estimate.sumClaimLossFee,
          }}
        />
      </ClaimTitleWidget>
      {props.task.businesstype === 'Z' && (
        <ClaimTitleWidget title="注销原因">
          <TaskText text={state.cancelreason} hintText="请输入注销原因" />
        </ClaimTitleWidget>
      )}
    </>
  );
}
