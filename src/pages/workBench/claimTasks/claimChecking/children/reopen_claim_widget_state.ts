import { RecaseQueryResDto } from '@/model/workbench/claimTasks/claim_checking/recase_query_res_dto';
import { ClaimCheckingService } from '@/services/workbench/claimTasks/claim_checking_service';
import { TaskBodyState } from './task_body_state';

export class ReopenClaimWidgetState extends TaskBodyState {
  reopening = new RecaseQueryResDto();

  override initState(): void {
    this.props.registNoCallback(async () => {
      this.reopening = await ClaimCheckingService.recaseQuery(this.task.claimNo ?? '');
      this.setState();
      return this.reopening.registNo;
    });
  }
}
