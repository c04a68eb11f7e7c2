// What always holds of a proposal that goes out, whatever was corrected on the way there.

import { entriesOf } from '../../../../../../gateway/dictionaries';
import { shortRateOf, subsidyRules } from '../../../../../../gateway/premium_rules';
import type { Fields } from '../../../../../../gateway/proposals';
import { riskOf } from '../../../../../../gateway/risks';

/** A household as the officer saw it last. */
export interface Household {
  identifyNumber: string;
  contactWay: string;
  cardNumber: string;
  bankName: string;
}

/** The applicant or the insured. Whatever isn't told here is that of their household. */
export interface Person {
  name: string;
  number?: string;
  /** Null for a blank, which may be filled in from their household. */
  mobile?: string | null;
  account?: string;
  bank?: string;
  type?: string;
  /** Who controls a unit, and for the applicant who profits from it. */
  controller?: string;
  owner?: string;
}

export const roles = ['applicant', 'insured'] as const;
export type Role = (typeof roles)[number];

/** What the officer has seen and typed. */
export interface Known {
  /** By name. */
  households: Map<string, Household>;
  /** How much each plot or herd has, as far as it is insured since the proposal was stored. */
  sizes: Map<string, string>;
  /** By name, also of those who have gone since. */
  addresses: Map<string, string>;
  persons: Partial<Record<Role, Person>>;
  quantity?: { value: number; unit: string };
  /** By coverage: what each unit is insured for, and for how many percent. */
  sums: Map<string, { value: number; unit: string }>;
  rates: Map<string, string>;
  /** By payer: the share of a subsidy; null where it was deleted. */
  shares: Map<string, string | null>;
  /** By kind: the share of an expense. */
  expenses: Map<string, string>;
  /** How the farmers pay, and why. */
  payment?: { spcflag: string; reason: string };
  /** Other entries of the main record, by their names. */
  entries: Fields;
}

export const nothing = (): Known => ({
  households: new Map(),
  sizes: new Map(),
  addresses: new Map(),
  persons: {},
  sums: new Map(),
  rates: new Map(),
  shares: new Map(),
  expenses: new Map(),
  entries: {},
});

/** What is sent: the proposal, its households, and whether these were sent with it. */
export interface Sent {
  record: Fields;
  households: Fields[];
  areNew: boolean;
}

type Fact = readonly [what: string, sent: unknown, right: unknown];

export function faultsOf(sent: Sent, known: Known): string[] {
  const facts: Fact[] = [
    ...householdFacts(sent, known),
    ...personFacts(sent, known),
    ...quantityFacts(sent, known),
    ...lineFacts(sent, known),
    ...moneyFacts(sent, known),
    ...headFacts(sent, known),
  ];
  return facts
    .filter(([, value, right]) => !areEqual(value, right))
    .map(([what, value, right]) => `${what} is ${value}, not ${right}`);
}

/** Figures have to agree to half a cent. */
const areEqual = (value: unknown, right: unknown) =>
  typeof right === 'number'
    ? Math.abs(Number(value) - right) < 0.00501
    : (value ?? '') === (right ?? '');

const sum = (values: unknown[]) =>
  values.reduce<number>((total, value) => total + Number(value), 0);

const squareMetres: Record<string, number> = { '1': 2000 / 3, '9': 1 };

/** How many of one unit another one has. What has no area counts like the usual unit. */
function ratio({ riskcode }: Fields, from: string, to: string): number {
  const [usual] = entriesOf('UnitCode', riskcode);
  const metres = (unit: string) => squareMetres[unit] ?? squareMetres[usual!.codeCode] ?? 1;
  return metres(from) / metres(to);
}

const mainOf = ({ record }: Pick<Sent, 'record'>): Fields => record.tmainQueryDetailRespDto;

const linesOf = ({ record }: Pick<Sent, 'record'>): Fields[] => [
  ...(record.titemkindMainQueryDetailRespDtos ?? []),
  ...(record.titemkindAttachQueryDetailRespDtos ?? []),
];

