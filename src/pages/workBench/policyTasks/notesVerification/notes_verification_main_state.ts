import {
  eventBus,
  NotesVerificationItemEvent,
  NotesVertificationEvent,
} from '@/controller/event/event_declaration';
import { AuthService } from '@/controller/session/auth_service';
import { GetIssueCodeDtos, GetIssueCodeReq } from '@/model/workbench/policyTasks/issue_code';
import { QueryListToVerificationReq } from '@/model/workbench/policyTasks/notes_verification_list';
import { HttpError } from '@/platform/http';
import { BaseState } from '@/provider/base_state';
import { NotesVerificationService } from '@/services/workbench/policyTasks/notes_verification_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { oneAtATime } from '@/utils/one_at_a_time';
import { showTitledDialog } from '@/widgets/base/titled_dialog';
import { RecordFields } from '@/widgets/pickers/record_fields';

const emptyFilter = () => ({
  proposalno: '',
  appliname: '',
  comcode: '',
  comname: '',
  startdatebegin: '',
  startdateend: '',
  sendstatus: '',
  sendstatusname: '',
});

export type VerificationFilter = ReturnType<typeof emptyFilter>;

/** What the gateway looks for; the names are for the user. */
export const criteriaOf = ({ comname, sendstatusname, ...criteria }: VerificationFilter) =>
  criteria;

/** "0" sends codes to the policyholders alone, "1" to the households too. */
type CheckFlag = '0' | '1';

export class NotesVerificationMainPageState extends BaseState {
  tab = 0;
  filter = emptyFilter();
  readonly fields = new RecordFields(
    () => this.filter,
    () => this.setState(),
  );
  checkflag: CheckFlag = '0';
  /** The ticked proposals of both tabs, in the order in which they were ticked. */
  selected: string[] = [];

  private readonly oneAtATime = oneAtATime();

  override async initState(): Promise<void> {
    this.subscriptions.add(eventBus.on(NotesVerificationItemEvent, (item) => this.select(item)));
    const { comCode, comName } = await AuthService.getUserInfo();
    assign(this.filter, { comcode: comCode ?? '', comname: comName ?? '' });
    await this.query();
  }

  private select({ proposalno, selected }: NotesVerificationItemEvent): void {
    const others = this.selected.filter((other) => other !== proposalno);
    if (!selected) this.selected = others;
    else if (others.length === this.selected.length) this.selected = [...others, proposalno];
    this.setState();
  }

  private clearSelection(): void {
    this.selected = [];
    this.setState();
  }

  /** What the filter finds is chosen from anew. */
  private async query(): Promise<void> {
    this.clearSelection();
    const request = QueryListToVerificationReq.with({
      ...criteriaOf(this.filter),
      pageNum: 0,
      pageSize: 10,
    });
    const reply = await NotesVerificationService.queryListToVerification(request);
    if (reply?.rtnCode !== '0000') Alert(reply ? reply.rtnMsg : '网络异常');
  }

  showTab(tab: number): void {
    this.tab = tab;
    this.setState();
  }

  setCheckflag = (checkflag: CheckFlag): void => {
    this.checkflag = checkflag;
    this.setState();
  };

  search(): Promise<void> {
    eventBus.fire(new NotesVertificationEvent());
    return this.query();
  }

  reset(): void {
    this.filter = emptyFilter();
    this.clearSelection();
    eventBus.fire(new NotesVertificationEvent());
  }

  sendMessage = (): Promise<void> => this.oneAtATime(() => this.send());

  private async send(): Promise<void> {
    const { selected, checkflag } = this;
    if (selected.length === 0) return void Alert('请选中需要发送的投保单');
    if (selected.length > 1 && checkflag === '1') {
      return void Alert('选择同时发送分户时只能选中一条投保单！');
    }
    const getIssueCodeDtos = selected.map((proposalno) => GetIssueCodeDtos.with({ proposalno }));
    const request = GetIssueCodeReq.with({ checkflag, getIssueCodeDtos });
    const reply = await NotesVerificationService.getIssueCode(request).catch((error) => {
      // Messages may have gone out: who still needs one is chosen anew.
      if (error instanceof HttpError && error.isUnanswered) this.clearSelection();
      throw error;
    });
    if (reply?.rtnCode !== '0000') return void Alert(reply ? reply.rtnMsg : '网络异常');

    const results = reply.getIssueCodeResultDtos ?? [];
    const refused = results.filter(({ rtnCode }) => rtnCode && rtnCode !== '0000');
    const isSent =
      results.length > refused.length ||
      selected.some((number) => refused.every(({ proposalno }) => proposalno !== number));
    await showTitledDialog(
      isSent ? '发送成功' : '发送失败',
      refused.map(({ proposalno, rtnMsg }) => `${proposalno}：${rtnMsg || '服务异常!'}`).join('\n'),
    );
    if (!isSent) return;
    await this.search();
  }
}
