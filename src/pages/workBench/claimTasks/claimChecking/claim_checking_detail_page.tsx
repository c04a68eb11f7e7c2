import { useScreenState } from '@/provider/screen_state';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { ClaimCheckingDetailPageState } from './claim_checking_detail_page_state';

/** What an approver reads about a claim's task, and the decision on it. */
export default function ClaimCheckingDetailPage() {
  const state = useScreenState(ClaimCheckingDetailPageState);
  const { task, Body } = state;
  return (
    <main className="page">
      <WYXAppBarWidget title="核赔处理" />
      <div>{Body && <Body task={task} registNoCallback={state.registNoCallback} />}</div>
    </main>
  );
}
