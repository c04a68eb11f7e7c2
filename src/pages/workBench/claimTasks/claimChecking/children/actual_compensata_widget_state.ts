import { AppQueryByCompensatenoReq } from '@/model/workbench/claimTasks/app_query_req';
import {
  QueryApproveInfoReq,
  type QueryApproveInfoResp,
  QueryPolicyInfoReq,
  type QueryPolicyInfoResp,
  type QueryRiskResp,
} from '@/model/workbench/claimTasks/claim_checking/actual_compensate';
import { RecaseQueryResDto } from '@/model/workbench/claimTasks/claim_checking/recase_query_res_dto';
import { ClaimCheckingService } from '@/services/workbench/claimTasks/claim_checking_service';
import { QueryCompensateListService } from '@/services/workbench/claimTasks/query_compensate_list_service';
import { registNoIn, TaskBodyState } from './task_body_state';

export class ActualCompensataWidgetState extends TaskBodyState {
  policy: QueryPolicyInfoResp | null = null;
  accident: QueryRiskResp | null = null;
  payment: QueryApproveInfoResp | null = null;
  /** How the compensation was calculated. */
  calculation: string | null = null;
  reopening = new RecaseQueryResDto();
  readonly isReopened = this.task.isreopen === '1';

  override initState(): void {
    const { businessno, flowid: flowId } = this.task;
    const claimNo = this.task.claimNo ?? '';
    this.props.registNoCallback(this.queryPolicyInfo);
    this.load(async () => {
      this.accident = await ClaimCheckingService.queryRiskInfo(claimNo);
    });
    this.load(async () => {
      this.payment = await ClaimCheckingService.queryApproveInfo(
        // Always the same step, whichever one the task is.
        QueryApproveInfoReq.with({
          businessNo: businessno ?? '',
          flowId: flowId ?? '',
          logNo: 2,
          nodeStatus: '1',
        }),
      );
    });
    this.load(async () => {
      const request = AppQueryByCompensatenoReq.with({ compensateno: businessno ?? '' });
      const reply = await QueryCompensateListService.queryCompensateProcessInfo(request);
      this.calculation = reply.prplctextContext;
    });
    if (!this.isReopened) return;
    this.load(async () => {
      this.reopening = await ClaimCheckingService.recaseQuery(claimNo);
    });
  }

  private readonly queryPolicyInfo = async (): Promise<string | null> => {
    const { claimNo, flowid, logno } = this.task;
    this.policy = await ClaimCheckingService.queryPolicyInfo(
      QueryPolicyInfoReq.with({ claimNo: claimNo ?? '', flowId: flowid ?? '', logNo: logno }),
    );
    this.setState();
    return this.policy && registNoIn(this.policy, this.policy.registNo);
  };
}
