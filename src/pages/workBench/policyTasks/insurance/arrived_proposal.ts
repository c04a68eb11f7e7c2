import { underOverlay } from '@/controller/event/loading_event';
import { InsureManageReq } from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { QueryProposalMainDetailService } from '@/services/workbench/policyTasks/query_proposal_main_detail_service';
import type { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import { isKnownAgain } from '../is_known_again';
import { type ProposalEditor, ProposalEntries } from './steps/proposal_editor';

/**
 * A save of a new proposal whose answer got lost may have arrived, and the next one would make the
 * proposal twice. So this looks for it; where the user knows it again, the next save changes it.
 * False when that can't be told yet.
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
  const reply = await underOverlay(() =>
    QueryProposalMainDetailService.queryInsureManageReq(InsureManageReq.with(request)),
  );
  if (!reply) return false;
  const rows = reply.appQueryProposalBaseInfolist?.content ?? [];
  const twin = rows.find((row) => row.sumpremium === sumpremium && row.startdate === startdate);
  const isThere = rows.some(({ proposalno }) => isStored && proposalno === main.proposalno);
  if (!twin || isThere) return true;
  const isSame = await isKnownAgain({
    kind: '投保单',
    facts: '被保人、险种和保费',
    number: twin.proposalno,
  });
  if (isSame) {
    main.proposalno = await PhotoUpload.renumber(main.proposalno, async () => twin.proposalno);
    proposal.doType = '2';
    editor.isStored = true;
  }
  return isSame !== null;
}
