import { RouterUtil } from '@/controller/router/router_util';
import { Operation } from '@/model/workbench/claimTasks/task_codes';
import { AdjustmentService } from '@/services/workbench/claimTasks/adjustment_service';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { maySubmitPayments } from '../money/may_submit_payments';
import { maySubmitCalculation } from '../widgets/calculation';
import { AdjustmentStepState } from './adjustment_editor';

export class AdjustmentReportPageState extends AdjustmentStepState {
  private get basic() {
    return this.adjustment.saveAdjustBasicReqDto!;
  }

  finish = (): unknown => (this.canEdit ? this.oneAtATime(this.submitIfRight) : RouterUtil.pop());

  private submitIfRight = async (): Promise<void> => {
    const { adjustment } = this;
    if (!(await maySubmitPayments(adjustment))) return;
    if (await maySubmitCalculation(adjustment)) await this.submitUnlessDue();
  };

  /** A claim may have to be put up for public notice first. The user decides. */
  private submitUnlessDue = async (): Promise<void> => {
    const { claimno, compensateno, policyno } = this.basic;
    const due =
      (await AdjustmentService.checkPubliCity(
        claimno,
        compensateno,
        Operation.submission,
        policyno,
      )) || this.adjustment.unansweredNotice;
    if (!due) return this.save(Operation.submission);
    ShowDialogPage.alert(
      `计算书号：${compensateno ?? ''}\n请先点击【理赔公示】，再【提交核赔】`,
      () => this.oneAtATime(() => this.save(Operation.submission)),
      {
        title: due,
        contentStyle: WYXStyles.s14_cFF333333_medium_h18,
        leftTitle: '理赔公示',
        cancelCallback: () => this.oneAtATime(() => this.publish(due)),
        rightTitle: '提交核赔',
        btnGap: 'calc(30px * var(--scale))',
        barrierDismissible: true,
      },
    );
  };

  private async publish(due: string): Promise<void> {
    const { compensateno } = this.basic;
    if (!compensateno) return void Alert('请先暂存后再进行理赔公示');
    // The village reads what the gateway has.
    const { entries } = this.props;
    const isStored = !entries.unanswered() && !entries.hasNews;
    if (!isStored && !(await this.send(Operation.draft))) return;
    this.adjustment.unansweredNotice = due;
    const hasBegun = await AdjustmentService.uploadClaimPublicity(compensateno);
    this.adjustment.unansweredNotice = '';
    if (hasBegun) Alert('已发起理赔公示！\n请至理赔公示查询页查看进度');
  }
}
