import { useScreenState } from '@/provider/screen_state';
import { ClaimFacts } from '../widgets/claim_card';
import { ClaimTitleWidget } from './children/claim_title_widget';
import css from './previous_approval_opinions_page.module.css';
import { SidePage } from './side_page';
import { PreviousApprovalOpinionsPageState } from './side_page_state';

/** What approvers have said to a task so far. */
export default function PreviousApprovalOpinionsPage() {
  return (
    <SidePage title="历次审批意见" state={useScreenState(PreviousApprovalOpinionsPageState)}>
      {(opinions) =>
        opinions.map((opinion, index) => (
          <ClaimTitleWidget
            // biome-ignore lint/suspicious/noArrayIndexKey: they come once, all together
            key={index}
            title="审批意见"
            icon="icon_approval"
          >
            <ClaimFacts
              rows={{
                级别名称: opinion.nodeName,
                处理人: opinion.operatorName,
                处理部门: opinion.deptName,
                流向: opinion.flowStatusName,
                任务状态: opinion.nodeStatusName,
                提交时间: opinion.submitTime,
                处理完毕时间: opinion.flowInTime,
              }}
            />
            <h3 className={css.caption}>审批意见</h3>
            <p className={css.opinion}>{opinion.handleText}</p>
          </ClaimTitleWidget>
        ))
      }
    </SidePage>
  );
}
