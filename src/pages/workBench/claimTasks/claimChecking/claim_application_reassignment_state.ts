import { AuthService } from '@/controller/session/auth_service';
import {
  QueryApplicationInfoReq,
  QueryApplicationInfoResp,
  SaveApplicationInfoReq,
} from '@/model/workbench/claimTasks/claim_checking/application_info';
import { Content } from '@/model/workbench/claimTasks/claim_checking/claim_checking_list';
import { ScreenState } from '@/provider/screen_state';
import { ClaimCheckingService } from '@/services/workbench/claimTasks/claim_checking_service';
import { Alert } from '@/utils/alert';
import { handleException } from '@/utils/handle_exception';
import { safeStr } from '@/utils/json_analytic';
import { oneAtATime } from '@/utils/one_at_a_time';
import { untilAnswered } from '@/utils/until_answered';

/** By business type. Other actions know some types by other names. */
const nodeTypes: Partial<Record<string, string>> = {
  Z: 'vercc',
  R: 'verir',
  A: 'verca',
  L: 'clver',
};

export class ClaimApplicationReassignmentState extends ScreenState {
  private readonly task = Content.fromJson(this.route.map);
  readonly registNo = safeStr(this.route.map.registNo);
  info = new QueryApplicationInfoResp();
  /** Who applies. */
  username = '';
  reason = '';
  private readonly run = oneAtATime();

  override async initState(): Promise<void> {
    const { username } = await AuthService.getUserInfo();
    this.username = username ?? '';
    this.setState();
    this.loadInfo();
  }

  private readonly loadInfo = untilAnswered(async () => {
    const request = QueryApplicationInfoReq.with({
      flowId: this.task.flowid,
      registNo: this.registNo,
    });
    const info = await ClaimCheckingService.queryApplicationInfo(request);
    this.info = info ?? this.info;
    this.setState();
    return info;
  });

  confirm = async (): Promise<void> => {
    if (this.reason === '') return Alert('请填写申请原因');
    await this.run(async () => {
      // The application can do without, but not while the answer may still come.
      await this.loadInfo();
      await this.save();
    }).catch(handleException);
  };

  private async save(): Promise<void> {
    const { task, info } = this;
    const nodeType = nodeTypes[task.businesstype ?? ''] ?? 'veric';
    const reply = await ClaimCheckingService.saveApplicationInfo(
      SaveApplicationInfoReq.with({
        appliNode: nodeType,
        appliReason: this.reason,
        businessNo: task.businessno ?? '',
        businessType: task.businesstype,
        claimNo: task.claimNo ?? '',
        flowId: task.flowid,
        handleDept: info.handlername ?? '',
        insuredName: info.insuredname ?? '',
        logNo: task.logno,
        nodeStatus: task.nodestatus ?? '',
        nodeType,
        policyNo: info.policyNo ?? '',
        registNo: this.registNo,
        relateFlowId: task.relateFlowId,
        relateLogNo: task.relateLogNo,
        riskCode: info.riskcode ?? '',
      }),
    );
    Alert(reply?.rtnCode === '0000' ? '申请改派成功' : reply?.rtnMsg || '申请改派失败');
  }
}