/** A herd has a row for each range of its ear tags, which all tell how many it has. */
export const nameOfTarget = (row: Fields) => row.areaPlotNo || row.breedAddress;
const sizeOfRow = (row: Fields) => row.totalInsureAcreage ?? row.quantity;

function householdFacts(sent: Sent, { households: known, sizes }: Known): Fact[] {
  const { households: rows, areNew } = sent;
  const families = new Map(rows.map((row) => [row.identifyNumber, row.familyNo]));
  const names = new Set([...known.keys(), ...rows.map(({ insuredName }) => insuredName)]);
  const { administration4, administration5 } = mainOf(sent);
  return [
    ['number of families', new Set(families.values()).size, families.size],
    ...[...names].flatMap((name): Fact[] => {
      const row = rows.find(({ insuredName }) => insuredName === name);
      const seen = known.get(name);
      if (!row || !seen) return [[name, row && 'insured', seen && 'insured']];
      return Object.entries(seen).map(([field, value]) => [
        `${field} of ${name}`,
        row[field],
        value,
      ]);
    }),
    ...rows.flatMap((row): Fact[] => {
      const size = sizes.get(`${row.insuredName} ${nameOfTarget(row)}`);
      return [
        ['family of a row', row.familyNo, families.get(row.identifyNumber)],
        ...(size ? [[`size of ${nameOfTarget(row)}`, sizeOfRow(row), size] as const] : []),
        ...(areNew
          ? [['area of a row', row.adminstration, administration5 || administration4] as const]
          : []),
      ];
    }),
  ];
}

/** Units are called at their contact's. */
export const phoneOf = ({ insuredtype, linkermobile, mobile }: Fields): string | null =>
  insuredtype === '2' ? linkermobile : mobile;

function personFacts({ record, households }: Sent, { persons, addresses }: Known): Fact[] {
  const sent = {
    applicant: record.tappliQueryDetailjRespDtos ?? [],
    insured: record.tinsuredQueryDetailjRespDtos ?? [],
  };
  const { tactualcontrollerDtos: controllers = [], tbeneficialownerDtos: owners = [] } =
    record as Record<string, Fields[]>;
  return roles.flatMap((role): Fact[] => {
    const [person = {}, ...others] = sent[role] as Fields[];
    const flag = role === 'applicant' ? '2' : '1';
    const controller = controllers.find(({ befinsuredflag }) => befinsuredflag === flag) ?? {};
    const expected = persons[role];
    const name = expected?.name ?? person.insuredname;
    const household = households.find(({ insuredName }) => insuredName === name);
    const neighbours = [...addresses].filter(([other]) => other !== name);
    const lodger = neighbours.find(([, address]) => address === person.insuredaddress);
    const { identifynumber: number, insuredtype, identifytype, birthday } = person;
    const born = [number?.slice(6, 10), number?.slice(10, 12), number?.slice(12, 14)].join('-');
    const isTold = insuredtype === '1' && identifytype === '01' && /^\d{17}/.test(number ?? '');
    const phone = phoneOf(person);
    const isBlank = !phone && expected?.mobile === null;
    const facts: Fact[] = [
      ['name', person.insuredname || 'nobody', name],
      ['number', number, expected?.number ?? household?.identifyNumber],
      ['phone', phone, expected?.mobile ?? (isBlank ? phone : household?.contactWay)],
      ['account', person.account, expected?.account ?? household?.cardNumber],
      ['bank', person.bank, expected?.bank ?? household?.bankName],
      ['controller', controller.name, person.otherpersonname],
      ...(insuredtype === '2' && expected
        ? [['controller', controller.name, expected.controller] as const]
        : []),
      ...(insuredtype === '2' && expected && role === 'applicant'
        ? [['beneficial owner', owners[0]?.name, expected.owner] as const]
        : []),
      ['home', lodger && `that of ${lodger[0]}`, undefined],
      ['role', person.insuredflag, flag],
      ['company', others.length, 0],
      ...(expected?.type ? [['type', insuredtype, expected.type] as const] : []),
      ...(isTold && birthday ? [['birthday', birthday, born] as const] : []),
    ];
    return facts.map(([fact, ...values]) => [`${role}'s ${fact}`, ...values] as const);
  });
}

