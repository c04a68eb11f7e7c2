// What officers read off the lines of a claim: who has lost what, and who is paid how much.
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import { householdLoss } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { NumUtil } from '@/utils/num_util';
import type { Fields } from '../../../../../gateway/proposals';

export const thingOf = ({ kindcode, itemcode }: Fields) => `${kindcode} ${itemcode}`;

/** What the phone fills in of a household. */
const ofPhone = ['unit', 'excelflag', 'policyno'];

/** What a compensation is worked out from, beside the loss. */
export const operands = ['claimrate', 'sumrest', 'deductible', 'deductiblerate'];

/** What a payment tells of a bank. */
export const ofBank = [
  'unitname',
  'payfeebanktypecode',
  'province',
  'provincename',
  'city',
  'cityname',
];

const textOf = (rows: object[], fields: string[]) =>
  JSON.stringify(rows.map((row) => fields.map((field) => (row as Fields)[field] || null)));

/** Who is paid how much, and where. */
export const payeesIn = (payments: object[]) =>
  textOf(payments, [
    ...['payfeename', 'identifynumber', 'accountcode', 'payreffee'],
    ...['payobjectcode', 'payeenature', 'payway', 'remark'],
    ...ofBank,
  ]);

/** Who has lost what. */
export const linesIn = (households: object[]) =>
  textOf(
    households,
    Object.keys(householdLoss).filter((field) => !ofPhone.includes(field)),
  );

export const lossesIn = (losses: object[]) =>
  textOf(losses, ['kindcode', 'lossname', 'sumloss', 'sumrealpay', ...operands]);

export const paidFor = (losses: Fields[]) =>
  NumUtil.sumCents(losses.map(({ sumrealpay }) => sumrealpay ?? 0));

/** Others may round a share up or down. */
export const areClose = (amount: number | null, due: number, households: Fields[]) =>
  Math.abs(NumUtil.sumCents([amount, -due])) <= 0.01 * households.length;

export const lossOf = (lines: Fields[]) =>
  NumUtil.sumCents(lines.map(({ lossamount }) => lossamount));

/** Whether the losses were verified as the households have them now. */
export const areInLine = (households: Fields[], losses: Fields[]) =>
  [...households, ...losses].every((row) => {
    const isOfThing = (other: Fields) => thingOf(other) === thingOf(row);
    const verified = losses.filter(isOfThing).map(({ sumloss }) => sumloss);
    return NumUtil.sumCents(verified) === lossOf(households.filter(isOfThing));
  });

/** A household's part of what is paid for the thing that it has lost, and nothing beyond its loss. */
export function shareOf(line: Fields, households: Fields[], losses: Fields[]): number {
  const isOfThing = (other: Fields) => thingOf(other) === thingOf(line);
  const rows = losses.filter(isOfThing);
  const [paid, lost] = [paidFor(rows), lossOf(households.filter(isOfThing))];
  const verified = NumUtil.sumCents(rows.map(({ sumloss }) => sumloss));
  const whole = lost === paid ? lost : Math.max(lost, verified);
  return ((line.lossamount ?? 0) * paid) / (whole || 1);
}

/** Where a loss was looked at. */
export const placesIn = (places: object[]) =>
  textOf(places, ['latitude', 'longitude', 'checkaddress']);

/** By total of a claim, what a household calls the same. */
export const sources: Record<string, string> = {
  lossesnumber: 'lossquantity',
  noproductionarea: 'noproductionarea',
  disasterarea: 'disasterarea',
  affectedarea: 'affectedarea',
  deathquantity: 'deathquantity',
  killquantity: 'killquantity',
};

export const sumOf = (lines: Fields[], key: string): number =>
  NumUtil.sum(lines.map((line) => line[key]));

export const totalOf = (total: string, households: Fields[]): number =>
  total === 'damageinsured' ? households.length : sumOf(households, sources[total]!);

/** What a household can't change of a person. */
export const factsOf = (person: QueryToClaimDto): Fields => ({
  familyname: person.familyname,
  familyno: person.familyno,
  identifytype: person.identifytype,
  identifynumber: person.identifynumber,
  kindcode: person.kindcode,
  kindname: person.kindname,
  itemcode: person.itemcode,
  itemdetailname: person.itemdetailname,
  itemkindno: person.itemkindno,
  landparcelnumber: person.areaplotno,
  residualinsurance: person.residualinsurance,
  contactway: person.contactway,
  cardnumber: person.cardnumber,
});
