// What always holds of a proposal that the gateway has got, whatever was corrected on the way there.
import { type Fields, mainOf, type Proposal } from '../../../../../../gateway/proposals';

/** A household as the officer saw it last. */
export interface Household {
  identifyNumber: string;
  contactWay: string;
  cardNumber: string;
}

/** What the officer has seen and typed. */
export interface Known {
  /** By name. */
  households: Map<string, Household>;
  applicant?: string;
  insured?: string;
  /** The applicant's own phone, in place of the household's. */
  mobile?: string;
  quantity?: { value: number; unit: string };
  basis?: string;
}

const squareMetres: Record<string, number> = { '1': 2000 / 3, '9': 1 };

/** What can't be converted is counted as it is. */
function areaIn(unit: string, area: unknown, own: string): number {
  const [from, to] = [squareMetres[own], squareMetres[unit]];
  return from && to ? (Number(area) * from) / to : Number(area);
}

/** Quantities and sums of money have two decimals, and a sum may be of two that were rounded. */
const areEqual = (one: unknown, other: number) => Math.abs(Number(one) - other) < 0.0101;

const sum = (values: unknown[]) =>
  values.reduce<number>((total, value) => total + Number(value), 0);

export function faultsOf(proposal: Proposal, known: Known): string[] {
  return [
    ...householdFaults(proposal, known),
    ...personFaults(proposal, known),
    ...quantityFaults(proposal, known),
    ...sumFaults(proposal),
    ...(known.basis && mainOf(proposal).datacollectionbasis !== known.basis
      ? ['what was typed is lost']
      : []),
  ];
}

function householdFaults({ households: rows }: Proposal, { households }: Known): string[] {
  const names = new Set([...households.keys(), ...rows.map(({ insuredName }) => insuredName)]);
  return [...names].flatMap((name) => {
    const seen = households.get(name);
    const row = rows.find(({ insuredName }) => insuredName === name);
    if (!seen || !row) return [`${name} is ${seen ? 'missing' : 'there again'}`];
    return Object.entries(seen)
      .filter(([field, value]) => row[field] !== value)
      .map(([field, value]) => `${field} of ${name} is ${row[field]}, not ${value}`);
  });
}

function personFaults({ record, households }: Proposal, known: Known): string[] {
  const persons = {
    applicant: record.tappliQueryDetailjRespDtos?.[0],
    insured: record.tinsuredQueryDetailjRespDtos?.[0],
  };
  return Object.entries(persons).flatMap(([role, person]) => {
    if (!person?.insuredname) return [`no ${role}`];
    const household = households.find(({ insuredName }) => insuredName === person.insuredname);
    const expected = known[role as keyof typeof persons];
    const mobile = (role === 'applicant' && known.mobile) || household?.contactWay;
    const facts = [
      ['name', person.insuredname, expected ?? household?.insuredName],
      ['number', person.identifynumber, household?.identifyNumber],
      ['phone', person.mobile, mobile],
      ['account', person.account, household?.cardNumber],
    ];
    return facts
      .filter(([, sent, right]) => sent !== right)
      .map(([fact, sent, right]) => `${role}'s ${fact} is ${sent}, not ${right}`);
  });
}

function quantityFaults({ record, households }: Proposal, { quantity }: Known): string[] {
  const main = record.tmainQueryDetailRespDto;
  const unit = main.statunitcode;
  const sizeOf = (rows: Fields[]) =>
    sum(rows.map((row) => areaIn(unit, row.totalInsureAcreage, row.calculateUnit)));
  const total = quantity ? areaIn(unit, quantity.value, quantity.unit) : sizeOf(households);
  const lines = linesOf(record).map((line) => {
    const item = `${line.itemcode}-${line.itemdetailname}`;
    const isOwn = main.templatecode === 'T04';
    const right = isOwn ? sizeOf(households.filter(({ itemName }) => itemName === item)) : total;
    return [line.kindname, line.quantity, right] as const;
  });
  return [['proposal', main.statquantity, total] as const, ...lines]
    .filter(([, sent, right]) => !areEqual(sent, right))
    .map(([what, sent, right]) => `quantity of ${what} is ${sent}, not ${right}`);
}

function sumFaults({ record }: Proposal): string[] {
  const main = record.tmainQueryDetailRespDto;
  const lines = linesOf(record);
  const facts = [
    ...lines.map((line) => [line.kindname, line.amount, line.quantity * line.unitamount] as const),
    ['proposal', main.sumamount, sum(lines.map(({ amount }) => amount))] as const,
    ['premium', main.sumpremium, sum(lines.map(({ premium }) => premium))] as const,
  ];
  return facts
    .filter(([, sent, right]) => !areEqual(sent, right))
    .map(([what, sent, right]) => `sum of ${what} is ${sent}, not ${right}`);
}

const linesOf = (record: Proposal['record']): Fields[] => [
  ...(record.titemkindMainQueryDetailRespDtos ?? []),
  ...(record.titemkindAttachQueryDetailRespDtos ?? []),
];
