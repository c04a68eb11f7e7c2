import { RouterUtil } from '@/controller/router/router_util';
import { ChipDto } from '@/model/common/chip_dto';
import { FilterDialogReq } from '@/model/workbench/policyTasks/filter_dialog_req';
import {
  type Content,
  InsureManageReq,
} from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { ScreenState } from '@/provider/screen_state';
import { InsuranceListService } from '@/services/workbench/policyTasks/insurance_list_service';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { UnderwritingManagementService } from '@/services/workbench/policyTasks/underwriting_management_service';
import { Alert } from '@/utils/alert';
import { oneAtATime } from '@/utils/one_at_a_time';
import { userAgrees } from '@/widgets/base/answer_to';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { InsuranceFilterDialog } from './insurance_filter_dialog';
import { lacksSubsidies, personsProblem } from './proposal_problems';
import { proposalRows } from './proposal_rows';
import { submitProposal } from './submit_proposal';

/** The classes of insurance that the gateway's list tells apart; any other is "3". */
const queryTypes: Record<string, string> = { '31': '1', '32': '2' };

export const isUnderwriting = ({ underwriteflag }: Content) => underwriteflag === '9';
const isRefused = ({ underwriteflag }: Content) => underwriteflag === '4';
export const isOpen = (proposal: Content) => !isUnderwriting(proposal) && !isRefused(proposal);

async function needsDesktop({ riskcode }: Content): Promise<boolean> {
  const risk = await InsuranceListService.getRiskDetail(riskcode ?? '');
  return risk?.newCodeCode === '05';
}

export class InsuranceListPageState extends ScreenState {
  readonly tabs = [ChipDto.of('0', '待处理'), ChipDto.of('1', '已处理')];
  tab = 0;
  filter = new FilterDialogReq();
  readonly lists = this.tabs.map(({ chipCode }) => proposalRows(() => this.search(chipCode)));
  private readonly pending = this.lists[0];
  private readonly run = oneAtATime();

  private search(querystatus: string | null): InsureManageReq {
    const { keyword, riskClass, risk, status, appliName, dateFrom, dateTo } = this.filter;
    const classCode = riskClass?.chipCode;
    return InsureManageReq.with({
      participation: keyword,
      querystatus,
      querytype: classCode ? (queryTypes[classCode] ?? '3') : '',
      status: status?.chipCode ?? '',
      appliName,
      riskcode: risk?.chipCode ?? '',
      inputStartDate: dateFrom ?? '',
      inputEndDate: dateTo ?? '',
    });
  }

  select(tab: number): void {
    this.tab = tab;
    this.setState();
  }

  /** The other tab keeps its rows until it is refreshed. */
  showFilter(): void {
    InsuranceFilterDialog.show(this.filter, (filter) => {
      this.filter = filter;
      this.lists[this.tab].reload();
    });
  }

  open = (proposal: Content): Promise<void> =>
    this.run(async () => {
      if (await needsDesktop(proposal)) {
        return void Alert('该险种暂不支持在App查看或编辑，请去PC端操作');
      }
      const list = this.lists[this.tab];
      const canEdit = list === this.pending && isOpen(proposal);
      const { proposalno } = proposal;
      const isChanged = await RouterUtil.navigateWithMap('/proposalDetail/', {
        canEdit,
        proposalno,
      });
      if (isChanged) list.reload();
    });

  // What the gateway refuses has changed meanwhile, so the list is read again then, too.

  delete(proposal: Content): void {
    const { proposalno } = proposal;
    ShowDialogPage.showCommonDialog(`是否删除该投保单?${proposalno}`, async () => {
      const isDeleted = await ProposalService.deleteProposal(proposalno ?? '');
      if (!isDeleted) return this.pending.reload();
      Alert('删除成功');
      this.pending.remove(proposal);
    });
  }

  withdraw({ proposalno }: Content): void {
    ShowDialogPage.showCommonDialog(`是否撤回该投保单?${proposalno}`, async () => {
      const isWithdrawn = await ProposalService.cancelProposal(proposalno ?? '');
      if (isWithdrawn) Alert(`投保单${proposalno} 撤回成功`);
      this.pending.reload();
    });
  }

  /** What the farmers pay themselves may be collected for them, which has to be said here. */
  submit = (proposal: Content): Promise<void> =>
    this.run(async () => {
      const { proposalno, selfinsurancepremium } = proposal;
      if (!(await this.isComplete(proposal))) return;
      if ((selfinsurancepremium ?? 0) <= 0) return this.send(proposalno);
      const known = await UnderwritingManagementService.queryUnderwriterPeriumInfo(
        proposalno ?? '',
      );
      if (known.spcflag) return this.send(proposalno, known.spcflag, known.reason);
      ShowDialogPage.showSelectPayment((payment, reason) =>
        this.run(() => this.send(proposalno, payment, payment === '2' ? reason : '')),
      );
    });

  /** A draft may lack what the underwriters need; one that can't be changed here goes as it is. */
  private async isComplete(row: Content): Promise<boolean> {
    const proposal = await ProposalQueries.queryProposalQueryDetailReq(row.proposalno ?? '');
    if (!proposal.tmainQueryDetailRespDto) return false;
    const problem = await personsProblem(proposal);
    const isLocked = problem && (proposal.appModifyFlag === '0' || (await needsDesktop(row)));
    if (!problem || isLocked) return this.mayPayAll(row, proposal);
    Alert(`${problem}后再提交核保`);
    return false;
  }

  /** Drafts of earlier releases may lack the subsidies of their risk. */
  private async mayPayAll(row: Content, proposal: ProposalSaveReq): Promise<boolean> {
    const { selfinsurancepremium, sumpremium } = row;
    const paysAll = sumpremium && selfinsurancepremium === sumpremium;
    if (!paysAll || !(await lacksSubsidies(proposal))) return true;
    return userAgrees('该投保单没有补贴信息，保费将全部由农户自缴，确定提交核保吗？');
  }

  private async send(
    proposalno: string | null,
    spcflag: string | null = null,
    reason: string | null = null,
  ): Promise<void> {
    await submitProposal({ proposalno, spcflag, reason });
    this.pending.reload();
  }
}
