import { RouterUtil } from '@/controller/router/router_util';
import { PageMode } from '@/model/workbench/policyTasks/customer/customer_type';
import {
  type Content,
  InsureManageReq,
} from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { ScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { chooseFarmers } from '../customer/customer_list_page';
import { proposalRows } from './proposal_rows';

export class InsuranceCopyPageState extends ScreenState {
  private readonly query = { participation: '', appliName: '' };
  readonly fields = new RecordFields(
    () => this.query,
    () => this.setState(),
  );
  chosen: Content | null = null;
  readonly list = proposalRows(() => {
    (document.activeElement as HTMLElement | null)?.blur();
    return InsureManageReq.with(this.query);
  });

  async selectCustomer(): Promise<void> {
    const [farmer] = (await chooseFarmers({ mode: PageMode.single })) ?? [];
    if (!farmer) return;
    this.query.appliName = farmer.customerName ?? '';
    this.setState();
  }

  search(): void {
    const { participation, appliName } = this.query;
    if (participation || appliName) this.list.reload();
    else Alert('请输入投保单号或投保人名称');
  }

  choose(proposal: Content): void {
    this.chosen = proposal;
    this.setState();
  }

  /** Only what the user sees chosen is copied: another search has dropped the choice. */
  start(): void {
    const { proposalno } = this.list.rows.find((row) => row === this.chosen) ?? {};
    if (!proposalno) return void Alert('请选择投保单');
    RouterUtil.navigateWithMap('/insureGuide/', { proposalno, edittype: '2' }, { replace: true });
  }
}
