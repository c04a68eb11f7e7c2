import { Content } from '@/model/workbench/claimTasks/claim_checking/claim_checking_list';
import { ScreenState } from '@/provider/screen_state';
import { untilAnswered } from '@/utils/until_answered';
import { type FindRegistNo, taskBodies } from './task_body';

export class ClaimCheckingDetailPageState extends ScreenState {
  readonly task = Content.fromJson(this.route.map);
  readonly Body = taskBodies[this.task.businesstype ?? ''];
  /** The report's number; until it is found, the business number stands in for it. */
  private registNo = this.task.businessno ?? '';
  private findRegistNo: FindRegistNo = async () => this.registNo;

  registNoCallback = (find: FindRegistNo): void => {
    this.findRegistNo = untilAnswered(async () => {
      const found = await find();
      this.registNo = found ?? this.registNo;
      return found;
    });
    this.findRegistNo();
  };
}
