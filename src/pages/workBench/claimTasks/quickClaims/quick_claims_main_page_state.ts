import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { ClaimSwflogReqDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import type { QuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import { saveToAlbum } from '@/platform/album';
import { BaseState } from '@/provider/base_state';
import { Api } from '@/services/api/api';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { Alert } from '@/utils/alert';
import { oneAtATime } from '@/utils/one_at_a_time';
import { RegexUtil } from '@/utils/regex_util';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { DropdownMenuController } from '@/widgets/controls/dropdown_menu_controller';
import { PagedRows } from '@/widgets/controls/paged_rows';

/** The status of the claims under each tab. */
export const tabs = { 待处理: '1', 已退回: '2', 已通过: '3', 已处理: '4' };

interface Criteria {
  /** A report or policy number. */
  businessno: string;
  insuredname: string;
}

export class QuickClaimsMainPageState extends BaseState {
  tab = 0;
  readonly filter = new DropdownMenuController();
  /** The name in the filter, which counts from the next search or key on. */
  name = '';
  private text = '';
  /** None before the first search. */
  private criteria: Partial<Criteria> = {};
  private readonly oneAtATime = oneAtATime();
  readonly lists = Object.values(tabs).map((status) => this.listOf(status));

  override initState(): void {
    this.reloadAfterChanges(() => this.search());
  }

  private listOf(nodestatus: string) {
    return new PagedRows({
      firstPage: 1,
      search: () => this.criteria,
      fetch: async (pageNum, criteria) => {
        const query = ClaimSwflogReqDto.with({ ...criteria, pageNum, nodestatus });
        const found = await QuickClaimService.queryQuickClaimList(query.toQuickJson());
        return found && { rows: found.content! };
      },
      isLast: ({ rows }, isFirst) => !isFirst && rows.length < 10,
    });
  }

  select = (tab: number): void => {
    this.tab = tab;
    this.setState();
  };

  /** What is typed counts from the next load on. */
  type = (text: string): void => {
    this.text = text;
    const isName = RegexUtil.isZh(text.charAt(0)) && !this.name;
    this.criteria = isName
      ? { businessno: '', insuredname: text }
      : { businessno: text, insuredname: this.name };
  };

  /** Reloads the tab in view; the others follow when they are pulled. */
  search = (text = this.text): void => {
    this.type(text);
    this.lists[this.tab]!.reload();
  };

  typeName = (name: string): void => {
    this.name = name;
  };

  reset = (): void => {
    this.name = '';
    this.setState();
  };

  confirm = (): void => {
    this.filter.hide();
    this.search();
  };

  open(claim: QuickClaimQueryRespDto, canEdit: boolean): void {
    RouterUtil.navigateWithMap('/quick_claims_detail/', { ...claim.toJson(), canEdit });
  }

  /** Tells why the gateway didn't pass a claim. */
  explain = ({ policyno, registno }: QuickClaimQueryRespDto) =>
    this.oneAtATime(async () => {
      const reason = await QuickClaimService.queryFailReason(policyno ?? '', registno ?? '');
      if (reason) ShowDialogPage.showCommonDialog(reason, () => {}, { showOnlyConfirm: true });
    });

  giveUp({ registno, insuredname }: QuickClaimQueryRespDto): void {
    const list = this.lists[this.tab]!;
    // The list may have moved under the finger.
    ShowDialogPage.showCommonDialog(`是否放弃小额快赔\n${insuredname} ${registno}`, () =>
      this.oneAtATime(async () => {
        const isGivenUp = await QuickClaimService.giveUpQuickClaim({ registno, validStatus: '0' });
        if (isGivenUp) Alert('放弃成功');
        // Where it is refused, the claim has moved on meanwhile.
        list.reload();
      }),
    );
  }

  /** Shows the code that leads the insured to the recognition of their face, and then what came of it. */
  async verify({ registno }: QuickClaimQueryRespDto): Promise<void> {
    const list = this.lists[this.tab]!;
    await ShowDialogPage.showQRCodeDialog(
      (picture) =>
        this.oneAtATime(async () => {
          const save = () => saveToAlbum(picture, `${registno}二维码.png`);
          if (await underOverlay(save)) Alert('保存成功');
        }),
      Api.FACE_RECOGNITION + encodeURIComponent(registno ?? ''),
    );
    list.reload();
  }
}
