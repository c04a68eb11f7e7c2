import { RouterUtil } from '@/controller/router/router_util';
import { ChipDto } from '@/model/common/chip_dto';
import { FilterDialogReq } from '@/model/workbench/policyTasks/filter_dialog_req';
import {
  type Content,
  UnderwritingListReq,
} from '@/model/workbench/policyTasks/underwriting_list_resp';
import { BaseState } from '@/provider/base_state';
import { UnderwritingManagementService } from '@/services/workbench/policyTasks/underwriting_management_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { proposeLastMonth } from '@/utils/last_month';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { FilterDialog } from './widget/filter_dialog_widget';

const pageSize = 10;

/** The gateway tells breeding from everything else. */
const riskCategories: Record<string, string> = { '31': 'H', '32': 'I', '33': 'H', '34': 'H' };

/** What the user may look for among the processed tasks. */
interface Toggle {
  name: string;
  status: string;
  isOn: boolean;
}

export class UnderWritingListPageState extends BaseState {
  readonly tabs = [
    ChipDto.of('1', '待处理'),
    ChipDto.of('2', '处理中'),
    ChipDto.of('0,4', '已处理'),
  ];
  tab = 0;
  readonly toggles: Toggle[] = [
    { name: '提交上级', status: '4', isOn: true },
    { name: '下发修改', status: '3', isOn: false },
    { name: '核保通过', status: '0', isOn: true },
  ];
  /** What is looked for at first; "重置" begins another filter, without days. */
  private readonly firstFilter = assign(new FilterDialogReq(), {
    includeSubordinates: ChipDto.of('0', '不包含下级'),
  });
  filter: FilterDialogReq = ofLastMonth(this.firstFilter);
  readonly lists = this.tabs.map(
    (_, tab) =>
      new PagedRows({
        search: () => this.searchOf(tab),
        fetch: (pageNo, search) => this.load(UnderwritingListReq.with({ ...search, pageNo })),
        pageSize,
      }),
  );

  override initState(): void {
    this.reloadAfterChanges(() => {
      for (const list of this.lists) list.reload();
    });
  }

  isProcessed = (tab: number) => tab === this.tabs.length - 1;

  private statusOf(tab: number): string | null {
    if (!this.isProcessed(tab)) return this.tabs[tab].chipCode;
    const chosen = this.toggles.filter(({ isOn }) => isOn).map(({ status }) => status);
    return chosen.sort().join(',');
  }

  private searchOf(tab: number) {
    const { filter } = this;
    if (filter === this.firstFilter) ofLastMonth(filter);
    return {
      pageSize,
      status: this.statusOf(tab),
      sortSign: 'desc',
      businessNo: filter.businessNo,
      insuredName: filter.insuredName,
      riskCode: filter.risk?.chipCode ?? '',
      riskCategory: riskCategories[filter.riskClass?.chipCode ?? ''] ?? '',
      submitBeginDate: filter.dateFrom ?? '',
      submitEndDate: filter.dateTo ?? '',
      comCode: filter.institution?.chipCode ?? '',
      businessType: filter.businessType?.chipCode ?? '',
      subFlag: filter.includeSubordinates?.chipCode ?? '',
      startDateBegin: filter.startDateFrom,
      startDateEnd: filter.startDateTo,
      endDateBegin: filter.endDateFrom,
      endDateEnd: filter.endDateTo,
    };
  }

  private async load(request: UnderwritingListReq) {
    const reply = await UnderwritingManagementService.queryUnderwriterManagementList(request);
    return reply && { rows: reply.content ?? [] };
  }

  select(tab: number): void {
    this.tab = tab;
    this.setState();
  }

  toggle(toggle: Toggle): void {
    if (this.toggles.every((other) => other.isOn === (other === toggle)))
      return void Alert('请至少选择一个');
    toggle.isOn = !toggle.isOn;
    this.setState();
    this.lists[this.tab].reload();
  }

  /** The other tabs keep their rows until they are refreshed. */
  showFilter(): void {
    FilterDialog.show((filter) => {
      this.filter = filter;
      this.lists[this.tab].reload();
    }, this.filter);
  }

  open(task: Content): void {
    RouterUtil.navigateWithObject('/underwritingTreatment/', task);
  }
}

const ofLastMonth = (filter: FilterDialogReq) => proposeLastMonth(filter, 'dateFrom', 'dateTo');
