// What became of a proposal whose save wasn't answered: the gateway may have it under a new number.
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import {
  type Content,
  InsureManageReq,
} from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { isDraft, type PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import type { Reading } from '@/services/api/report_failure';
import { QueryProposalMainDetailService } from '@/services/workbench/policyTasks/query_proposal_main_detail_service';
import { Alert } from '@/utils/alert';
import { areSimilar } from '@/utils/merge_changes';
import { findArrived } from '@/widgets/editors/find_arrived';
import { renumberEntries, unansweredSaves } from '@/widgets/editors/kept_entries';
import type { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import { loadHouseholds, type OpenedProposal } from './load_proposal';
import { applicantOf } from './proposal_persons';
import { type ProposalEditor, ProposalEntries } from './steps/proposal_editor';

/**
 * Lets the next save change the proposal that an earlier one without an answer has made, if the user finds it to be
 * the same. False, after a message, when that can't be told yet.
 */
export async function takeArrived(
  editor: ProposalEditor,
  entries: UnsavedEntries<ProposalEntries>,
): Promise<boolean> {
  const { proposal, isStored } = editor;
  const main = proposal.tmainQueryDetailRespDto!;
  const sent = entries.unanswered(editor) as OpenedProposal | null;
  if (!sent || (isStored && !isDraft(main.proposalno))) return true;
  if (isStored && (await find({ participation: main.proposalno }))?.length) return true;
  const twin = await findArrived({
    kind: '投保单',
    facts: '被保人、险种和保费',
    query: (reading) => findLike(sent, reading),
    isTwin: ({ proposalno }) => !isStored || !isDraft(proposalno),
    numberOf: ({ proposalno }) => proposalno,
    otherwise: isStored ? '核对列表' : '另存新单',
  });
  if (twin) {
    main.proposalno = await PhotoUpload.renumber(main.proposalno, async () => twin.proposalno);
    proposal.doType = '2';
    editor.isStored = true;
  } else if (twin === undefined && isStored) {
    Alert(`暂存单${main.proposalno}已不存在，请先核对列表`);
    return false;
  }
  return twin !== null;
}

/**
 * Brings along what a draft has left on the phone, if it is this proposal now: photos, and what was
 * entered after the save without an answer.
 */
export async function takeOverDraft({ proposal, households }: OpenedProposal): Promise<void> {
  const main = proposal.tmainQueryDetailRespDto!;
  if (!main.proposalno || isDraft(main.proposalno)) return;
  const drafts = await unansweredSaves('proposal', ProposalEntries);
  for (const [number, sent] of drafts) {
    const isThis =
      isDraft(number) &&
      isAlike(main, sent.proposal!) &&
      areSimilar(numbersOf(households), numbersOf(sent.households!));
    if (!isThis || !(await hasGone(number, main.proposalno))) continue;
    await PhotoUpload.renumber(number, async () => main.proposalno);
    return renumberEntries('proposal', number, main.proposalno);
  }
}

/** Whether a draft is no more. A refusal says so where the gateway finds another proposal meanwhile. */
async function hasGone(draft: string, other: string): Promise<boolean> {
  const [drafts, others] = await Promise.all(
    [draft, other].map((participation) => find({ participation })),
  );
  return drafts ? drafts.length === 0 : Boolean(others?.length);
}

const facts = ['riskcode', 'startdate', 'enddate', 'sumamount', 'sumpremium'] as const;

const isAlike = (
  row: Content | PrpTmain,
  { tmainQueryDetailRespDto: sent }: OpenedProposal['proposal'],
) => facts.every((fact) => areSimilar(row[fact], sent![fact]));

/** Whom a proposal insures, by their certificates: neighbours may insure as much as one another. */
export const numbersOf = (households: CustomerListRespDto[]) =>
  [...new Set(households.map(({ identifyNumber }) => identifyNumber))].sort();

/** Those that may be what was sent; null, after a message, when they are refused. */
async function findLike(
  { proposal, households }: OpenedProposal,
  reading?: Reading,
): Promise<Content[] | null> {
  // Gateways that are asked for an insured may look among the persons, or among the households.
  const appliName = applicantOf(proposal)?.insuredname ?? '';
  const { riskcode } = proposal.tmainQueryDetailRespDto!;
  const rows = await find({ appliName, riskcode }, reading);
  const alike: Content[] = [];
  for (const row of rows?.filter((row) => isAlike(row, proposal)) ?? []) {
    const insured = await loadHouseholds(row.proposalno ?? '').catch(() => null);
    // Where that can't be told, the user may know.
    if (!insured?.length || areSimilar(numbersOf(insured), numbersOf(households))) alike.push(row);
  }
  return rows && alike;
}

/** Proposals that aren't done yet; null, after a message, when they are refused. */
async function find(query: Partial<InsureManageReq>, reading?: Reading): Promise<Content[] | null> {
  const request = InsureManageReq.with({ querystatus: '0', pageNum: 0, pageSize: 10, ...query });
  const reply = await QueryProposalMainDetailService.queryInsureManageReq(request, reading);
  return reply && (reply.appQueryProposalBaseInfolist?.content ?? []);
}
