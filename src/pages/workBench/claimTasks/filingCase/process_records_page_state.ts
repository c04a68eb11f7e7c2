import { ScreenState } from '@/provider/screen_state';
import { Api } from '@/services/api/api';
import { unanswered } from '@/services/api/report_failure';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { PagedRows } from '@/widgets/controls/paged_rows';

interface Entry {
  node: string;
  rows: Record<string, string | null>;
}

export class ProcessRecordsPageState extends ScreenState {
  /** The way of a claim from node to node; otherwise what the insured were told. */
  readonly isLog = !this.route.map.nodetype;
  readonly list = new PagedRows<{ rows: Entry[] }>({
    fetch: async () => ({
      rows: await (this.isLog ? loadLog : loadMessages)(String(this.route.map.registno)),
    }),
    isLast: () => true,
  });
}

async function loadLog(registno: string): Promise<Entry[]> {
  const reply = await FilingCaseService.findWorkFlowList(registno);
  if (reply.rtnCode === null) throw unanswered(Api.FINDWORKFLOWLIST);
  return (reply.workProcessSwflogDtoList ?? []).map((task) => ({
    node: task.nodename ?? '',
    rows: {
      报案号: task.registno,
      处理人员: task.handlername,
      当前状态: task.nodestatusname,
      流入时间: task.flowintime,
      处理时间: task.handletime,
      流出时间: task.submittime,
    },
  }));
}

async function loadMessages(registno: string): Promise<Entry[]> {
  const reply = await FilingCaseService.queryPrplmessage('', registno);
  if (reply.rtnCode === null) throw unanswered(Api.CLAIM_SITUATION_RECORD);
  return (reply.prplmessageDtoList ?? []).map((message) => ({
    node: message.nodename ?? '',
    rows: {
      留言人: message.operatorname,
      录入时间: message.inputdate,
      记录信息: message.context,
    },
  }));
}
