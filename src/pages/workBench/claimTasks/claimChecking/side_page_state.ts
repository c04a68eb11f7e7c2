// What approvers look up beside a task: lists that are read once, when their screen opens.
import { AppQueryByBusinessnoReq } from '@/model/workbench/claimTasks/app_query_req';
import type { DamageHistoryRespBaseDto } from '@/model/workbench/claimTasks/claim_query';
import type { QueryDtoList } from '@/model/workbench/claimTasks/previous_approval_query_resp';
import {
  type PrplmessageDtoList,
  QueryPrplmessageReq,
} from '@/model/workbench/claimTasks/query_prplmessage_resp';
import {
  WorkProcessReq,
  type WorkProcessSwflogDtoList,
} from '@/model/workbench/claimTasks/work_process_resp';
import { ScreenState } from '@/provider/screen_state';
import { QueryClaimListService } from '@/services/workbench/claimTasks/query_claim_list_service';
import { QueryCompensateListService } from '@/services/workbench/claimTasks/query_compensate_list_service';
import { InsuranceListService } from '@/services/workbench/policyTasks/insurance_list_service';
import { handleException } from '@/utils/handle_exception';
import { safeStr } from '@/utils/json_analytic';

interface Answer<Row> {
  /** Without it there was no answer. */
  rtnCode: string | null;
  rows: Row[] | null;
}

export abstract class SidePageState<Row, Props = void> extends ScreenState<Props> {
  /** Null until they have come. */
  rows: Row[] | null = null;
  hasFailed = false;

  protected abstract ask(): Promise<Answer<Row> | null>;

  override initState(): void {
    this.load();
  }

  load = async (): Promise<void> => {
    this.hasFailed = false;
    this.setState();
    const answer = await this.ask().catch((error) => void handleException(error));
    // A refusal that brings rows is shown like any other answer.
    if (answer?.rtnCode === '0000' || answer?.rows?.length) this.rows = answer.rows ?? [];
    else this.hasFailed = true;
    this.setState();
  };
}

export class ClaimRecordsPageState extends SidePageState<PrplmessageDtoList> {
  protected async ask() {
    const registno = safeStr(this.route.map.registNo);
    const request = QueryPrplmessageReq.with({ nodetype: '', registno });
    const reply = await InsuranceListService.queryPrplmessage(request);
    return reply && { rtnCode: reply.rtnCode, rows: reply.prplmessageDtoList };
  }
}

export class FlowChartPageState extends SidePageState<WorkProcessSwflogDtoList> {
  protected async ask() {
    const request = WorkProcessReq.with({ registno: safeStr(this.route.map.registNo) });
    const reply = await InsuranceListService.findWorkFlowList(request);
    return reply && { rtnCode: reply.rtnCode, rows: reply.workProcessSwflogDtoList };
  }
}

export class PreviousApprovalOpinionsPageState extends SidePageState<QueryDtoList> {
  protected async ask() {
    const businessNo = safeStr(this.route.map.businessNo);
    const request = AppQueryByBusinessnoReq.with({ businessNo, businessno: '' });
    const reply = await QueryCompensateListService.queryCompensateHistoryInfo(request);
    return { rtnCode: reply.rtnCode, rows: reply.queryDtoList };
  }
}

export class DamageListPageState extends SidePageState<
  DamageHistoryRespBaseDto,
  { policyno: string }
> {
  protected async ask() {
    const reply = await QueryClaimListService.queryDamageHistory(this.props.policyno);
    return { rtnCode: reply.rtnCode, rows: reply.damageHistoryRespBaseDtos };
  }
}
