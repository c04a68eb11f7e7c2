import {
  type Content,
  InsureManageReq,
} from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { QueryProposalMainDetailService } from '@/services/workbench/policyTasks/query_proposal_main_detail_service';
import { PagedRows } from '@/widgets/controls/paged_rows';

const pageSize = 10;

interface ProposalPage {
  rows: Content[];
}

/** The proposals that a search finds. They are loaded once the user wants them. */
export const proposalRows = (search: () => InsureManageReq) =>
  new PagedRows<ProposalPage, InsureManageReq>({
    search,
    fetch: async (pageNum, asked) => {
      const request = InsureManageReq.with({ ...asked, pageNum, pageSize });
      const reply = await QueryProposalMainDetailService.queryInsureManageReq(request);
      return reply && { rows: reply.appQueryProposalBaseInfolist?.content ?? [] };
    },
    // The first page never ends the list.
    isLast: ({ rows }, isFirst) => !isFirst && rows.length < pageSize,
    endText: '没有更多数据了!',
    keyOf: ({ proposalno }) => proposalno,
    loadsAtOnce: false,
  });