function quantityFacts(sent: Sent, { quantity }: Known): Fact[] {
  const main = mainOf(sent);
  const { statunitcode: unit, templatecode } = main;
  // Each herd once.
  const sizeOf = (rows: Fields[]) => {
    const herds = new Map(rows.map((row) => [`${row.identifyNumber} ${row.breedAddress}`, row]));
    const counted = templatecode === 'T02' ? [...herds.values()] : rows;
    return sum(counted.map((row) => Number(sizeOfRow(row)) * ratio(main, row.calculateUnit, unit)));
  };
  const isOwn = templatecode === 'T04';
  const total = quantity
    ? quantity.value * ratio(main, quantity.unit, unit)
    : isOwn
      ? sum(linesOf(sent).map((line) => line.quantity))
      : sizeOf(sent.households);
  const lines = linesOf(sent).map((line): Fact => {
    const item = `${line.itemcode}-${line.itemdetailname}`;
    const rows = sent.households.filter(({ itemName }) => itemName === item);
    return [`quantity of ${line.kindname}`, line.quantity, isOwn ? sizeOf(rows) : total];
  });
  // Half a thousandth of a square metre costs nothing, and is next to nothing in 亩.
  const scale = ratio(main, unit, '9') * 10;
  return [['quantity', main.statquantity, total] as const, ...lines].map(
    ([what, value, right]): Fact => [what, Number(value) * scale, Number(right) * scale],
  );
}

function lineFacts(sent: Sent, { sums, rates }: Known): Fact[] {
  const main = mainOf(sent);
  const { coverages } = riskOf(main.riskcode)!;
  const [usual] = entriesOf('UnitCode', main.riskcode);
  const yearly = shortRateOf(main.startdate, main.enddate);
  const styles = sent.households.map(({ breedWay }) => breedWay);
  return linesOf(sent).flatMap((line): Fact[] => {
    const { kindname, kindcode, unitamount, quantity, shortrate, rate, premium } = line;
    const offered = coverages.find((known) => known.kindcode === kindcode);
    const own = sums.get(kindcode) ?? { value: Number(offered?.coverage), unit: usual!.codeCode };
    const amount = quantity * unitamount;
    const facts: Fact[] = [
      ['unit', Number(unitamount), own.value * ratio(main, main.statunitcode, own.unit)],
      ['lines', line.amount, amount],
      ['premium', premium, (((amount * shortrate) / 100) * rate) / 100],
      ['premium and tax', Number(line.notaxpremium) + Number(line.taxfee), Number(premium)],
      ['short rate', shortrate, yearly],
      ['rate', Number(rate), Number(rates.get(kindcode) ?? offered?.rate)],
      ['style', line.coverstyle, styles.find((style) => style === line.coverstyle) ?? styles[0]],
    ];
    return facts.map(([fact, ...values]) => [`${fact} of ${kindname}`, ...values] as const);
  });
}

