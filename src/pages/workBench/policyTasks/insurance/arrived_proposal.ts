import { InsureManageReq } from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { QueryProposalMainDetailService } from '@/services/workbench/policyTasks/query_proposal_main_detail_service';
import { findArrived } from '@/widgets/base/find_arrived';
import type { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import { type ProposalEditor, ProposalEntries } from './steps/proposal_editor';

/**
 * Lets the next save of a new proposal change the one that an earlier save without an answer has made.
 * False when it can't be told yet whether there is one.
 */
export async function takeArrived(
  editor: ProposalEditor,
  entries: UnsavedEntries,
): Promise<boolean> {
  const { proposal, isStored } = editor;
  const main = proposal.tmainQueryDetailRespDto!;
  const sent = entries.unanswered(ProposalEntries);
  // A temporary one gets its final number by a save.
  if (!sent || (isStored && !main.proposalno?.startsWith('T'))) return true;
  const { riskcode, sumpremium, startdate } = sent.proposal!.tmainQueryDetailRespDto!;
  const participation = sent.households![0]!.customerName;
  const request = { participation, riskcode, querystatus: '0', pageNum: 0, pageSize: 10 };
  const twin = await findArrived({
    kind: '投保单',
    facts: '被保人、险种和保费',
    query: async () => {
      const query = InsureManageReq.with(request);
      const reply = await QueryProposalMainDetailService.queryInsureManageReq(query);
      const rows = reply && (reply.appQueryProposalBaseInfolist?.content ?? []);
      // Under its old number it is still to be saved.
      const isThere = rows?.some(({ proposalno }) => isStored && proposalno === main.proposalno);
      return isThere ? [] : rows;
    },
    isTwin: (row) => row.sumpremium === sumpremium && row.startdate === startdate,
    numberOf: ({ proposalno }) => proposalno,
  });
  if (twin) {
    main.proposalno = await PhotoUpload.renumber(main.proposalno, async () => twin.proposalno);
    proposal.doType = '2';
    editor.isStored = true;
  }
  return twin !== null;
}
