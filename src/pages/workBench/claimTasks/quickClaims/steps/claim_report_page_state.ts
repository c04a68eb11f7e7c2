import { QueryTheLatestPolicyInfoReqDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_req_dto';
import { PrplQuickReportParamDto } from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { isLivestock, isPlanting } from '@/model/workbench/claimTasks/risk_class';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { maySubmitPayments } from '../../money/may_submit_payments';
import { maySubmitCalculation } from '../../widgets/calculation';
import { composeReport, type ReportFacts } from '../../widgets/report_text';
import { QuickClaimStepState } from './quick_claim_editor';
import { updateClaim } from './update_claim';

export class ClaimReportPageState extends QuickClaimStepState {
  readonly isOfAnimals = isLivestock(this.task.riskcode);
  readonly values = this.takeValues();

  /** Forests are asked for neither growth nor age. */
  get kind() {
    if (this.isOfAnimals) return 'animals';
    return isPlanting(this.task.riskcode) ? 'plants' : null;
  }

  override initState(): void {
    updateClaim(this.props);
    this.setState();
    this.hasPolicy();
  }

  /** What the form asks; it starts from the steps before when the claim has no report yet. */
  private takeValues(): PrplQuickReportParamDto {
    const { quickClaim } = this;
    const survey = quickClaim.prplQuickCheckDto;
    const unit = this.isOfAnimals ? 'deathUnit' : 'affectedUnit';
    quickClaim.prplQuickReportParamDto ??= PrplQuickReportParamDto.with({
      insuranceUnit: survey?.[unit],
      insuranceUnitName: survey?.[`${unit}Name`],
      registno: this.task.registno,
      thridPartyRecovery: '1',
      thridPartyRecoveryName: '不存在',
    });
    return quickClaim.prplQuickReportParamDto;
  }

  get facts(): ReportFacts {
    const { policy } = this.props;
    const survey = this.quickClaim.prplQuickCheckDto!;
    return {
      insuredname: policy.insuredname,
      riskcodename: policy.riskcodename,
      statquantity: policy.statquantity ?? 0,
      insurestartdate: policy.startdate,
      insureenddate: policy.enddate,
      damagestartdate: survey.damageStartDate,
      damagename: survey.damageName,
      findCatasInfoByRegistDto: { ctastropheName: survey.catastropheName },
    };
  }

  /** Whether the policy, which the report names, has come; it is asked for again when it was refused. */
  private async hasPolicy(): Promise<boolean> {
    const { policy } = this.props;
    if (!policy.policyno) {
      const { policyno } = this.task;
      const request = QueryTheLatestPolicyInfoReqDto.with({ policyno });
      const latest = await FilingCaseService.queryTheLatestPolicyInfo(request);
      assign(policy, latest.queryTheLatestCmainDto ?? {});
      this.setState();
    }
    return Boolean(policy.policyno);
  }

  private get missing(): string | undefined {
    const { values } = this;
    const checks = {
      请选择保险单位: values.insuranceUnit,
      请选择标的物的状态: values.insuranceStatus,
      请填写投保数量: values.insuranceCount,
      请填写实际可保数量: values.actualCount,
      请选择区分保险标的标识: values.differentInsurance,
      请选择是否足额投保: values.fullInsurance,
      请选择被保人是否重复投保: values.doubleInsurance,
    };
    return Object.entries(checks).find(([, value]) => !value)?.[0];
  }

  override async check(): Promise<boolean> {
    const { missing, values } = this;
    if (missing) Alert(missing);
    if (missing || !(await this.hasPolicy())) return false;
    this.quickClaim.prplltextContexts = composeReport(this.facts, values, this.isOfAnimals);
    const { quickClaim } = this;
    return (await maySubmitPayments(quickClaim)) && maySubmitCalculation(quickClaim);
  }
}
