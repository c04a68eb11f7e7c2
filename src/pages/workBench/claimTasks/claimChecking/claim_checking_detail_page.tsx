import { useScreenState } from '@/provider/screen_state';
import { ApprovalScreen } from '@/widgets/controls/approval_screen';
import { ClaimCheckingDetailPageState } from './claim_checking_detail_page_state';

/** What an approver reads about a claim's task, and the decision on it. */
export default function ClaimCheckingDetailPage() {
  const state = useScreenState(ClaimCheckingDetailPageState);
  const { task, Body } = state;
  return (
    <ApprovalScreen
      title="核赔处理"
      links={state.links}
      decision={
        state.isDecidable && {
          icon: 'policyInfo',
          phrase: state.phrase,
          choosePhrase: state.chooseApprovalPhrases,
          opinion: state.opinion,
          onOpinion: (opinion) => {
            state.opinion = opinion;
          },
          main: { 审核通过: state.pass, 提交上级: state.submitUpper },
          others: {
            放弃任务: state.abandon,
            申请改派: state.applyForReassignment,
            下发修改: state.sendDown,
          },
          outlined: true,
        }
      }
    >
      {Body && <Body task={task} registNoCallback={state.registNoCallback} />}
    </ApprovalScreen>
  );
}
