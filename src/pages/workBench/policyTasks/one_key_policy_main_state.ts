import { RouterUtil } from '@/controller/router/router_util';
import { type Content, OneClickRenewalReq } from '@/model/workbench/policyTasks/one_click_renewal';
import { BaseState } from '@/provider/base_state';
import { QueryPolicyService } from '@/services/workbench/policyTasks/query_policy_service';
import { Alert } from '@/utils/alert';
import { PagedRows } from '@/widgets/controls/paged_rows';

export class OneKeyPolicyMainPageState extends BaseState {
  /** What stands in the search line; the list asks for it when it starts over. */
  text = '';
  readonly list = new PagedRows({
    search: () => this.text,
    fetch: (pageNum, participation) => this.load(pageNum, participation),
    isLast: ({ rows }) => rows.length === 0,
  });

  /** A policy that has been renewed leaves the list. */
  override initState(): void {
    this.reloadAfterChanges(() => this.list.reload());
  }

  private async load(pageNum: number, participation: string) {
    const request = OneClickRenewalReq.with({ pageNum, pageSize: 10, participation });
    const reply = await QueryPolicyService.queryOneKeyPolicyListInfo(request);
    if (!reply) return null;
    const page = reply.appQueryPolicyBaseInfolist;
    if (!page && pageNum > 0) Alert('没有更多数据了');
    return { rows: page?.content ?? [] };
  }

  showDetail({ policyno }: Content): void {
    RouterUtil.navigateWithParameter('/policyInfoDetail/', policyno ?? '');
  }

  renew({ policyno }: Content): void {
    RouterUtil.navigateWithMap('/insureGuide/', { policyno });
  }
}
