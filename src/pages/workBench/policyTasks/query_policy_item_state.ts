import { CommonTools } from '@/controller/event/common_tools';
import { eventBus, QueryPolicyItemWidgetEvent } from '@/controller/event/event_declaration';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import {
  type Content,
  QueryPolicyListReq,
  type QueryPolicyListResp,
} from '@/model/workbench/policyTasks/query_policy_list';
import { BaseState } from '@/provider/base_state';
import { QueryPolicyService } from '@/services/workbench/policyTasks/query_policy_service';
import { assign } from '@/utils/assign';
import { PagedRows } from '@/widgets/controls/paged_rows';

export interface PolicyTab {
  /** "0" all, "1" planting, "2" breeding, "3" forest insurance. */
  code: string;
  /** What to search for until the screen asks for something else. */
  keyword: string;
}

export class QueryPolicyItemState extends BaseState<PolicyTab> {
  private search = { participation: this.props.keyword, appliName: '' };
  private told?: QueryPolicyListResp;
  readonly list = new PagedRows({
    search: () => ({ ...this.search }),
    fetch: (pageNum, search) => this.getPolicyList(pageNum, search),
    isLast: ({ rows }) => rows.length === 0,
  });

  override initState(): void {
    this.subscriptions.add(
      CommonTools.mapStream.listen((search) => {
        assign(this.search, search);
        this.list.reload();
      }),
    );
    this.subscriptions.add(this.list.addListener(() => this.tellCounts()));
  }

  private async getPolicyList(pageNum: number, search: Partial<QueryPolicyListReq>) {
    const { comCode } = await AuthService.getUserInfo();
    const request = QueryPolicyListReq.with({
      ...search,
      pageNum,
      pageSize: 10,
      querytype: this.props.code,
      comCode,
    });
    const reply = await QueryPolicyService.queryPolicyListInfo(request);
    return reply && { rows: reply.appQueryPolicyBaseInfolist?.content ?? [], reply };
  }

  private tellCounts(): void {
    const reply = this.list.latest?.reply;
    if (!reply || reply === this.told) return;
    this.told = reply;
    const { sumcount, t01count, t02count, t03count } = reply;
    const counts = [sumcount, t01count, t02count, t03count].map(String);
    eventBus.fire(new QueryPolicyItemWidgetEvent(...(counts as [string, string, string, string])));
  }

  open({ policyno }: Content): void {
    RouterUtil.navigateWithMap('/proposalDetail/', { policyno });
  }
}