/** What the premium is made of, and who pays it. */
function moneyFacts(sent: Sent, known: Known): Fact[] {
  const { record } = sent;
  const { sumamount, sumpremium, sumnotaxpremium, comcode } = mainOf(sent);
  const total = (field: string) => sum(linesOf(sent).map((line) => line[field]));
  const subsidies: Fields[] = record.tsubsidyQueryDetailRespDtos ?? [];
  const subsidised = sum(subsidies.map(({ subsidypremium }) => subsidypremium));
  const fee = record.tfeeQueryDetailRespDtos ?? {};
  // The user has been told, and can only save a draft.
  const isTooMuch = subsidised > sumpremium;
  return [
    ['sum insured', sumamount, total('amount')],
    ['premium', sumpremium, total('premium')],
    ['premium without tax', sumnotaxpremium, total('notaxpremium')],
    ['sum insured in the currency', fee.amount, sumamount],
    ['premium in the currency', fee.premium, sumpremium],
    ...subsidies.map(({ comcode: own }): Fact => ['institution of a subsidy', own, comcode]),
    ...(isTooMuch ? [] : planFacts(sent, subsidised, known)),
    ...subsidyFacts(sent, known),
    ...(record.texpenseQueryDetailRespDtos ?? []).flatMap(
      ({ fee, feerate, feetype }: Fields): Fact[] => [
        ['expense', fee, (feerate * sumnotaxpremium) / 100],
        ['rate of an expense', feerate, Number(known.expenses.get(feetype) ?? feerate)],
      ],
    ),
  ];
}

/** Who is known to pay a part does so, with the share that was agreed or typed. */
function subsidyFacts({ record }: Sent, { shares }: Known): Fact[] {
  const { riskcode, sumpremium } = record.tmainQueryDetailRespDto;
  const subsidies: Fields[] = record.tsubsidyQueryDetailRespDtos ?? [];
  const agreed = subsidyRules[riskOf(riskcode)!.businessType] ?? [];
  return agreed.flatMap(([code, mode, amount, payer]): Fact[] => {
    const line = subsidies.find(({ subsidycode }) => subsidycode === code);
    const share = shares.get(code);
    if (share === null || !line) return [[`subsidy of ${payer}`, !!line, share !== null]];
    const rate = Number(share ?? (mode === '01' ? amount : 0));
    return [
      [`share of ${payer}`, Number(line.subsidyrate), rate],
      ...(rate > 0
        ? [[`part of ${payer}`, line.subsidypremium, (sumpremium * rate) / 100] as const]
        : []),
    ];
  });
}

function planFacts(sent: Sent, subsidised: number, { payment }: Known): Fact[] {
  const { tplanQueryDetailRespDtos: plan = [], tsubsidyQueryDetailRespDtos: subsidies = [] } =
    sent.record as Record<string, Fields[]>;
  const { sumpremium, startdate } = mainOf(sent);
  const ownPart = plan.find(({ payreason }) => payreason === 'R10');
  return [
    ['sum of the instalments', sum(plan.map(({ planfee }) => planfee)), sumpremium],
    ['what the farmers pay', ownPart?.planfee, sumpremium - subsidised],
    ['number of instalments', plan.length, subsidies.length + 1],
    // Where they pay nothing, nothing can be collected.
    ...(payment && ownPart?.planfee > 0
      ? ([
          ['way of paying', sent.record.spcflag, payment.spcflag],
          ['reason', sent.record.reason, payment.reason],
        ] as const)
      : []),
    ...plan.map(({ planstartdate }): Fact => ['start of an instalment', planstartdate, startdate]),
    ...subsidies.map(
      ({ subsidypremium }, index): Fact => [
        'instalment of a subsidy',
        plan[index + 1]?.planfee,
        Number(subsidypremium),
      ],
    ),
  ];
}

function headFacts(sent: Sent, { entries }: Known): Fact[] {
  const { record, households } = sent;
  const main = mainOf(sent);
  const area = [1, 2, 3, 4, 5].map((level) => main[`administrationname${level}`] ?? '').join('');
  const people = new Set(households.map(({ identifyNumber }) => identifyNumber));
  const risks = new Set(linesOf(sent).map(({ kindcode }) => kindcode.slice(0, 4)));
  return [
    ['risk of the coverages', [...risks].join(), main.riskcode],
    [
      'risk of the agricultural part',
      record.tmainagriDto?.riskcode || main.riskcode,
      main.riskcode,
    ],
    ['number of households', main.suminsured, people.size],
    ['address', record.taddressQueryDetailRespDtos?.[0]?.addressname, area],
    ['office', main.makecom, main.comcode],
    ...Object.entries(entries).map(([field, value]): Fact => [field, main[field], value]),
  ];
}
