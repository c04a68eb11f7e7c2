import {
  eventBus,
  NotesVerificationItemEvent,
  NotesVertificationEvent,
} from '@/controller/event/event_declaration';
import { AuthService } from '@/controller/session/auth_service';
import { SaveIssueCodeReq } from '@/model/workbench/policyTasks/issue_code';
import {
  type Content,
  QueryListToVerificationReq,
} from '@/model/workbench/policyTasks/notes_verification_list';
import { GetReadrecordReq } from '@/model/workbench/policyTasks/read_record';
import { BaseState } from '@/provider/base_state';
import { Api } from '@/services/api/api';
import { isPage } from '@/services/api/report_failure';
import { NotesVerificationService } from '@/services/workbench/policyTasks/notes_verification_service';
import { Alert } from '@/utils/alert';
import { oneAtATime } from '@/utils/one_at_a_time';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { criteriaOf, type VerificationFilter } from './notes_verification_main_state';

export interface VerificationList {
  filter: VerificationFilter;
  /** "0" for the proposals without a message yet, "1" for the others. */
  sendflag: string;
  /** The numbers of the ticked proposals. */
  selected: string[];
}

export class NotesVertificationItemPageState extends BaseState<VerificationList> {
  /** The codes as they were typed. */
  readonly codes = new WeakMap<Content, string>();
  readonly list = new PagedRows({
    search: () => ({ ...this.props.filter }),
    fetch: (page, filter) => this.load(page, filter),
    isLast: ({ rows }) => rows.length === 0,
  });
  private readonly oneAtATime = oneAtATime();
  private isNew = true;

  override initState(): void {
    this.subscriptions.add(eventBus.on(NotesVertificationEvent, () => this.list.reload()));
  }

  private async load(pageNum: number, filter: VerificationFilter) {
    if (this.isNew) {
      this.isNew = false;
      filter.comcode = (await AuthService.getUserInfo()).comCode ?? '';
    }
    const { sendflag } = this.props;
    const reply = await NotesVerificationService.queryListToVerification(
      QueryListToVerificationReq.with({
        ...criteriaOf(filter),
        pageNum,
        pageSize: 10,
        sendflag,
      }),
    );
    const rows = reply?.queryListToVerificationDtos?.content ?? [];
    if (!reply) Alert('网络异常');
    return isPage(Api.QUERY_LIST_TO_VERIFICATION, reply, rows) ? { rows } : null;
  }

  select({ proposalno }: Content, isSelected: boolean): void {
    eventBus.fire(new NotesVerificationItemEvent(proposalno ?? '', isSelected));
  }

  verify = (proposal: Content): Promise<void> =>
    this.oneAtATime(async () => {
      const { appliidentifynumber, applimobile, proposalno } = proposal;
      const request = SaveIssueCodeReq.with({
        appliidentifynumber: appliidentifynumber ?? '',
        applimobile: applimobile ?? '',
        issuecode: this.codes.get(proposal) ?? '',
        proposalno: proposalno ?? '',
      });
      Alert((await NotesVerificationService.saveIssueCode(request))?.rtnMsg);
    });

  /** Shows which kinds of documents the policyholder has read. */
  readDocuments = (
    { proposalno }: Content,
    show: (types: (string | null)[]) => Promise<void>,
  ): Promise<void> =>
    this.oneAtATime(async () => {
      const request = GetReadrecordReq.with({ proposalno: proposalno ?? '' });
      const reply = await NotesVerificationService.getReadRecord(request);
      await show(reply?.ResponseMaterialDto?.map(({ eletype }) => eletype) ?? []);
    });
}
