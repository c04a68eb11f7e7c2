import { useScreenState } from '@/provider/screen_state';
import { ClaimTasksPage } from '../widgets/claim_tasks_page';
import { StatusRow, TaskRow } from '../widgets/task_card';
import { AdjustmentListPageState } from './adjustment_list_page_state';

/** The filed claims whose compensation has to be worked out. */
export default function AdjustmentListPage() {
  const state = useScreenState(AdjustmentListPageState);
  return (
    <ClaimTasksPage
      state={state}
      hintText="请输入报案号/立案号或保单号"
      riskName={({ riskcodename }) => riskcodename}
      draw={(task) => (
        <>
          <TaskRow title="报案号" value={task.registno} labelType="copy" />
          <TaskRow title="立案号" value={task.claimno} labelType="copy" />
          <StatusRow name={task.nodestatusname} />
          <TaskRow title="被保人" value={task.insuredname} />
          <TaskRow title="处理人" value={task.handlername} />
          <TaskRow title="流入时间" value={task.flowintime} />
        </>
      )}
    />
  );
}
