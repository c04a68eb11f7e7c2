import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { RegistDetailInfoReq } from '@/model/workbench/claimTasks/claim_query';
import { QueryTheLatestPolicyInfoReqDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_req_dto';
import type { QueryTheLatestCmainDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_res_dto';
import type { PrplregistDto } from '@/model/workbench/claimTasks/regist_detail_info_resp';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { QueryClaimListService } from '@/services/workbench/claimTasks/query_claim_list_service';
import { DamageListPage } from './damage_list_page';
import { TaskBodyState } from './task_body_state';

export class ReportCancellationWidgetState extends TaskBodyState {
  policy: QueryTheLatestCmainDto | null = null;
  report: PrplregistDto | null = null;
  /** The accident in the reporter's words. */
  summary = '';
  cancelreason = '';
  /** How many losses were reported for the policy. */
  damageCount = '0';
  private readonly registno = this.task.businessno ?? '';
  private readonly policyno = this.task.policyno ?? '';

  override initState(): void {
    const { policyno, registno } = this;
    this.load(async () => {
      const request = QueryTheLatestPolicyInfoReqDto.with({ policyno });
      const reply = await FilingCaseService.queryTheLatestPolicyInfo(request);
      this.policy = reply.queryTheLatestCmainDto;
    });
    this.load(async () => {
      const request = RegistDetailInfoReq.with({ policyno, registno });
      const reply = await QueryClaimListService.queryRegistDetailInfo(request);
      this.report = reply?.prplregistDto ?? null;
      this.summary = reply?.prplregisttextDto?.context ?? '';
    });
    this.load(async () => {
      this.cancelreason = (await FilingCaseService.queryText(registno, { texttype: '2' })) ?? '';
    });
    this.load(async () => {
      this.damageCount = await QueryClaimListService.queryDamageCount(policyno);
    });
  }

  openDamageList = (): void => {
    const { policyno } = this;
    RouterUtil.push(new ScreenRoute('', () => <DamageListPage policyno={policyno} />));
  };
}
