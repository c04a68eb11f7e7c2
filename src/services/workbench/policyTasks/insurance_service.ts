// The money of a whole proposal: totals, taxes, subsidies, instalments and expenses.
import {
  ItemKind,
  PremiumVatReq,
  type PremiumVatResp,
} from '@/model/workbench/policyTasks/proposal/premium_vat_req';
import { PrpTplan, type PrpTsubsidy } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTfee } from '@/model/workbench/policyTasks/proposal/prp_tfee';
import type { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { DateUtil } from '@/utils/date_util';
import { propose } from '@/utils/filled_in';
import { parseNumber, safeNum } from '@/utils/json_analytic';
import { NumUtil } from '@/utils/num_util';
import { PremiumVatCalculateService } from './premium_vat_calculate_service';

export class InsuranceService {
  /**
   * Works out all figures of a proposal from its coverages. Where the gateway refuses to split off
   * the tax, the totals are 0 and the premium doesn't count as calculated.
   */
  static async calculatePremium(proposal: ProposalSaveReq): Promise<void> {
    const { coverages, tmainQueryDetailRespDto: main } = proposal;
    const sumamount = NumUtil.sumDec(coverages.map(({ amount }) => safeNum(amount)));
    const reply = await PremiumVatCalculateService.premiumVatCalculate(
      vatRequest(main ?? new PrpTmain(), coverages),
    );
    proposal.premiumCalculated = reply !== null;
    if (reply) takeTaxes(coverages, reply);
    if (main) {
      main.sumamount = reply ? Number(sumamount.toFixed(2)) : 0;
      main.sumpremium = reply?.sumPremium ?? 0;
      main.sumnotaxpremium = reply?.sumNoTaxPremium ?? 0;
    }
    proposal.tfeeQueryDetailRespDtos = currencyInfo(main);
    InsuranceService.algorithm(proposal);
    InsuranceService.calculateFeeInfo(proposal);
  }

  /** Shares the premium out and plans the instalments, unless the subsidies exceed it. */
  static algorithm(proposal: ProposalSaveReq): void {
    const subsidies = proposal.tsubsidyQueryDetailRespDtos ?? [];
    const premium = proposal.tmainQueryDetailRespDto?.sumpremium ?? 0;
    const { selfPaid, problem } = shareOut(subsidies, premium);
    if (selfPaid === null || problem) Alert(problem);
    else InsuranceService.proposalSave(proposal, selfPaid);
  }

  /** Plans one instalment for the insured and one for each subsidy. */
  static proposalSave(proposal: ProposalSaveReq, selfPaid: string): void {
    const planstartdate = proposal.tmainQueryDetailRespDto?.startdate ?? '';
    const plandate = DateUtil.inDays(12, DateUtil.getDateTime(planstartdate));
    const instalment = (fee: number) => ({
      planfee: fee,
      delinquentfee: fee,
      planstartdate,
      plandate,
    });
    const usual = { payno: 1, currency: 'CNY', paidfee: 0 };
    const subsidies = proposal.tsubsidyQueryDetailRespDtos ?? [];
    proposal.tplanQueryDetailRespDtos = [
      assign(
        selfPaidLine(proposal.tplanQueryDetailRespDtos ?? []) ??
          PrpTplan.with({ ...usual, payreason: selfPaidReason, payreasonname: '自缴保费' }),
        instalment(Number(selfPaid)),
      ),
      ...subsidies.map(({ subsidycode, subsidyname, subsidypremium }) =>
        PrpTplan.with({
          ...usual,
          ...instalment(safeNum(subsidypremium)),
          payreason: payReasons[subsidycode ?? ''] ?? null,
          payreasonname: subsidyname,
        }),
      ),
    ];
  }

  /** Expenses are shares of the premium without tax. */
  static calculateFeeInfo(proposal: ProposalSaveReq): void {
    const premium = proposal.tmainQueryDetailRespDto?.sumnotaxpremium ?? 0;
    for (const expense of proposal.texpenseQueryDetailRespDtos ?? []) {
      expense.fee = ((safeNum(expense.feerate) / 100) * premium).toFixed(2);
    }
  }
}

const tooLargeShares = '所有补贴类型的补贴比例之和要大于0或小于等于100！';
const tooLargeAmounts = '所有补贴类型的补贴金额之和要大于0并且小于等于总保费！';

interface ShareOut {
  /** What the insured pay themselves; null when the shares come to more than the whole. */
  selfPaid: string | null;
  /** What the user must be told. */
  problem?: string;
}

/**
 * Writes each subsidy's share of a premium into it. With `keepsEntered`, as long as the user edits
 * them, amounts that are right to 0.03 stay as they were typed.
 */
export function shareOut(
  subsidies: PrpTsubsidy[],
  premium: number,
  { keepsEntered = false } = {},
): ShareOut {
  const rateOf = ({ subsidyrate }: PrpTsubsidy) => safeNum(subsidyrate);
  const amountOf = ({ subsidypremium }: PrpTsubsidy) => safeNum(subsidypremium);
  const left = (paid: PrpTsubsidy[]) =>
    Math.max(0, NumUtil.sumDec([premium, ...paid.map((line) => -amountOf(line))]).toNumber());

  const shares = subsidies.filter((line) => rateOf(line) > 0);
  const percent = NumUtil.sumDec(shares.map(rateOf)).toNumber();
  for (const [index, line] of shares.entries()) {
    // Rounded each for itself, the shares of a whole can miss it by a cent.
    const isRest = percent === 100 && index === shares.length - 1;
    const share = NumUtil.sumDec([premium]).times(rateOf(line)).div(100);
    const subsidypremium = (isRest ? left(shares.slice(0, -1)) : share).toFixed(2);
    const difference = NumUtil.subtractDec(amountOf(line), Number(subsidypremium)).abs();
    const isEntered = keepsEntered && !isRest && amountOf(line) !== 0 && difference.lte(0.03);
    if (!propose(line, { subsidypremium }) && !isEntered) line.subsidypremium = subsidypremium;
  }
  if (percent > 100) {
    return { selfPaid: null, problem: tooLargeShares };
  }
  const fixed = subsidies.filter((line) => rateOf(line) <= 0 && amountOf(line) > 0);
  const exceeds = NumUtil.sumDec(fixed.map(amountOf)).gt(premium);
  return {
    selfPaid: left([...shares, ...fixed]).toFixed(2),
    problem: exceeds ? tooLargeAmounts : undefined,
  };
}

/** Why a proposal can't be saved with its subsidies: they exceed the premium. */
export function subsidyProblem(proposal: ProposalSaveReq): string {
  const subsidies = proposal.tsubsidyQueryDetailRespDtos ?? [];
  const premium = proposal.tmainQueryDetailRespDto?.sumpremium ?? 0;
  const rates = subsidies.map(({ subsidyrate }) => safeNum(subsidyrate));
  const amounts = subsidies.map(({ subsidypremium }) => safeNum(subsidypremium));
  const isNegative = (value: number) => value < 0;
  if (rates.some(isNegative) || NumUtil.sumDec(rates).gt(100)) return tooLargeShares;
  if (amounts.some(isNegative) || NumUtil.sumDec(amounts).gt(premium)) return tooLargeAmounts;
  return '';
}

/** Who pays an instalment: the insured, or the subsidy of a code. */
const selfPaidReason = 'R10';
const payReasons: Record<string, string> = {
  '03': 'RS3',
  '04': 'RS4',
  '06': 'RS6',
  '07': 'RS7',
  '08': 'RS5',
};

/** The insured's line of an earlier plan, which may have no reason yet. */
function selfPaidLine(plans: PrpTplan[]): PrpTplan | undefined {
  const [first] = plans;
  return (
    plans.find(({ payreason }) => payreason === selfPaidReason) ??
    (first?.payreason?.startsWith('RS') ? undefined : first)
  );
}

function vatRequest(main: PrpTmain, coverages: PrpTitemkindMain[]): PremiumVatReq {
  const hourOf = (hour: number | null) => (hour === null ? null : String(hour));
  const shared = {
    riskCode: main.riskcode,
    startDate: main.startdate,
    startHour: hourOf(main.starthour),
    endDate: main.enddate,
    endHour: hourOf(main.endhour),
  };
  return PremiumVatReq.with({
    businessType: '1',
    comcode: main.comcode,
    currency: 'CNY',
    formula: '1',
    riskCode: main.riskcode,
    vatFeeType: '1',
    itemKindList: coverages.map((line) =>
      ItemKind.with({
        ...shared,
        amount: safeNum(line.amount),
        premium: safeNum(line.premium),
        quantity: parseNumber(line.quantity ?? ''),
        kindCode: line.kindcode,
        itemCode: line.itemcode,
      }),
    ),
  });
}

function takeTaxes(coverages: PrpTitemkindMain[], reply: PremiumVatResp): void {
  const textOf = (value: number | null) => (value === null ? '' : NumUtil.decimalText(value));
  for (const taxed of reply.itemKindList ?? []) {
    const { kindCode, itemCode, noTaxPremium, taxFee, taxFlag, taxRate } = taxed;
    for (const line of coverages) {
      if (line.kindcode !== kindCode || line.itemcode !== itemCode) continue;
      line.notaxpremium = noTaxPremium?.toFixed(2) ?? null;
      line.taxfee = textOf(taxFee);
      line.taxflag = taxFlag;
      line.taxrate = textOf(taxRate);
    }
  }
}

function currencyInfo(main: PrpTmain | null): PrpTfee {
  const amount = main?.sumamount ?? null;
  const premium = main?.sumpremium ?? null;
  return PrpTfee.with({
    amount,
    amount1: amount,
    amount2: amount,
    currency: 'CNY',
    currency1: 'CNY',
    currency2: 'CNY',
    exchangerate1: 1,
    exchangerate2: 1,
    premium,
    premium1: premium,
    premium2: premium,
  });
}
