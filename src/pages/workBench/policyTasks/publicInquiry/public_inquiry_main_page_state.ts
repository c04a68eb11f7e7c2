import { underOverlay } from '@/controller/event/loading_event';
import {
  type Content,
  PublicInquiryListReq,
} from '@/model/workbench/policyTasks/public_inquiry_list';
import type { CiagrpublicityquestionDtoList } from '@/model/workbench/policyTasks/publicity';
import { ScreenState } from '@/provider/screen_state';
import { PublicInquiryService } from '@/services/workbench/policyTasks/public_inquiry_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { DateUtil } from '@/utils/date_util';
import { oneAtATime } from '@/utils/one_at_a_time';
import { answerTo } from '@/widgets/base/answer_to';
import { showTitledDialog } from '@/widgets/base/titled_dialog';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { RecordFields } from '@/widgets/pickers/record_fields';

const emptyFilter = () => ({
  proposalno: '',
  applicode: '',
  appliname: '',
  insuredcode: '',
  insuredname: '',
  startdatestart: '',
  startdateend: '',
  enddatestart: '',
  enddateend: '',
});

type Filter = ReturnType<typeof emptyFilter>;

/** Each needs the other one of its pair. */
const days = {
  startdatestart: '起保开始时间',
  startdateend: '起保结束时间',
  enddatestart: '终保开始时间',
  enddateend: '终保结束时间',
};

const pairs = [
  ['startdatestart', 'startdateend'],
  ['enddatestart', 'enddateend'],
] as const;

/** How far back policies begin that are listed without a filter. */
const recentDays = 15;

export class PublicInquiryMainPageState extends ScreenState {
  filter = emptyFilter();
  readonly fields = new RecordFields(
    () => this.filter,
    () => this.setState(),
  );
  readonly list = new PagedRows({
    search: () => ({ ...this.filter }),
    fetch: (page, filter) => this.getPageInfo(page, filter),
    isLast: ({ rows }) => rows.length === 0,
  });

  private readonly oneAtATime = oneAtATime();

  /** Half a period is refused, and the rows stay. */
  search = (): void => {
    const missing = missingDay(this.filter);
    if (missing) Alert(`请选择${missing}`);
    else this.list.reload();
  };

  private async getPageInfo(pageNum: number, filter: Filter) {
    const request = PublicInquiryListReq.with({
      ...filter,
      startdatestart: filter.startdatestart || DateUtil.inDays(-recentDays),
      pageNum,
      pageSize: 10,
    });
    const reply = await PublicInquiryService.publicInquiryListQuery(request);
    return reply && { rows: reply.publicityQueryListRespDtoPageInfo?.content ?? [], filter };
  }

  reset(): void {
    this.filter = emptyFilter();
    this.setState();
  }

  /** Starts a publicity, and asks before it starts one once more. */
  publicInquiryHandle = (proposal: Content): Promise<void> =>
    this.oneAtATime(async () => {
      if (!(await underOverlay(() => this.renew(proposal)))) return;
      const number = proposal.proposalno ?? '';
      if (proposal.status === '0') {
        const text = `投保单号码:${number}\n已申请公示成功，是否再次发起公示申请？`;
        // It closes first: after a lost answer the next attempt has to be confirmed, too.
        const isMeant = await answerTo((yes) =>
          showTitledDialog('发起公示', text, { confirm: yes }),
        );
        if (isMeant) await this.submitAgain(number);
        return;
      }
      const reply = await PublicInquiryService.submitPublicity(number);
      if (!reply) return Alert('网络异常');
      await showTitledDialog('上传结果', reply.rtnMsg);
      if (reply.rtnCode === '0000') this.list.reload();
    });

  /** Reads a row again: an attempt without an answer, or a colleague, may have started the publicity. */
  private async renew(proposal: Content): Promise<boolean> {
    const { proposalno } = proposal;
    const page = await this.getPageInfo(0, {
      ...this.list.latest!.filter,
      proposalno: proposalno ?? '',
    });
    const now = page?.rows.find((row) => row.proposalno === proposalno);
    if (now) this.list.redraw(assign(proposal, now));
    return page !== null;
  }

  private async submitAgain(proposalno: string): Promise<void> {
    const reply = await PublicInquiryService.submitPublicity(proposalno);
    if (!reply) return void Alert('网络异常');
    const isStarted = reply.rtnCode === '0000';
    if (reply.rtnMsg || !isStarted) Alert(reply.rtnMsg);
    if (isStarted) this.list.reload();
  }

  /** Shows the objections against a publicity, unless they can't be had. */
  objectionInquiry = (
    { publicitynumber }: Content,
    show: (objections: CiagrpublicityquestionDtoList[]) => Promise<void>,
  ): Promise<void> =>
    this.oneAtATime(async () => {
      const reply = await PublicInquiryService.publicObjectionQuery(publicitynumber ?? '');
      if (!reply) return Alert('网络异常');
      await show(reply.ciagrpublicityquestionDtoList ?? []);
    });
}

/** The name of the day that a half-chosen period lacks. */
function missingDay(filter: Filter): string | undefined {
  for (const [from, to] of pairs) {
    if (filter[from] && !filter[to]) return days[to];
    if (filter[to] && !filter[from]) return days[from];
  }
}
