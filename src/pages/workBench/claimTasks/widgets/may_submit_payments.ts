// What must be right about the payments of a claim before it is submitted.
import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import { Alert } from '@/utils/alert';
import { areSimilar } from '@/utils/merge_changes';
import { NumUtil } from '@/utils/num_util';
import { areOfTwoPeople } from '@/utils/two_people';
import { userAgrees } from '@/widgets/base/answer_to';
import { type Due, type Losing, outdatedLoss, personOf } from './dues';
import { isSamePerson } from './payments';

interface Submitted extends Losing {
  payments: PrplclaimpaymentDto[] | null;
  compensation: number | null;
  paymententrymethod?: string | null;
}

/** More of them fit on no phone. */
const mostShown = 5;

/**
 * Refuses what can't be right, and asks whether somebody is to get something else than is due to them, or a loss
 * is to count otherwise than the households have it.
 */
export async function maySubmitPayments(
  claim: Submitted,
  dues: Due[],
  insured: QueryToClaimDto[],
): Promise<boolean> {
  const problem = problemOf(claim);
  if (problem) {
    Alert(problem);
    return false;
  }
  const payments = (claim.payments ?? []).filter(({ payreffee }) => payreffee);
  const differences = [
    outdatedLoss(claim) ?? [],
    slipsIn(payments, dues),
    differencesOf(payments, dues, insured),
  ].flat();
  if (differences.length === 0) return true;
  const shown = differences.slice(0, mostShown);
  const others = differences.length - shown.length;
  if (others > 0) shown.push(`另有${others}处不一致`);
  return userAgrees(`${shown.join('；\n')}，确定提交吗？`);
}

function problemOf(claim: Submitted): string | undefined {
  const payments = claim.payments ?? [];
  const compensation = claim.compensation ?? 0;
  const isByHand = (claim.paymententrymethod ?? PaymentMethod.byHand) === PaymentMethod.byHand;
  for (const payment of payments) {
    // The list of all households also has those who get nothing.
    if (!isByHand && !payment.payreffee) continue;
    const hasPapers = payment.identifytype || !isByHand;
    const lack = lackOfPayment(payment, isByHand) ?? (hasPapers ? '' : '请选择收款人证件类型');
    if (lack) return `${payment.payfeename ?? ''} ${lack}`.trim();
  }
  const paid = sumOf(payments);
  if (paid === compensation) return undefined;
  const outdated = outdatedLoss(claim);
  const reason = outdated ? `${outdated}，请核对` : '请核对出险分户、核定损失和支付对象';
  return `付款金额合计${paid}元，与赔款${compensation}元不一致。${reason}`;
}

const sumOf = (rows: Pick<Due, 'payreffee'>[]) =>
  NumUtil.sumCents(rows.map(({ payreffee }) => payreffee));

/** The nature of a payee who is a person. */
const natural = '1';

/**
 * Whoever isn't insured may be paid for others: a village for all of them, a person, such as an heir, for one.
 */
function differencesOf(payments: PrplclaimpaymentDto[], dues: Due[], insured: QueryToClaimDto[]) {
  const names = new Map<string, string | null>();
  for (const { familyname: payfeename, identifynumber } of insured) {
    names.set(personOf({ payfeename, identifynumber }), payfeename);
  }
  for (const due of dues) names.set(personOf(due), due.payfeename);
  const amountOf = (rows: Due[], person: string) =>
    sumOf(rows.filter((row) => personOf(row) === person));
  const others = payments.filter((payment) => !names.has(personOf(payment)));
  const strangers = new Map(others.map((other) => [personOf(other), other.payfeename]));
  const unpaid = [...names.keys()].filter(
    (person) => amountOf(dues, person) && !amountOf(payments, person),
  );
  const isForOthers =
    strangers.size >= unpaid.length || others.some(({ payeenature }) => payeenature !== natural);
  // Who gets what is due to others comes first.
  const people = [...(isForOthers ? [] : strangers), ...names];
  return people.flatMap(([person, name]) => {
    const due = amountOf(dues, person);
    const paid = amountOf(payments, person);
    // Others may round a share up or down.
    const isRight = Math.abs(due - paid) < 0.015 || (isForOthers && !paid);
    const namesakes = people.filter(([, other]) => other === name);
    const payee = namesakes.length > 1 ? `${name}（证件尾号${person.slice(-4)}）` : name;
    return isRight ? [] : [`${payee}应得赔款${due}元，付款金额为${paid}元`];
  });
}

const titles = { payfeename: '户名', identifynumber: '证件号码', accountcode: '账号' } as const;

/** What somebody may have mistyped: it is almost what their household has. */
const slipsIn = (payments: PrplclaimpaymentDto[], dues: Due[]): string[] =>
  payments.flatMap((payment) => {
    const theirs = dues.filter((due) => isSamePerson(payment, due));
    return (Object.keys(titles) as (keyof typeof titles)[]).flatMap((field) => {
      const entered = payment[field];
      const known = theirs.map((due) => due[field]);
      if (known.some((value) => areSimilar(value, entered))) return [];
      const right = known.find((value) => value && !areOfTwoPeople(value, entered));
      if (!right) return [];
      // One below the other, the two are easy to compare.
      const both = `付款：${entered}\n分户：${right}`;
      return [`${payment.payfeename}的${titles[field]}与出险分户不一致\n${both}`];
    });
  });

/** What a payment lacks, for the user to read. */
export function lackOfPayment(payment: PrplclaimpaymentDto, isByHand: boolean): string | undefined {
  const needed: [value: unknown, message: string][] = [
    [payment.payfeename, '请输入收款人户名'],
    [payment.payeenature || !isByHand, '请选择收款人性质'],
    [payment.payobjectcode, '请选择支付对象类型'],
    [payment.identifynumber, '请输入收款人证件号码'],
    [payment.province, '请选择省份'],
    [payment.city, '请选择城市'],
    [payment.payfeebanktypecode, '请选择银行类别'],
    [payment.unitname, '请输入开户行全称'],
    [payment.accountcode, '请输入收款人账号'],
    [(payment.payreffee ?? 0) > 0, '请输入付款金额'],
  ];
  return needed.find(([value]) => !value)?.[1];
}
