import { useScreenState } from '@/provider/screen_state';
import { ClaimFacts } from '../../widgets/claim_card';
import type { TaskBodyProps } from '../task_body';
import { ClaimTitleWidget, TaskText } from './claim_title_widget';
import { ReportCancellationWidgetState } from './report_cancellation_widget_state';

/** A report that is to be cancelled. */
export function ReportCancellationWidget(props: TaskBodyProps) {
  const state = useScreenState(ReportCancellationWidgetState, props);
  const { policy, report } = state;
  return (
    <>
      <ClaimTitleWidget title="保单信息">
        <ClaimFacts
          links={{ 出险次数: state.openDamageList }}
          rows={{
            报案号: props.task.businessno,
            险种: policy?.riskcodename,
            保单号: policy?.policyno,
            被保人: policy?.insuredname,
            出险次数: state.damageCount,
            承保机构: policy?.comName,
            共保方式: policy?.coinsflagname,
            共保比例: policy?.coinsrate,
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
            报案时间: `${report?.reportdate ?? ''} ${report?.reporthour ?? ''}`,
            受损标的: report?.lossname,
            来源: report?.registsourcename,
            报案人: report?.reportorname,
            报案人手机: report?.reportorphonenumber,
            报案人固话: report?.reportortelephone,
          }}
        />
      </ClaimTitleWidget>
      <ClaimTitleWidget title="出险摘要">
        <TaskText text={state.summary} hintText="请输入出险摘要" />
      </ClaimTitleWidget>
      <ClaimTitleWidget title="注销原因">
        <TaskText text={state.cancelreason} hintText="请输入注销原因" />
      </ClaimTitleWidget>
    </>
  );
}
