import { PolicyDetail } from '@/model/workbench/policyTasks/policy_detail';
import { ScreenState } from '@/provider/screen_state';
import { QueryPolicyService } from '@/services/workbench/policyTasks/query_policy_service';

export class PolicyInfoDetailPageState extends ScreenState {
  readonly policyno = decodeURIComponent(this.route.text);
  /** Null until there is an answer. */
  detail: PolicyDetail | null = null;
  hasFailed = false;

  override initState(): void {
    this.load();
  }

  load = async (): Promise<void> => {
    this.hasFailed = false;
    this.setState();
    const { policyno } = this;
    try {
      const reply = await QueryPolicyService.queryPolicyInfoUseByPolicyNo({ policyno });
      this.detail = reply && PolicyDetail.of(policyno, reply);
    } finally {
      this.hasFailed = !this.detail;
      this.setState();
    }
  };
}
