// What must be right about the payments of a claim before it is submitted.
import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { Alert } from '@/utils/alert';
import { NumUtil } from '@/utils/num_util';
import { StringExt } from '@/utils/string_ext';
import { userAgrees } from '@/widgets/base/answer_to';
import { mostHouseholds } from '../widgets/claim_lines';
import { type Due, duesOf, type Losing, outdatedLosses, personOf } from './dues';

interface Submitted extends Losing {
  payments: PrplclaimpaymentDto[] | null;
  compensation: number | null;
  paymententrymethod?: string | null;
}

/** How many payments are named that lack something. */
const mostShown = 3;

/**
 * Refuses payments that lack something or don't add up to the compensation. Asks whether somebody, insured or
 * not, is to get something else than is due to them, or a loss is to count otherwise than the households have it.
 */
export async function maySubmitPayments(claim: Submitted): Promise<boolean> {
  const dues = duesOf(claim);
  const payments = (claim.payments ?? []).filter(({ payreffee }) => payreffee);
  const [paid, compensation] = [sumOf(payments), claim.compensation ?? 0];
  const differences = [
    outdatedLosses(claim) || [],
    othersIn(payments, dues),
    differencesIn(payments, dues),
  ]
    .flat()
    .join('；\n');
  const sums = `付款金额合计${paid}元，与赔款${compensation}元不一致。${differences}`;
  const problem = lackIn(claim) || (paid === compensation ? null : sums);
  if (problem) Alert(problem);
  return !problem && (!differences || userAgrees(`${differences}，确定提交吗？`));
}

/** Names the place, too: it may be a few steps back. */
export function lackIn({ payments, paymententrymethod }: Submitted): string {
  const isByHand = (paymententrymethod ?? PaymentMethod.byHand) === PaymentMethod.byHand;
  const incomplete = (payments ?? []).flatMap((payment) => {
    // The list of all households also has those who get nothing.
    if (!isByHand && !payment.payreffee) return [];
    const lacks = lacksOf(payment, isByHand);
    const titles = lacks.map((lack) => lack.replace(/^请(选择|输入)/, '')).join('、');
    const advice = payment.payreffee ? '' : '，不付款请删除';
    return titles ? [`${payment.payfeename ?? ''}缺少${titles}${advice}`] : [];
  });
  const shown = incomplete.slice(0, mostShown).join('；\n');
  const count = incomplete.length > mostShown ? `；\n共${incomplete.length}条` : '';
  return shown && `请补充“支付对象信息”：\n${shown}${count}`;
}

const sumOf = (rows: Pick<Due, 'payreffee'>[]) =>
  NumUtil.sumCents(rows.map(({ payreffee }) => payreffee));

/**
 * Who gets something else than is due to them, first those to whom nothing is. Those who get nothing are together
 * in one entry.
 */
function differencesIn(payments: Due[], dues: Due[]): string[] {
  const names = new Map([...payments, ...dues].map((row) => [personOf(row), row.payfeename]));
  const people = [...names].map(([person, name]) => {
    const amountIn = (rows: Due[]) => sumOf(rows.filter((row) => personOf(row) === person));
    const isShared = [...names.values()].filter((other) => other === name).length > 1;
    const payee = isShared ? `${name}（${person}）` : name || '未选择被保人的分户';
    const due = amountIn(dues);
    return { due, paid: amountIn(payments), text: `${payee}应得赔款${due}元` };
  });
  // Even if nothing is due to them: a rate may be missing. Only some of them are named.
  const unpaid = people
    .filter(({ paid }) => !paid)
    .toSorted((a, b) => b.due - a.due)
    .map(({ text }) => text);
  const paid = people
    // Others may round a share up or down.
    .filter(({ due, paid }) => paid && Math.abs(due - paid) > 0.015)
    .toSorted((a, b) => a.due - b.due)
    .map(({ paid, text }) => `${text}，付款金额为${paid}元`);
  // The office may have entered one for each farmer of a village that is insured as a whole.
  const more = paid.splice(mostHouseholds).length;
  return [
    ...paid,
    ...(more > 0 ? [`另有${more}人的付款金额不一致`] : []),
    ...(unpaid.length > 0 ? [`${StringExt.firstOfHouseholds(unpaid)}，未付款`] : []),
  ];
}

const titles = { payfeename: '户名', accountcode: '账号' } as const;

/** Who is paid under another name, or into another account, than their households have. */
const othersIn = (payments: Due[], dues: Due[]): string[] =>
  payments.flatMap((payment) => {
    const theirs = dues.filter((due) => personOf(due) === personOf(payment));
    return (Object.keys(titles) as (keyof typeof titles)[]).flatMap((field) => {
      const known = new Set(theirs.flatMap((due) => due[field] || []));
      if (known.size === 0 || !payment[field] || known.has(payment[field])) return [];
      // One below the other, they are easy to compare.
      const both = `付款：${payment[field]}\n分户：${[...known].join('、')}`;
      return [`${payment.payfeename}的证件号码与分户相同，${titles[field]}不同\n${both}`];
    });
  });

/** Whoever is paid in cash needs no account. */
export const isInCash = ({ paywayname }: PrplclaimpaymentDto) => !!paywayname?.includes('现金');

/** What a payment lacks, for the user to read. */
export function lacksOf(payment: PrplclaimpaymentDto, isByHand: boolean): string[] {
  const isCash = isInCash(payment);
  const needed: [value: unknown, message: string][] = [
    [payment.payfeename, '请输入收款人户名'],
    [payment.payeenature || !isByHand, '请选择收款人性质'],
    [payment.payobjectcode, '请选择支付对象类型'],
    [payment.identifynumber, '请输入收款人证件号码'],
    [payment.province || isCash, '请选择省份'],
    [payment.city || isCash, '请选择城市'],
    [payment.payfeebanktypecode || isCash, isByHand ? '请选择银行类别' : '请选择开户银行名称'],
    [payment.unitname || isCash, isByHand ? '请输入开户行全称' : '请输入开户银行'],
    [payment.accountcode || isCash, '请输入收款人账号'],
    [(payment.payreffee ?? 0) > 0, '请输入付款金额'],
    [payment.identifytype || !isByHand, '请选择收款人证件类型'],
  ];
  return needed.flatMap(([value, message]) => (value ? [] : [message]));
}
