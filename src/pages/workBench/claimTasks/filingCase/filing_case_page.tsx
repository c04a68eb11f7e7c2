import { useScreenState } from '@/provider/screen_state';
import { ClaimTasksPage } from '../widgets/claim_tasks_page';
import { StatusRow, TaskRow } from '../widgets/task_card';
import { FilingCasePageState } from './filing_case_page_state';

/** The reported losses that have to be registered as claims. */
export default function FilingCasePage() {
  const state = useScreenState(FilingCasePageState);
  return (
    <ClaimTasksPage
      state={state}
      hintText="请输入报案号或保单号"
      riskName={({ riskcodecname }) => riskcodecname}
      draw={(task) => (
        <>
          <TaskRow title="报案号" value={task.registno} labelType="copy" />
          <StatusRow name={task.nodestatusname} />
          <TaskRow title="被保人" value={task.insuredname} />
          <TaskRow title="流入时间" value={task.flowintime} />
        </>
      )}
    />
  );
}
