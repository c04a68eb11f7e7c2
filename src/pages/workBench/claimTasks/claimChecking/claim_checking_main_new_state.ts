import { RouterUtil } from '@/controller/router/router_util';
import { ChipDto } from '@/model/common/chip_dto';
import {
  ClaimCheckingReq,
  type Content,
} from '@/model/workbench/claimTasks/claim_checking/claim_checking_list';
import { ScreenState } from '@/provider/screen_state';
import { Api } from '@/services/api/api';
import { isPage } from '@/services/api/report_failure';
import { ClaimCheckingService } from '@/services/workbench/claimTasks/claim_checking_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { proposeLastMonth } from '@/utils/last_month';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { RecordFields } from '@/widgets/pickers/record_fields';

/** What a task under each tab can be; the first is what is looked for at first. */
export const tabs: Record<string, Record<string, string>> = {
  待处理: { 待处理: '11' },
  处理中: { 处理中: '0' },
  已处理: { 提交上级: '13', 下发修改: '12', 核赔通过: '14' },
};

/** The gateway tells breeding from everything else. */
const riskCategories: Record<string, string> = { '31': 'H', '32': 'I', '33': 'H', '34': 'H' };

const emptyFilter = () => ({
  businessNo: '',
  policyNo: '',
  riskClass: null as ChipDto | null,
  risk: null as ChipDto | null,
  startDate: '',
  endDate: '',
  businessType: null as ChipDto | null,
  level: null as ChipDto | null,
  institution: null as ChipDto | null,
  orderType: '0',
});

export type ClaimCheckingFilter = ReturnType<typeof emptyFilter>;

export class ClaimCheckingMainNewPageState extends ScreenState {
  tab = 0;
  /** The statuses that are looked for, in the order in which they were chosen. */
  nodeStatus = firstStatus(0);
  /** What stands in the filter sheet. It counts for the tab in view, once the user queries. */
  filter = ofLastMonth({ ...emptyFilter(), level: ChipDto.of('0', '包含下级') });
  readonly fields = new RecordFields(
    () => this.filter,
    () => this.setState(),
  );
  /** What counts for each tab. */
  private readonly filters: ClaimCheckingFilter[] = Object.keys(tabs).map(() => ({
    ...this.filter,
    level: ChipDto.of('-1', ''),
  }));
  /** The tasks of the tab in view; each look at a tab loads them anew. */
  list = this.newList();

  private newList() {
    return new PagedRows({
      firstPage: 1,
      search: () => this.request(),
      fetch: (pageNum, request) => this.load(ClaimCheckingReq.with({ ...request, pageNum })),
      isLast: ({ rows }) => rows.length === 0,
      endText: '没有更多数据了',
    });
  }

  private request(): Partial<ClaimCheckingReq> {
    const filter = ofLastMonth(this.filters[this.tab]!);
    return {
      businessNo: filter.businessNo,
      businessType: codeOf(filter.businessType),
      nodeStatus: this.nodeStatus,
      nodeLevel: codeOf(filter.level),
      handleDept: codeOf(filter.institution),
      policyNo: filter.policyNo,
      riskCategory: riskCategories[codeOf(filter.riskClass)] ?? '',
      riskCode: codeOf(filter.risk),
      startDate: filter.startDate,
      endDate: filter.endDate,
      orderType: filter.orderType,
    };
  }

  private async load(request: ClaimCheckingReq) {
    const isFurther = request.pageNum! > 1;
    const reply = await ClaimCheckingService.queryClaimCheckingList(request, isFurther);
    const rows = reply?.pageInfo?.content ?? [];
    if (!reply) Alert('网络异常,下拉刷新试试!');
    return isPage(Api.CLAIM_CHECKING_QUERY, reply, rows) ? { rows } : null;
  }

  /** Begins with the tab's first status, also when it was in view with others. */
  select(tab: number): void {
    const nodeStatus = firstStatus(tab);
    if (tab === this.tab && String(nodeStatus) === String(this.nodeStatus)) return;
    this.nodeStatus = nodeStatus;
    if (tab === this.tab) this.list.reload();
    else {
      this.tab = tab;
      this.list = this.newList();
    }
    this.setState();
  }

  toggle(status: string): void {
    this.nodeStatus = this.nodeStatus.includes(status)
      ? this.nodeStatus.filter((other) => other !== status)
      : [...this.nodeStatus, status];
    this.setState();
    this.list.reload();
  }

  sort(orderType: string): void {
    this.filter.orderType = orderType;
    this.setState();
  }

  /** The filter as the sheet shows it, when that opens. */
  showFilter(): void {
    ofLastMonth(this.filter);
  }

  reset(): void {
    assign(this.filter, emptyFilter());
    this.setState();
  }

  query(): void {
    this.filters[this.tab] = { ...this.filter };
    this.list.reload();
  }

  async open(task: Content): Promise<void> {
    const { list } = this;
    const isPassed = await RouterUtil.navigateWithMap('/claimCheckingHandlePage/', task.toJson());
    if (isPassed === true) list.reload();
  }
}

const ofLastMonth = (filter: ClaimCheckingFilter) =>
  proposeLastMonth(filter, 'startDate', 'endDate');

function firstStatus(tab: number): string[] {
  return Object.values(Object.values(tabs)[tab]!).slice(0, 1);
}

const codeOf = (chip: ChipDto | null) => chip?.chipCode ?? '';
