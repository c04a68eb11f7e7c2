import { RouterUtil } from '@/controller/router/router_util';
import { QueryDictionaryReq, Result } from '@/model/common/query_dictionary_resp';
import {
  type CompensateContent,
  CompensateListQueryReq,
} from '@/model/workbench/claimTasks/compensate_list_query';
import { TemplateCodeReqDto } from '@/model/workbench/policyTasks/risk';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { QueryCompensateListService } from '@/services/workbench/claimTasks/query_compensate_list_service';
import { InsuranceListService } from '@/services/workbench/policyTasks/insurance_list_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { DateFormat, DateUtil } from '@/utils/date_util';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { RecordFields } from '@/widgets/pickers/record_fields';

/** The status of the claims under each tab. */
export const tabs = { 处理中: '0', 已完成: '1', 已注销: '2' };

/** The periods of the filter, in months; those of the last one are chosen day by day. */
export const periods = { 本月: 1, 本季度: 3, 半年: 6, 一年: 12, 自定义: null };

type Period = keyof typeof periods;

interface ClaimPage {
  rows: CompensateContent[];
}

const nothing = {
  classcode: '',
  riskcode: '',
  policyno: '',
  registno: '',
  insuredname: '',
  reportdatestart: '',
  reportdateend: '',
};

export class CompensateQueryMainPageState extends ScreenState {
  tab = 0;
  /** How many claims there are under each tab. */
  counts = [0, 0, 0];
  readonly query = CompensateListQueryReq.with(nothing);
  readonly fields = new RecordFields(
    () => this.query,
    () => this.setState(),
  );
  period: Period | null = '半年';
  /** The chosen class of insurance; its upper code tells whose risks there are to choose from. */
  private riskClass: Result | null = null;
  private risk: Result | null = null;
  private asked = 0;
  readonly lists = Object.values(tabs).map((status) => this.listOf(status));

  private listOf(nodestatus: string) {
    return new PagedRows({
      search: () => ({ ...this.query, ...this.days }),
      fetch: (pageNum, query) =>
        this.load(CompensateListQueryReq.with({ ...query, nodestatus, pageNum })),
      isLast: ({ rows }) => rows.length === 0,
      // The others load when they are chosen, not already when a swipe brings them into view.
      loadsAtOnce: nodestatus === tabs.处理中,
    });
  }

  private async load(request: CompensateListQueryReq): Promise<ClaimPage | null> {
    const question = ++this.asked;
    const reply = await QueryCompensateListService.queryCompensateList(request);
    if (!reply) return null;
    const rows = reply.pageInfo?.content ?? [];
    const counts = [reply.countDeal, reply.countDone, reply.countCancle].map((count) => count ?? 0);
    // All rows are drawn again with the tabs.
    if (question === this.asked && String(counts) !== String(this.counts)) {
      this.counts = counts;
      this.setState();
    }
    return { rows };
  }

  /** The filter may have changed since the tab was last in view. */
  select(tab: number): void {
    this.tab = tab;
    this.setState();
    this.reload();
  }

  reload(): void {
    this.lists[this.tab].reload();
  }

  open({ policyno, registno, claimno, compensateno }: CompensateContent): void {
    RouterUtil.navigateWithMap('/compensateDetails/', {
      policyno,
      registno,
      claimno,
      compensateno,
      ProviderModel: 'compensate_model',
    });
  }

  /** Those of the user's own are cleared. */
  choosePeriod(period: Period): void {
    this.period = period;
    assign(this.query, { reportdatestart: '', reportdateend: '' });
    this.setState();
  }

  /** The days of a period that ends today, whichever day that is by now. */
  private get days() {
    const months = this.period && periods[this.period];
    if (!months) return {};
    const today = new Date();
    const first = new Date(today.getFullYear(), today.getMonth() - months, today.getDate());
    return { reportdatestart: dayOf(first), reportdateend: dayOf(today) };
  }

  reset(): void {
    assign(this.query, nothing);
    this.period = null;
    this.riskClass = null;
    this.risk = null;
    this.setState();
  }

  /** Classes that share a template share their risks. */
  get riskClassRow() {
    return this.fields.pick(this.riskClass?.codecname ?? '', async (change) => {
      const request = QueryDictionaryReq.with({ codeType: 'ClassCodeType' });
      const sourceList = await DataDictionaryService.getDataDictionaryByCodetype(request);
      const choose = (chosen: Result) => {
        const isOther = (chosen.upperCode ?? '') !== (this.riskClass?.upperCode ?? '');
        if (isOther) this.risk = null;
        this.riskClass = chosen;
        change({ classcode: chosen.codeCode ?? '', ...(isOther && { riskcode: '' }) });
      };
      await CupertinoPick.dropSingleSelect(choose, { sourceList, initCode: this.query.classcode });
    });
  }

  get riskRow() {
    return this.fields.pick(this.risk?.codecname ?? '', async (change) => {
      const templatecode = this.riskClass?.upperCode;
      if (!templatecode) return Alert('请先选择险种大类！');
      const request = TemplateCodeReqDto.with({ templatecode });
      const risks = await InsuranceListService.getRisk(request, { showLoading: true });
      if (!risks) return;
      if (risks.length === 0) return Alert('未查询到险种');
      const choose = (chosen: Result) => {
        this.risk = chosen;
        change({ riskcode: chosen.codeCode ?? '' });
      };
      const sourceList = risks.map(({ riskcode, riskcname }) =>
        Result.with({ codeCode: riskcode, codecname: riskcname }),
      );
      await CupertinoPick.dropSingleSelect(choose, { sourceList, initCode: this.query.riskcode });
    });
  }
}

const dayOf = (date: Date) => DateUtil.getDateStrByDateTime(date, DateFormat.YEAR_MONTH_DAY);
