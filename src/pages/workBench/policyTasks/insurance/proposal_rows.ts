import {
  type Content,
  InsureManageReq,
} from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { QueryProposalMainDetailService } from '@/services/workbench/policyTasks/query_proposal_main_detail_service';
import { PagedRows } from '@/widgets/controls/paged_rows';

const pageSize = 10;

interface ProposalPage {
  rows: Content[];
  /** What it was asked with. */
  request: InsureManageReq;
}

/** The proposals that a search finds. They are loaded once the user wants them. */
export function proposalRows(search: () => InsureManageReq): PagedRows<ProposalPage> {
  const list: PagedRows<ProposalPage> = new PagedRows({
    fetch: async (pageNum) => {
      const present = search();
      // Further rows belong to the search that found the first ones.
      const asked = pageNum > 0 ? list.latest!.request : present;
      const request = InsureManageReq.with({ ...asked, pageNum, pageSize });
      const reply = await QueryProposalMainDetailService.queryInsureManageReq(request);
      return reply && { rows: reply.appQueryProposalBaseInfolist?.content ?? [], request };
    },
    // The first page never ends the list.
    isLast: ({ rows, request }) => request.pageNum! > 0 && rows.length < pageSize,
    endText: '没有更多数据了!',
    keyOf: ({ proposalno }) => proposalno,
    loadsAtOnce: false,
  });
  return list;
}
