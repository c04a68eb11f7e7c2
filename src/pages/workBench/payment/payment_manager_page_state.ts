import {
  type PayPolicyInfoForApp,
  SelfOrderControlForAppReq,
} from '@/model/workbench/policyTasks/payment/query_paymentlist';
import { ScreenState } from '@/provider/screen_state';
import { PaymentService } from '@/services/workbench/policyTasks/payment_service';
import { assign } from '@/utils/assign';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { PaymentFilterWidget } from './component/payment_filter_widget';
import { PaymentQRCodeWidget } from './payment_qr_code_widget';

export class PaymentManagerPageState extends ScreenState {
  readonly request = SelfOrderControlForAppReq.with({ pageSize: 10 });
  readonly list = new PagedRows({
    search: () => ({ ...this.request }),
    fetch: async (pageNum, search) => {
      const request = SelfOrderControlForAppReq.with({ ...search, pageNum });
      const page = await PaymentService.queryPaymentList(request);
      return page && { rows: page.content ?? [], pageNum };
    },
    // The first page never ends the list.
    isLast: ({ rows, pageNum }) => pageNum > 0 && rows.length < 10,
  });

  search = (proposalno: string): void => {
    this.request.proposalno = proposalno;
    this.list.reload();
  };

  showFilter = (): void => {
    const { riskcategory, status } = this.request;
    const apply = (riskcategory: string, status: string) => {
      assign(this.request, { riskcategory, status });
      this.list.reload();
    };
    PaymentFilterWidget.show(apply, riskcategory ?? '', status ?? '');
  };

  /** The insured may have paid while the code was shown. */
  async collect({ proposalno }: PayPolicyInfoForApp): Promise<void> {
    await PaymentQRCodeWidget.showPaymentQRCode(proposalno ?? '');
    this.list.reload();
  }

  close({ proposalno }: PayPolicyInfoForApp): void {
    ShowDialogPage.alert(
      `投保单号：${proposalno}\n缴费单关闭后，投保单也将关闭，如保单信息有误请重新录入。确认关闭？`,
      async () => {
        await PaymentService.close(proposalno ?? '');
        // Where it is refused, somebody has paid or closed it meanwhile.
        this.list.reload();
      },
      { title: '温馨提示' },
    );
  }
}
