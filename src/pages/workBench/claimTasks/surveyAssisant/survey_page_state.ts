import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import {
  ClaimListQueryReq,
  type ClaimQueryListContent,
} from '@/model/workbench/claimTasks/claim_list_query';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { BaseState } from '@/provider/base_state';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { QueryClaimListService } from '@/services/workbench/claimTasks/query_claim_list_service';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { Alert } from '@/utils/alert';
import { DropdownMenuController } from '@/widgets/controls/dropdown_menu_controller';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { RecordFields } from '@/widgets/pickers/record_fields';

/** The status of the tasks under each tab. */
export const tabs = {
  待处理: TaskStatus.untouched,
  处理中: TaskStatus.underWay,
  已处理: TaskStatus.done,
};

export const riskKinds = { 1: '种植险', 2: '养殖险', 3: '森林险' };

interface TaskPage {
  rows: ClaimQueryListContent[];
}

export class SurveyPageState extends BaseState {
  readonly query = new ClaimListQueryReq();
  readonly fields = new RecordFields(
    () => this.query,
    () => this.setState(),
  );
  readonly filter = new DropdownMenuController();
  /** How many tasks there are, by status. */
  counts: Record<string, number> = {};
  /** An assistant has the tasks that were given to them, whatever the institution. */
  isAgent = false;
  private readonly lists = Object.fromEntries(
    Object.values(tabs).map((status) => [
      status,
      new PagedRows<TaskPage, Partial<ClaimListQueryReq>>({
        search: () => ({ ...this.query }),
        fetch: (page, query) => this.load(status, page, query),
        isLast: ({ rows }, isFirst) => !isFirst && rows.length < 10,
      }),
    ]),
  );
  /** How often the tasks were counted: an earlier answer that comes late doesn't tell their number. */
  private countings = 0;

  override initState(): void {
    // The photos' types have to be on the phone before the signal is lost in the fields.
    DataDictionaryService.queryByMoreCodeType(['ImageType'], () => {}, false).catch(() => {});
    this.reloadAfterChanges(() => this.list.reload());
  }

  get status(): string {
    return this.query.nodestatus!;
  }

  get list(): PagedRows<TaskPage> {
    return this.lists[this.status]!;
  }

  private async load(
    status: string,
    page: number,
    query: Partial<ClaimListQueryReq>,
  ): Promise<TaskPage | null> {
    const { 待处理: waiting, 处理中: underWay } = tabs;
    const other = { [waiting]: underWay, [underWay]: waiting }[status];
    const counting = other ? ++this.countings : 0;
    const { comCode, comName, usercode, isAgent } = await AuthService.getUserInfo();
    this.isAgent = isAgent ?? false;
    const own = { comcode: comCode, comname: comName };
    if (!this.query.comcode) Object.assign(this.query, own);
    const request = Object.assign(new ClaimListQueryReq(), query, !query.comcode && own, {
      nodestatus: status,
      pageNum: page,
      coinsurerflag: isAgent ? '1' : '0',
      ...(isAgent && { coinsurercode: usercode, completionstatus: status }),
    });
    const reply = await QueryClaimListService.queryClaimListInfo(request);
    if (!reply) return null;
    const { appClaimShowBaseDtoPageInfo: found, quertTypeCount, rtnCode, rtnMsg } = reply;
    const rows = found?.content ?? [];
    if (rows.length === 0 && rtnCode !== '0000') {
      Alert(rtnMsg || '服务异常!');
      return null;
    }
    if (other && counting === this.countings) {
      this.counts = { [status]: found?.totalCount ?? 0, [other]: quertTypeCount ?? 0 };
    }
    // The survey opens by the status of its tab.
    for (const row of rows) row.nodestatus = status;
    this.setState();
    return { rows };
  }

  select(status: string): void {
    this.query.nodestatus = status;
    this.setState();
    this.list.reload();
  }

  search = (text: string): void => {
    this.query.participation = text;
    this.list.reload();
  };

  selectKinds = (codes: string[]): void => {
    this.query.querytype = codes;
    this.setState();
    this.list.reload();
  };

  reset = async (): Promise<void> => {
    const { comCode, comName } = await AuthService.getUserInfo();
    Object.assign(this.query, {
      comcode: comCode,
      comname: comName,
      reportDateStart: '',
      reportDateEnd: '',
    });
    this.setState();
  };

  confirm = (): void => {
    this.filter.hide();
    this.list.reload();
  };

  async open(task: ClaimQueryListContent): Promise<void> {
    const isOpen = task.nodestatus !== tabs.已处理;
    if (isOpen && !(await QuickClaimService.checkQuickClaimExist(task.registno ?? ''))) return;
    await RouterUtil.navigateWithObject('/surveyDetail/', task);
  }
}
