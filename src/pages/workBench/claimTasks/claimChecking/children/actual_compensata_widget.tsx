import { useScreenState } from '@/provider/screen_state';
import { ClaimFacts } from '../../widgets/claim_card';
import type { TaskBodyProps } from '../task_body';
import { ActualCompensataWidgetState } from './actual_compensata_widget_state';
import { ClaimTitleWidget, TaskText } from './claim_title_widget';

/** A compensation or a prepayment, as its approver reads it. */
export function ActualCompensataWidget(props: TaskBodyProps) {
  const state = useScreenState(ActualCompensataWidgetState, props);
  const { policy, accident, payment, isReopened, reopening } = state;
  const isPaidAhead = payment?.advanceFlag === '1';
  return (
    <>
      <ClaimTitleWidget title="保单信息">
        <ClaimFacts
          rows={{
            计算书号: policy?.compensateNo,
            报案号: policy?.registNo,
            立案号: policy?.claimNo,
            险种: policy?.riskcodename,
            被保人: policy?.insuredName,
            理算处理人: policy?.opeteratorName,
            承保戸次: policy?.sumInsured,
            '主险保额（元）': policy?.sumAmount,
            已赔戸次: policy?.sumPaidFarmerCount,
          }}
        />
      </ClaimTitleWidget>
      <ClaimTitleWidget title="出险信息">
        <ClaimFacts
          rows={{
            出险地点: accident?.damageAddress,
            出险时间: accident?.damageDate,
            出险原因: accident?.damageName,
          }}
        />
      </ClaimTitleWidget>
      <ClaimTitleWidget title="赔付信息">
        <ClaimFacts
          rows={{
            是否垫付: isPaidAhead ? '是' : '否',
            ...(isPaidAhead && { 垫付总金额: payment.advanceAmount }),
            赔款: payment?.sumLoss,
            合计: payment?.sumPaid,
          }}
        />
      </ClaimTitleWidget>
      {props.task.businesstype === 'C' && (
        <>
          <ClaimTitleWidget title="赔款计算过程">
            <TaskText text={state.calculation} hintText="赔款计算过程" />
          </ClaimTitleWidget>
          <ClaimTitleWidget title="重开赔案信息">
            <ClaimFacts
              rows={{
                是否重开赔案: isReopened ? '是' : '否',
                重开次数: reopening.recaseNumber || '0',
              }}
            />
          </ClaimTitleWidget>
        </>
      )}
    </>
  );
}
