// Who approves what is done about claims, and what they say.
import type { Task } from './claims';
import { offices } from './offices';
import type { Fields } from './proposals';

/** By the number of their level, the highest last: where they work. */
export const approvers: Record<number, { name: string; comcode: string }> = {
  10: { name: '支公司核赔', comcode: '32083200' },
  11: { name: '中心支公司核赔', comcode: '32080000' },
  12: { name: '分公司核赔', comcode: '32000000' },
};

/** What becomes of a task that an approver has taken. */
export const outcomes: Record<string, string> = {
  '11': '放弃任务',
  '12': '下发修改',
  '13': '提交上级',
  '14': '核赔通过',
};

export const levelOf = ({ approval }: Task): number => approval?.level ?? 10;

export function opinionOf(task: Task, nodeStatus: string, handleText: string): Fields {
  const { name, comcode } = approvers[levelOf(task)]!;
  const nodeStatusName = outcomes[nodeStatus];
  return {
    nodeName: name,
    deptCode: comcode,
    deptName: offices[comcode],
    operatorName: task.handler?.userName,
    submitTime: task.flowintime,
    flowInTime: task.submittime ?? task.flowintime,
    nodeStatus,
    nodeStatusName,
    flowStatusName: nodeStatusName,
    handleText,
  };
}
