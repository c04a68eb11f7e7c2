import {
  CompensateAmountResp,
  RegistDetailInfoReq,
} from '@/model/workbench/claimTasks/claim_query';
import { QueryTheLatestPolicyInfoReqDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_req_dto';
import type { QueryTheLatestCmainDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_res_dto';
import type { PrplregistDto } from '@/model/workbench/claimTasks/regist_detail_info_resp';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { QueryClaimListService } from '@/services/workbench/claimTasks/query_claim_list_service';
import { safeStr } from '@/utils/json_analytic';
import { registNoIn, TaskBodyState } from './task_body_state';

export class HandleClaimWidgetState extends TaskBodyState {
  registno = '';
  policy: QueryTheLatestCmainDto | null = null;
  report: PrplregistDto | null = null;
  estimate = new CompensateAmountResp();
  cancelreason = '';
  private readonly claimNo = this.task.claimNo ?? '';
  private readonly policyno = this.task.policyno ?? '';

  override initState(): void {
    this.load(async () => {
      const request = QueryTheLatestPolicyInfoReqDto.with({ policyno: this.policyno });
      const reply = await FilingCaseService.queryTheLatestPolicyInfo(request);
      this.policy = reply.queryTheLatestCmainDto;
    });
    this.props.registNoCallback(this.queryRegistNo);
    this.load(async () => {
      this.estimate = await QueryClaimListService.queryLossinfo(this.claimNo);
    });
  }

  private readonly queryRegistNo = async (): Promise<string | null> => {
    const record = await QueryClaimListService.queryRegistNo(this.claimNo);
    this.registno = safeStr(record.registno);
    this.cancelreason = safeStr(record.cancelreason);
    this.setState();
    this.load(async () => {
      const request = RegistDetailInfoReq.with({
        policyno: this.policyno,
        registno: this.registno,
      });
      const reply = await QueryClaimListService.queryRegistDetailInfo(request);
      this.report = reply?.prplregistDto ?? null;
    });
    return registNoIn(record, this.registno);
  };
}
