// What approvers look up beside a task: lists that are read once, when their screen opens.
import { AppQueryByBusinessnoReq } from '@/model/workbench/claimTasks/app_query_req';
import type { DamageHistoryRespBaseDto } from '@/model/workbench/claimTasks/claim_query';
import type { PrplmessageDto } from '@/model/workbench/claimTasks/filingcase/query_prplmessage_res_dto';
import type { QueryDtoList } from '@/model/workbench/claimTasks/previous_approval_query_resp';
import {
  WorkProcessReq,
  type WorkProcessSwflogDtoList,
} from '@/model/workbench/claimTasks/work_process_resp';
import { AnswerState } from '@/provider/answer_state';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { QueryClaimListService } from '@/services/workbench/claimTasks/query_claim_list_service';
import { QueryCompensateListService } from '@/services/workbench/claimTasks/query_compensate_list_service';
import { InsuranceListService } from '@/services/workbench/policyTasks/insurance_list_service';
import { safeStr } from '@/utils/json_analytic';

interface Reply<Row> {
  /** Without it there was no answer. */
  rtnCode: string | null;
  rows: Row[] | null;
}

export abstract class SidePageState<Row, Props = void> extends AnswerState<Row[], Props> {
  protected abstract query(): Promise<Reply<Row> | null>;

  protected override async ask() {
    const reply = await this.query();
    return reply?.rtnCode ? (reply.rows ?? []) : null;
  }
}

export class ClaimRecordsPageState extends SidePageState<PrplmessageDto> {
  protected async query() {
    const registno = safeStr(this.route.map.registNo);
    const reply = await FilingCaseService.queryPrplmessage('', registno, { showLoading: true });
    return { rtnCode: reply.rtnCode, rows: reply.prplmessageDtoList };
  }
}

export class FlowChartPageState extends SidePageState<WorkProcessSwflogDtoList> {
  protected async query() {
    const request = WorkProcessReq.with({ registno: safeStr(this.route.map.registNo) });
    const reply = await InsuranceListService.findWorkFlowList(request);
    return reply && { rtnCode: reply.rtnCode, rows: reply.workProcessSwflogDtoList };
  }
}

export class PreviousApprovalOpinionsPageState extends SidePageState<QueryDtoList> {
  protected async query() {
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
  protected async query() {
    const reply = await QueryClaimListService.queryDamageHistory(this.props.policyno);
    return { rtnCode: reply.rtnCode, rows: reply.damageHistoryRespBaseDtos };
  }
}
