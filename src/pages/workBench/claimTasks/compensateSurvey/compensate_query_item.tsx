import type { CompensateContent } from '@/model/workbench/claimTasks/compensate_list_query';
import { TaskCard, TaskRow } from '../widgets/task_card';
import css from './compensate_query_item.module.css';

interface Props {
  claim: CompensateContent;
  /** "0" under way, "1" completed, "2" cancelled. */
  status: string;
  onTap: () => void;
}

/** A claim in the list of all claims. */
export const CompensateQueryItemWidget = ({ claim, status, onTap }: Props) => (
  <TaskCard
    title={claim.riskname}
    trailing={
      <span className={css.node} data-status={status}>
        {claim.nodename?.replaceAll('/', '')}
      </span>
    }
    onTap={onTap}
  >
    <TaskRow title="报案时间" value={`${claim.reportdate ?? ''} ${claim.reporthour ?? ''}`} />
    <TaskRow title="报案号：" value={claim.registno} labelType="copy" />
    <TaskRow title="被保险人：" value={claim.insuredname} />
    <TaskRow title="出险地点：" value={claim.damageaddress} />
  </TaskCard>
);
