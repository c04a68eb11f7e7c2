import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { interceptBack } from '@/platform/back_button';
import type { Unread } from '@/services/api/report_failure';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { assign } from '@/utils/assign';
import { oneAtATime } from '@/utils/one_at_a_time';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { EditorState } from '@/widgets/editors/editor_state';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { renewHouseholds } from '../customer/corrected_household';
import { openProposalImages } from '../underwriting/open_proposal_images';
import { takeArrived, takeOverDraft } from './arrived_proposal';
import { loadProposal, type OpenedProposal } from './load_proposal';
import { openProposalMap, reserveNumber } from './proposal_map';
import { saveProposal } from './save_proposal';
import { paymentOf } from './shown_proposal';
import { ProposalEditor, ProposalEntries } from './steps/proposal_editor';
import { submitProposal } from './submit_proposal';

export const steps = ['基础信息', '人员信息', '主险信息', '补贴信息', '缴费计划', '特约信息'];

/** One for which there is nothing to load. */
export interface NewProposal {
  opened: OpenedProposal;
  entries: UnsavedEntries<ProposalEntries>;
}

/** What nobody enters. */
type Notes = 'isStored' | 'step' | 'firstEdit' | 'takeStoredHouseholds';

export class InsuranceDetailPageState extends EditorState<
  ProposalEditor,
  Omit<ProposalEditor, Notes>,
  NewProposal | undefined
