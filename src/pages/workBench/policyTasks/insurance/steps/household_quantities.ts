// How much the households of a proposal insure, and what follows from that for its coverages.
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import type { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { convertArea, convertUnitAmount } from '@/services/workbench/policyTasks/area_units';
import { ProposalNames } from '@/services/workbench/policyTasks/proposal_names';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { assign } from '@/utils/assign';
import { type LookUp, lookUp, takeAsAnswered } from '@/utils/filled_in';
import { safeNum } from '@/utils/json_analytic';
import { NumUtil } from '@/utils/num_util';
import type { OpenedProposal } from '../load_proposal';

/** What households choose their targets under: greenhouses under each coverage. */
export const targetNames = (proposal: ProposalSaveReq): string[] =>
  isGreenhouse(proposal.tmainQueryDetailRespDto!)
    ? proposal.coverages.map(targetName)
    : ['投保标的'];

/** Greenhouses have a quantity for each coverage, everything else has one for all. */
export const isGreenhouse = ({ templatecode }: PrpTmain) =>
  templatecode === TemplateCode.greenhouses;

export const targetName = ({ kindname, itemcode, itemdetailname }: PrpTitemkindMain) =>
  [kindname, itemcode, itemdetailname].map((part) => part ?? '').join('-');

/** Somebody with several things to insure is one household. */
export function countHouseholds({ proposal, households }: OpenedProposal): void {
  const people = new Set(households.map(({ identifyNumber }) => identifyNumber ?? ''));
  proposal.tmainQueryDetailRespDto!.suminsured = people.size;
}

/** What the households insure together. A typed quantity stays until they change. */
const insuredQuantity = (opened: OpenedProposal): LookUp<PrpTmain, 'statquantity', unknown[]> => ({
  field: 'statquantity',
  question: ({ riskcode }) => [riskcode, ...opened.households.map(insuredBy)],
  ask: async () => {
    const { proposal, households } = opened;
    if (!(await ProposalQueries.loadTargets(proposal, [...households]))) return null;
    const main = proposal.tmainQueryDetailRespDto!;
    await ProposalNames.fillUnit(main);
    const { total, groups } = ProposalQueries.calculateStatquantity(
      households,
      isGreenhouse(main),
      main.statunitcode,
    );
    for (const coverage of proposal.coverages) {
      coverage.quantity = NumUtil.decimalText(groups.get(targetName(coverage)) ?? 0);
      assign(coverage, herdStyle(opened));
    }
    return NumUtil.decimalText(total);
  },
});

/** The gateway knows what a stored household insures, which can't be changed. */
const insuredBy = ({ identifyNumber, itemCode, targetGroups }: CustomerListRespDto) =>
  itemCode ? [identifyNumber, itemCode] : [identifyNumber, targetGroups];

/** A stored proposal has the quantities of its households. */
export const takeQuantitiesAsAnswered = (opened: OpenedProposal) =>
  takeAsAnswered([opened.proposal.tmainQueryDetailRespDto!], insuredQuantity(opened));

/**
 * Lets the quantities follow the households. Where it isn't known what they insure, nothing changes,
 * and the user has been told.
 */
export async function updateQuantities(opened: OpenedProposal): Promise<boolean> {
  const main = opened.proposal.tmainQueryDetailRespDto!;
  if (!(await lookUp([main], insuredQuantity(opened)))) return false;
  if (isGreenhouse(main)) return true;
  for (const coverage of opened.proposal.coverages) coverage.quantity = main.statquantity;
  return true;
}

/** Gives the same quantities, for the same sums, in the unit that has taken the place of `before`. */
export function changeUnit(
  { coverages, tmainQueryDetailRespDto }: ProposalSaveReq,
  before: string | null,
) {
  const main = tmainQueryDetailRespDto!;
  const convert = (quantity: string | null) => {
    const area = convertArea(safeNum(quantity), before, main.statunitcode);
    return area === undefined ? quantity : NumUtil.decimalText(Number(area.toFixed(2)));
  };
  main.statquantity = convert(main.statquantity);
  for (const coverage of coverages) {
    coverage.quantity = convert(coverage.quantity);
    coverage.unitamount = convertUnitAmount(coverage.unitamount, before, main.statunitcode);
  }
}

/** A new proposal of herds doesn't know yet how they are kept. */
export function fillHerdStyle(opened: OpenedProposal): void {
  for (const coverage of opened.proposal.coverages) {
    if (!coverage.coverstyle) assign(coverage, herdStyle(opened));
  }
}

/** How the first household keeps its first herd. */
function herdStyle({ proposal, households }: OpenedProposal) {
  const isHerd = proposal.tmainQueryDetailRespDto!.templatecode === TemplateCode.herds;
  const herd = isHerd ? households[0]?.targetGroups?.[0]?.targets[0] : undefined;
  return { coverstyle: herd?.breedType ?? '', coverstylename: herd?.breedTypeName ?? '' };
}
