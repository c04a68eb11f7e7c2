import { PolicyDetail } from '@/model/workbench/policyTasks/policy_detail';
import { AnswerState } from '@/provider/answer_state';
import { QueryPolicyService } from '@/services/workbench/policyTasks/query_policy_service';

export class PolicyInfoDetailPageState extends AnswerState<PolicyDetail> {
  protected override async ask() {
    const policyno = decodeURIComponent(this.route.text);
    const reply = await QueryPolicyService.queryPolicyInfoUseByPolicyNo({ policyno });
    return reply && PolicyDetail.of(policyno, reply);
  }
}
