import { CommonTools } from '@/controller/event/common_tools';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import type { ChipDto } from '@/model/common/chip_dto';
import {
  type ClaimSwflogDto,
  ClaimSwflogReqDto,
} from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { Alert } from '@/utils/alert';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { PagedRows } from '@/widgets/controls/paged_rows';

/** What was searched for; nothing before the first search. */
type Numbers = Partial<Pick<ClaimSwflogReqDto, 'businessno' | 'policyno'>>;

interface TaskPage {
  page: number;
  rows: ClaimSwflogDto[];
  numbers: Numbers;
}

interface Tab {
  name: string;
  list: PagedRows<TaskPage>;
}

export class FilingCasePageState extends ScreenState {
  /** One for each status that the gateway knows. */
  tabs: Tab[] = [];
  selected = 0;
  private text = '';
  private numbers: Numbers = {};
  private stopListening?: () => void;

  override initState(): void {
    this.stopListening = CommonTools.refreshStream.listen((hasChanged) => {
      if (hasChanged) this.search(this.text);
    });
    this.loadTabs();
  }

  override dispose(): void {
    this.stopListening?.();
  }

  private async loadTabs(): Promise<void> {
    const statuses = await DataDictionaryType.claimNodeStatus.pickSoruceList();
    this.tabs = statuses.map((status) => ({
      name: status.chipName ?? '',
      list: this.listOf(status),
    }));
    this.setState();
  }

  private listOf({ chipCode: claimstatus }: ChipDto): PagedRows<TaskPage> {
    const list: PagedRows<TaskPage> = new PagedRows({
      firstPage: 1,
      fetch: async (page) => {
        // Further rows belong to the search that the first ones came with.
        const numbers = page > 1 ? list.latest!.numbers : this.numbers;
        const request = ClaimSwflogReqDto.with({ ...numbers, pageNum: page, claimstatus });
        const found = await FilingCaseService.queryClaimList(request);
        return found && { page, rows: found.content ?? [], numbers };
      },
      isLast: ({ page, rows }) => page > 1 && rows.length < 10,
    });
    return list;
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
    const isPolicy = text.startsWith('2');
    this.numbers = { businessno: isPolicy ? '' : text, policyno: isPolicy ? text : '' };
    const tab = this.tabs[this.selected];
    if (tab) tab.list.reload();
    else this.loadTabs();
  };

  edit = async (task: ClaimSwflogDto): Promise<void> => {
    if (await QuickClaimService.checkQuickClaimExist(task.registno ?? '')) this.open(task, true);
  };

  view = (task: ClaimSwflogDto): void => this.open(task, false);

  private open(task: ClaimSwflogDto, canEdit: boolean): void {
    RouterUtil.navigateWithMap('/filing_case_detail/', { ...task.toJson(), canEdit });
  }

  withdraw = ({ businessno: claimno, flowid, logno, registno }: ClaimSwflogDto): void => {
    const { list } = this.tabs[this.selected]!;
    ShowDialogPage.showCommonDialog(`是否撤回该立案任务？报案号：${registno}`, async () => {
      const { usercode } = await AuthService.getUserInfo();
      const task = { claimno, flowid, logno, registno, usercode };
      if (!(await FilingCaseService.cancelClaim(task))) return;
      Alert(`${registno}撤回成功`);
      list.reload();
    });
  };
}
