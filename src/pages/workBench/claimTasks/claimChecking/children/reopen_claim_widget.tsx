import { useScreenState } from '@/provider/screen_state';
import { ClaimFacts } from '../../widgets/claim_card';
import type { TaskBodyProps } from '../task_body';
import { ClaimTitleWidget } from './claim_title_widget';
import { ReopenClaimWidgetState } from './reopen_claim_widget_state';

/** Why a claim is to be reopened. */
export function ReopenClaimWidget(props: TaskBodyProps) {
  const { reopening } = useScreenState(ReopenClaimWidgetState, props);
  return (
    <ClaimTitleWidget title="重开赔案信息">
      <ClaimFacts
        rows={{
          立案号: reopening.claimNo,
          保单号: reopening.policyNo,
          上次结案时间: reopening.closeCaseDate,
          重开结案时间: reopening.openCaseDate,
          操作员: reopening.openCaseUserCode,
          重开赔案原因: reopening.reCaseReason,
          重开次数: reopening.recaseNumber,
        }}
      />
    </ClaimTitleWidget>
  );
}
