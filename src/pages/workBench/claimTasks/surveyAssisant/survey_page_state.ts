import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import {
  ClaimListQueryReq,
  type ClaimQueryListContent,
} from '@/model/workbench/claimTasks/claim_list_query';
import { BaseState } from '@/provider/base_state';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { DropdownMenuController } from '@/widgets/controls/dropdown_menu_controller';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { openedSurveys } from './opened_surveys';
import { querySurveys, tabs } from './survey_tasks';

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
      new PagedRows<TaskPage, ClaimListQueryReq>({
        search: () => ClaimListQueryReq.pickFrom(this.query),
        fetch: (page, search) =>
          this.load(status, page, search).catch((error) => this.loadOpened(status, page, error)),
        isLast: ({ rows }, isFirst) => !isFirst && rows.length < 10,
      }),
    ]),
  );
  /** How often the tasks were counted: an earlier answer that comes late doesn't tell their number. */
  private countings = 0;

  override initState(): void {
    // The photos' types have to be on the phone before the signal is lost in the fields.
    DataDictionaryService.queryByMoreCodeType(['ImageType'], false).catch(() => {});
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
    search: ClaimListQueryReq,
  ): Promise<TaskPage | null> {
    const { 待处理: waiting, 处理中: underWay } = tabs;
    const other = { [waiting]: underWay, [underWay]: waiting }[status];
    const counting = other ? ++this.countings : 0;
    const { comCode, comName, isAgent } = await AuthService.getUserInfo();
    this.isAgent = isAgent ?? false;
    if (!this.query.comcode) {
      for (const query of [this.query, search])
        assign(query, { comcode: comCode, comname: comName });
    }
    const isDispensable = (await openedSurveys()).length > 0;
    const reply = await querySurveys(status, page, search, isDispensable);
    if (!reply && page > 0) return null;
    const found = reply?.appClaimShowBaseDtoPageInfo;
    if (other && counting === this.countings) {
      this.counts[status] = found?.totalCount ?? 0;
      // A refusal tells nothing of the other tab.
      if (reply) this.counts[other] = reply.quertTypeCount ?? 0;
    }
    this.setState();
    return reply && { rows: found?.content ?? [] };
  }

  /** Without a signal, the surveys that can be gone on with are there nevertheless. */
  private async loadOpened(status: string, page: number, error: unknown): Promise<TaskPage> {
    const tasks = (await openedSurveys()).map(({ task }) => task);
    const rows = tasks.filter(({ nodestatus }) => nodestatus === status);
    if (page > 0 || rows.length === 0) throw error;
    Alert('暂无网络，仅显示最近打开过的查勘任务');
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
    assign(this.query, {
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
    // Photos can be taken without a network; a save is refused where the check would have been.
    const mayOpen = () =>
      QuickClaimService.checkQuickClaimExist(task.registno ?? '', true).catch(() => true);
    if (isOpen && !(await mayOpen())) return;
    await RouterUtil.navigateWithObject('/surveyDetail/', task);
  }
}
