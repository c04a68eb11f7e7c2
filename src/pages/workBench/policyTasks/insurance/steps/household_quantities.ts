// How much the households of a proposal insure, and what follows from that for its coverages.
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import type { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { convertArea, convertUnitAmount } from '@/services/workbench/policyTasks/area_units';
import { ProposalNames, usualUnit } from '@/services/workbench/policyTasks/proposal_names';
import { ProposalQueries, quantitiesOf } from '@/services/workbench/policyTasks/proposal_queries';
import { assign } from '@/utils/assign';
import { remember, sourceOf } from '@/utils/filled_in';
import { safeNum } from '@/utils/json_analytic';
import { NumUtil } from '@/utils/num_util';
import type { OpenedProposal } from '../load_proposal';

/** How many households can be changed on the phone. */
export const mostHouseholds = 5;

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
    households.map(
      ({ itemCode, targetGroups }) =>
        itemCode ??
        targetGroups?.map(({ name, targets }) => [name, ...targets.flatMap(quantitiesOf)]),
    ),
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
  const { proposal } = opened;
  const before = figuresOf(proposal);
  if (!(await countAgain(opened))) return false;
  if (figuresOf(proposal) !== before) proposal.premiumCalculated = false;
  return true;
}

/** The same where the households insure something else by now, or the unit is another one. */
async function countAgain(opened: OpenedProposal): Promise<boolean> {
  const { proposal, households } = opened;
  const main = proposal.tmainQueryDetailRespDto!;
  const { counted } = main;
  const isSame = counted?.insured === insuredBy(opened);
  if (isSame && counted.unit === main.statunitcode) return true;
  // Of the many households that only the office can change, the phone needn't know what each insures.
  const isClosed = isSame && households.length > mostHouseholds;
  if (!isClosed && !(await ProposalQueries.loadTargets(proposal, households))) return false;
  const usual = await usualUnit(main.riskcode).catch(() => null);
  if (usual === null) return false;
  await ProposalNames.fillUnit(main);

  const units = [counted ? counted.unit : main.statunitcode, main.statunitcode] as const;
  const [last, now] = units.map((unit) =>
    ProposalQueries.calculateStatquantity(households, isGreenhouse(main), unit, usual?.chipCode),
  ) as [Quantities, Quantities];
  const convertQuantity: Convert = (quantity, ...units) =>
    NumUtil.decimalText(convertArea(safeNum(quantity), ...units, usual?.chipCode));
  const convertSum: Convert = (amount, ...units) =>
    convertUnitAmount(amount, ...units, usual?.chipCode);

  // A quantity that wasn't that of the households is one of its own.
  if (!isSame || isCounted(main.statquantity, last.total)) {
    main.statquantity = NumUtil.decimalText(now.total);
  } else convertEntered(main, 'statquantity', units, convertQuantity);
  for (const coverage of proposal.coverages) {
    const [before, quantity] = [last, now].map(({ total, groups }) =>
      isGreenhouse(main) ? (groups.get(targetName(coverage)) ?? 0) : total,
    );
    if (!isSame || isCounted(coverage.quantity, before!)) {
      coverage.quantity = NumUtil.decimalText(quantity!);
    } else convertEntered(coverage, 'quantity', units, convertQuantity);
    convertEntered(coverage, 'unitamount', units, convertSum);
    if (!isSame) assign(coverage, herdStyle(opened));
  }
  main.counted = { insured: insuredBy(opened), unit: main.statunitcode };
  return true;
}

/** Earlier releases rounded square metres to a hundredth. */
const isCounted = (quantity: string | null, total: number) =>
  [total, Number(total.toFixed(2))].includes(safeNum(quantity));

type Quantities = ReturnType<typeof ProposalQueries.calculateStatquantity>;
type Convert = (value: string | null, from: string | null, to: string | null) => string | null;

/** A figure as it was entered, and as it was given in another unit last. */
interface Entered {
  value: string | null;
  unit: string | null;
  given: string | null;
}

/** Gives a figure in another unit, always worked out from what was entered: each conversion rounds. */
function convertEntered<Field extends string>(
  record: { [field in Field]: string | null },
  field: Field,
  [before, unit]: readonly [before: string | null, unit: string | null],
  convert: Convert,
): void {
  const last = sourceOf(record, field) as Entered | undefined;
  const entered = last?.given === record[field] ? last : { value: record[field], unit: before };
  const given = convert(entered.value, entered.unit, unit);
  record[field] = given;
  remember(record, { [field]: { ...entered, given } });
}

/** What the premium depends on. */
const figuresOf = ({ coverages }: ProposalSaveReq) =>
  coverages.map(({ quantity, unitamount }) => [quantity, unitamount].map(safeNum).join()).join();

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