> {
  step = 0;
  /** There once the number of the proposal is known. */
  protected entries!: UnsavedEntries<ProposalEntries>;
  private readonly run = oneAtATime();
  private hasSaved = false;

  get editor() {
    return this.answer;
  }

  override initState(): void {
    // A back press too many would lose what was entered: only the editor's own buttons close it.
    const releaseBack = interceptBack(() => {});
    this.route.closed.then(releaseBack);
    if (!this.props) return void super.initState();
    const { opened, entries } = this.props;
    this.answer = this.editorOf(copyOf(opened));
    this.entries = entries;
    entries.follow(this.answer);
    this.setState();
  }

  override dispose(): void {
    // The guide goes on with those that it has given.
    if (this.entries !== this.props?.entries) this.entries?.close();
  }

  get title(): string {
    const kind = this.route.map.policyno ? '保单' : '投保单';
    return kind + (this.canEdit ? '制作' : '详情');
  }

  get canEdit(): boolean {
    const { canEdit, policyno } = this.route.map;
    return this.editor ? this.editor.proposal.canEdit !== false : canEdit !== false && !policyno;
  }

  protected formOf(editor: ProposalEditor) {
    return editor.proposal.canEdit !== false ? editor : null;
  }

  protected async read(unread?: Unread): Promise<ProposalEditor | null> {
    const proposalno = this.answer?.proposal.tmainQueryDetailRespDto?.proposalno;
    const address = proposalno ? { proposalno, canEdit: true } : this.route.map;
    const opened = await loadProposal(address, unread);
    return opened && this.editorOf(opened);
  }

  private editorOf(opened: OpenedProposal): ProposalEditor {
    const { proposal, households } = opened;
    const editor = new ProposalEditor(proposal, households, () => this.setState());
    return opened instanceof ProposalEntries
      ? assign(editor, opened as Partial<ProposalEditor>)
      : editor;
  }

  /** Offers what was entered into a stored proposal and not saved, and keeps what is entered now. */
  protected override async keepEntries(editor: ProposalEditor): Promise<void> {
    if (!this.formOf(editor)) return;
    const main = editor.proposal.tmainQueryDetailRespDto!;
    const { proposalno } = main;
    const form = proposalno ? 'proposal' : `proposalCopyOf${this.route.map.proposalno}`;
    await takeOverDraft(editor);
    this.entries = new UnsavedEntries(ProposalEntries, form, proposalno);
    await this.entries.open(editor, proposalno ? (unread) => this.read(unread) : undefined);
    // A save has just done so.
    if (!this.hasSaved) await renewHouseholds(editor.households);
    // What was entered into a draft may bring its temporary number back.
    if (proposalno) editor.proposal.tmainQueryDetailRespDto!.proposalno = proposalno;
  }

  goTo = (step: number): void => {
    if (step < 0 || step > Math.max(this.step, this.editor!.proposal.maxStep)) return;
    this.step = step;
    this.setState();
  };

  /** Leads on, and saves from the last step. */
  next = () =>
    this.run(async () => {
      const { proposal, step } = this.editor!;
      const next = this.step + 1;
      if (!(await step!.check())) return;
      if (next < steps.length) {
        proposal.maxStep = Math.max(proposal.maxStep, next);
        this.goTo(next);
      } else await this.save(true);
    });

  saveDraft = () => this.run(() => this.save(false));

  private async save(isForGood: boolean): Promise<void> {
    const editor = this.editor!;
    const { proposal } = editor;
    const entries = this.entries!;
    if (!(await takeArrived(editor, entries))) return;
    const isSaved = await underOverlay(() => saveProposal(editor, entries, isForGood));
    // Something may have been brought up to date.
    this.setState();
    if (!isSaved) return;
    this.hasSaved = true;
    // From now on it has a number. What the gateway tells of it is no entry into a new one.
    entries.close();
    // The proposal is saved, whatever becomes of this question.
    const config =
      isForGood && ProposalService.checkConfigForAgrInsurance(proposal).catch(() => false);
    // Whoever isn't taken by the underwriters goes on here.
    if (isForGood) await editor.takeStoredHouseholds();
    await this.keepEntries(editor);
    this.entries.noteSaved();
    const number = proposal.tmainQueryDetailRespDto!.proposalno ?? '';
    if (!isForGood) {
      ShowDialogPage.showCommonDialog(`暂存成功，暂存单号:${number}`, this.close, {
        cancel: this.close,
      });
      return;
    }
    const needsMessage = await config;
    ShowDialogPage.alert(`保存成功，是否提交核保?\n投保单号：${number}`, this.submit, {
      leftTitle: needsMessage ? '短信验证' : '取消',
      rightTitle: '提交核保',
      cancelCallback: () => {
        this.close();
        if (needsMessage) RouterUtil.navigateTo('/notesVerification/');
      },
    });
  }

  private submit = () =>
    this.run(async () => {
      const { proposal } = this.editor!;
      const { proposalno } = proposal.tmainQueryDetailRespDto!;
      let isRefused = false;
      try {
        isRefused = !(await submitProposal({ proposalno, ...paymentOf(proposal) }));
      } finally {
        // Without an answer, the list tells whether the underwriters have it.
        if (!isRefused) RouterUtil.popRefresh();
      }
    });

  /** Lets the list beneath reload after a save. */
  close = (): void => RouterUtil.pop(this.hasSaved || undefined);

  askForMore(): void {
    ShowDialogPage.moreFunction(
      (index) =>
        this.run(async () => {
          // Plots and photos are kept under the number.
          if (!(await takeArrived(this.editor!, this.entries!))) return;
          if (!(await reserveNumber(this.editor!))) return;
          await (index === 0 ? this.openMap() : this.openImages());
        }),
      { titles: ['绘制地块', '影像资料'] },
    );
  }

  openMap = () => openProposalMap(this.editor!);

  openImages = () =>
    openProposalImages({
      proposalno: this.editor!.proposal.tmainQueryDetailRespDto!.proposalno ?? '',
      canEdit: this.canEdit,
    });
}

/** What the editor changes, the guide beneath it keeps as it was. */
function copyOf(opened: OpenedProposal): OpenedProposal {
  // Those that come from an earlier page are nobody else's.
  if (opened instanceof ProposalEntries) return opened;
  const { proposal, households } = opened;
  const json = JSON.parse(JSON.stringify(proposal));
  // Persons remember whom they were taken from, which isn't in their JSON.
  const { tappliQueryDetailjRespDtos, tinsuredQueryDetailjRespDtos } =
    ProposalSaveReq.revive<ProposalSaveReq>(structuredClone(proposal));
  return {
    proposal: assign(ProposalSaveReq.fromJson(json), {
      canEdit: true,
      householdChanged: true,
      tappliQueryDetailjRespDtos,
      tinsuredQueryDetailjRespDtos,
    }),
    households: households.map((household) =>
      CustomerListRespDto.revive<CustomerListRespDto>(structuredClone(household)),
    ),
  };
}
