// The work list of one stage that claims go through: registration or loss adjustment.
import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import type { JsonObject } from '@/model/json_record';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { BaseState } from '@/provider/base_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { Alert } from '@/utils/alert';
import { oneAtATime } from '@/utils/one_at_a_time';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { taskNow } from './task_now';

/** What the tasks of all stages tell. */
export interface ClaimTask extends JsonObject {
  riskcode: string | null;
  registno: string | null;
  flowid: string | null;
  logno: number | null;
  insuredname: string | null;
  flowintime: string | null;
  nodestatus: string | null;
  nodestatusname: string | null;
}

interface Tab<Task> {
  status: string;
  name: string;
  list: PagedRows<{ rows: Task[] }>;
}

/** `Numbers` are those that a search can be for. */
export abstract class ClaimTasksState<Task extends ClaimTask, Numbers> extends BaseState {
  /** What the stage is called. */
  abstract readonly title: string;
  /** Where its tasks open. */
  protected abstract readonly path: string;
  /** One for each status that the gateway knows. */
  tabs: Tab<Task>[] = [];
  /** Whether the statuses couldn't be had. */
  hasFailed = false;
  selected = 0;
  private text = '';
  /** What was searched for; nothing before the first search. */
  private numbers: Partial<Numbers> = {};
  private readonly oneAtATime = oneAtATime();

  /** What a text in the search field may be the number of. */
  protected abstract numbersIn(text: string): Numbers;

  /** The tasks of a page, the first being 1; null, after a message, when it failed. */
  protected abstract query(
    page: number,
    status: string,
    numbers: Partial<Numbers>,
  ): Promise<Task[] | null>;

  /** Whether the user may edit a task, who else has been told why not. */
  protected abstract mayEdit(task: Task): Promise<boolean>;

  /** Takes a submitted task back; false, after a message, when that was refused. */
  protected abstract takeBack(task: Task, usercode: string | null): Promise<boolean>;

  override initState(): void {
    this.reloadAfterChanges(() => this.search(this.text));
    this.loadTabs();
  }

  loadTabs = async (): Promise<void> => {
    this.hasFailed = false;
    this.setState();
    const statuses = await DataDictionaryType.claimNodeStatus.pickSoruceList().catch(() => []);
    this.hasFailed = statuses.length === 0;
    this.tabs = statuses.map(({ chipCode, chipName }) => ({
      status: chipCode ?? '',
      name: chipName ?? '',
      list: this.listOf(chipCode ?? ''),
    }));
    this.setState();
  };

  private listOf(status: string) {
    return new PagedRows({
      firstPage: 1,
      search: () => this.numbers,
      fetch: async (page, numbers) => {
        const rows = await this.query(page, status, numbers);
        return rows && { rows };
      },
      isLast: ({ rows }, isFirst) => !isFirst && rows.length < 10,
    });
  }

  select = (tab: number): void => {
    this.selected = tab;
    this.setState();
  };

  type = (text: string): void => {
    this.text = text;
  };

  /** Reloads the tab in view; the others follow when they are pulled. */
  search = (text: string): void => {
    this.numbers = this.numbersIn(text);
    const tab = this.tabs[this.selected];
    if (tab) tab.list.reload();
    else this.loadTabs();
  };

  edit = (task: Task) => this.open(task, true);

  view = (task: Task) => this.open(task, false);

  private open = (task: Task, isToEdit: boolean) =>
    this.oneAtATime(async () => {
      const now = await underOverlay(() => this.now(task));
      if (!now) return;
      const canEdit = isToEdit && now.nodestatus !== TaskStatus.done;
      if (canEdit && !(await this.mayEdit(now))) return;
      RouterUtil.navigateWithMap(this.path, { ...now.toJson(), canEdit });
    });

  private now(task: Task): Promise<Task | null> {
    const numbers = this.numbersIn(task.registno ?? '');
    const statuses = this.tabs.map(({ status }) => status);
    return taskNow(task, statuses, (status) => this.query(1, status, numbers));
  }

  withdraw = (task: Task): void => {
    const { list } = this.tabs[this.selected]!;
    const { registno } = task;
    ShowDialogPage.showCommonDialog(
      `是否撤回该${this.title}任务？报案号：${registno}`,
      async () => {
        const { usercode } = await AuthService.getUserInfo();
        if (!(await this.takeBack(task, usercode))) return;
        Alert(`${registno}撤回成功`);
        list.reload();
      },
    );
  };
}
