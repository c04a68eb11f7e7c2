// How much the households of a proposal insure, and what follows from that for its coverages.
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import type { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { convertArea, convertUnitAmount } from '@/services/workbench/policyTasks/area_units';
import { ProposalNames } from '@/services/workbench/policyTasks/proposal_names';
import { ProposalQueries, quantitiesOf } from '@/services/workbench/policyTasks/proposal_queries';
import { assign } from '@/utils/assign';
import { convertEntered } from '@/utils/filled_in';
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

/** What the households insure, as far as it can change: the gateway knows that of stored ones. */
const insuredBy = ({ households }: OpenedProposal) =>
  JSON.stringify(
    households.map(({ key, itemCode, targetGroups }) => [
      key,
      itemCode ??
        targetGroups?.map(({ name, targets }) => [name, ...targets.flatMap(quantitiesOf)]),
    ]),
  );

/** A stored proposal has the quantities of its households. */
export function takeAsCounted(opened: OpenedProposal): void {
  const main = opened.proposal.tmainQueryDetailRespDto!;
  main.counted ??= { insured: insuredBy(opened), unit: main.statunitcode };
}

/**
 * Works the quantities out from the households, in the unit of the proposal. One that the user has entered
 * stays until the households insure something else. Where it isn't known what they insure, nothing changes,
 * and the user has been told.
 */
export async function updateQuantities(opened: OpenedProposal): Promise<boolean> {
  const { proposal, households } = opened;
  const main = proposal.tmainQueryDetailRespDto!;
  const { counted } = main;
  const isSame = counted?.insured === insuredBy(opened);
  const isKnown = households.every(({ targetGroups }) => targetGroups);
  if (isSame && counted.unit === main.statunitcode && !isKnown) return true;
  if (!(await ProposalQueries.loadTargets(proposal, households))) return false;
  await ProposalNames.fillUnit(main);

  const before = figuresOf(proposal);
  const units = [counted ? counted.unit : main.statunitcode, main.statunitcode] as const;
  const [{ total: lastTotal }, { total, groups }] = units.map((unit) =>
    ProposalQueries.calculateStatquantity(households, isGreenhouse(main), unit),
  ) as [Quantities, Quantities];
  const isOwn = isSame && !isGreenhouse(main) && safeNum(main.statquantity) !== lastTotal;
  if (isOwn) convertEntered(main, 'statquantity', units, convertQuantity);
  else main.statquantity = NumUtil.decimalText(total);
  for (const coverage of proposal.coverages) {
    coverage.quantity = isGreenhouse(main)
      ? NumUtil.decimalText(groups.get(targetName(coverage)) ?? 0)
      : main.statquantity;
    if (!isSame) assign(coverage, herdStyle(opened));
    convertEntered(coverage, 'unitamount', units, convertUnitAmount);
  }
  main.counted = { insured: insuredBy(opened), unit: main.statunitcode };
  if (figuresOf(proposal) !== before) proposal.premiumCalculated = false;
  return true;
}

type Quantities = ReturnType<typeof ProposalQueries.calculateStatquantity>;

/** What the premium depends on. */
const figuresOf = ({ coverages }: ProposalSaveReq) =>
  coverages.map(({ quantity, unitamount }) => [quantity, unitamount].map(safeNum).join()).join();

function convertQuantity(quantity: string | null, from: string | null, to: string | null) {
  const area = convertArea(safeNum(quantity), from, to);
  return area === undefined ? quantity : NumUtil.decimalText(Number(area.toFixed(2)));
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
