// How much the households of a proposal insure, and what follows from that for its coverages.
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import type { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { NumUtil } from '@/utils/num_util';
import type { OpenedProposal } from '../load_proposal';

/** What households choose their targets under: greenhouses under each coverage. */
export const targetNames = (proposal: ProposalSaveReq): string[] =>
  proposal.tmainQueryDetailRespDto?.templatecode === TemplateCode.greenhouses
    ? proposal.coverages.map(targetName)
    : ['投保标的'];

export const targetName = ({ kindname, itemcode, itemdetailname }: PrpTitemkindMain) =>
  [kindname, itemcode, itemdetailname].map((part) => part ?? '').join('-');

/** Somebody with several things to insure is one household. */
export function countHouseholds({ proposal, households }: OpenedProposal): void {
  const people = new Set(households.map(({ identifyNumber }) => identifyNumber ?? ''));
  proposal.tmainQueryDetailRespDto!.suminsured = people.size;
}

/**
 * Takes over the quantities after a change of households. Where it isn't known what they insure,
 * nothing changes, and the user has been told.
 */
export async function takeQuantities({ proposal, households }: OpenedProposal): Promise<boolean> {
  if (!(await ProposalQueries.loadTargets(proposal, [...households]))) return false;
  const main = proposal.tmainQueryDetailRespDto!;
  const isGreenhouse = main.templatecode === TemplateCode.greenhouses;
  const { total, groups } = ProposalQueries.calculateStatquantity(households, isGreenhouse);
  main.statquantity = NumUtil.decimalText(total);
  for (const coverage of proposal.coverages) {
    coverage.quantity = isGreenhouse
      ? NumUtil.decimalText(groups.get(targetName(coverage)) ?? 0)
      : main.statquantity;
    Object.assign(coverage, herdStyle({ proposal, households }));
  }
  return true;
}

/** A new proposal of herds doesn't know yet how they are kept. */
export function fillHerdStyle(opened: OpenedProposal): void {
  for (const coverage of opened.proposal.coverages) {
    if (!coverage.coverstyle) Object.assign(coverage, herdStyle(opened));
  }
}

/** How the first household keeps its first herd. */
function herdStyle({ proposal, households }: OpenedProposal) {
  const isHerd = proposal.tmainQueryDetailRespDto!.templatecode === TemplateCode.herds;
  const herd = isHerd ? households[0]?.targetGroups?.[0]?.targets[0] : undefined;
  return { coverstyle: herd?.breedType ?? '', coverstylename: herd?.breedTypeName ?? '' };
}
