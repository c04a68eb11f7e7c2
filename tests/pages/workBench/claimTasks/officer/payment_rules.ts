// What officers know of the payments of a claim, and what must be true of all that goes out.

import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { NumUtil } from '@/utils/num_util';
import type { Fields } from '../../../../../gateway/proposals';
import { partOf } from '../../../../support/difference';
import {
  areClose,
  areInLine,
  linesIn,
  lossesIn,
  ofBank,
  operands,
  paidFor,
  payeesIn,
  shareOf,
  thingOf,
} from './claim_lines';
import { ClaimOfficer } from './claim_officer';

/** A claim as the gateway gets it, or has it. */
export interface Claim {
  isSubmitted: boolean;
  /** How the payments are entered: each method has its own. */
  method: string;
  households: Fields[];
  losses: Fields[];
  payments: Fields[];
  /** What the claim says that it pays. */
  compensation: number | null;
  calculation: string;
  /** All of it. */
  record: Fields;
}

/** Whom officers pay who aren't insured, some into several accounts. */
export const others = [
  ['河口村村民委员会', '71', '54320832ME', '3205'],
  ['河口村村民委员会', '71', '54320832ME', '3206'],
  ['泽安县丰禾农机合作社', '73', '93320832MA', '1005'],
  ['王小满', '01', '320832199001011234', '621700'],
].map(([payfeename, identifytype, identifynumber, accountcode]) => ({
  payfeename: payfeename!,
  identifytype: identifytype!,
  identifynumber: identifynumber!,
  accountcode: accountcode!,
}));

const cities = [
  { province: '江苏省', provincename: '320000000000', city: '淮安市', cityname: '320800000000' },
  { province: '北京市', provincename: '110000000000', city: '北京市', cityname: '110100000000' },
];

/** How the officer's own spelling of a payee ends. */
export const corrected = '改';

/** What somebody has entered of the payments, by payee; null where it may be gone, or is one of several. */
class Entered {
  readonly amounts = new Map<string, number | null>();
  hasAmounts = false;
  readonly accounts = new Map<string, string | null>();
  /** By thing, how its compensation is worked out. */
  readonly operands = new Map<string, Fields>();
  /** What only one kind of claim has. */
  readonly form: Fields = {};
}

export abstract class PaymentRules extends ClaimOfficer {
  protected entered = new Entered();
  protected readonly banks = new Map<string, Fields>();
  protected calculationBefore = '';
  /** One of these must be there when the claim opens again. */
  protected mayBeStored: Claim[] = [];
  /** Whom a save was to pay that wasn't confirmed. */
  protected unconfirmed: string | null = null;
  /** As the officer left them. */
  protected linesLeft = '';

  protected abstract readonly households: PrplvirturlitemDto[];
  protected abstract readonly losses: PrpllossDto[];
  protected abstract readonly payments: PrplclaimpaymentDto[];
  protected abstract readonly persons: QueryToClaimDto[];
  protected abstract readonly record: { calculation: string | null };
  protected abstract readonly method: string;
  protected abstract readonly canChoosePayees: boolean;

  /** A claim in what was sent. */
  protected abstract claimIn(request: Fields): Claim;
  /** What the gateway has. */
  protected abstract stored(): Claim;
  /** Looks at what else was entered. */
  protected recallForm(_claim: Claim): void {}
  protected faultInForm(_claim: Claim): string | undefined {
    return undefined;
  }

  /** Looks at what others, and earlier saves, have entered. */
  protected recall(): void {
    this.entered = new Entered();
    /** An amount that was blank may be filled in. */
    const filledIn = (payment: Fields, place: number): Fields => ({
      ...payment,
      payreffee: payment.payreffee ?? this.payments[place]?.payreffee,
    });
    const isShown = ({ payments, households, losses }: Claim) =>
      linesIn(households) === linesIn(this.households) &&
      lossesIn(losses) === lossesIn(this.losses) &&
      (payeesIn(payments.map(filledIn)) === payeesIn(this.payments) ||
        // They are made from the households.
        (payments.length === 0 && !this.canChoosePayees));
    const claim = [this.stored(), ...this.mayBeStored].find(isShown);
    if (!claim && !this.hasRestored) this.faults.push('a claim opens with something else');
    const stored = claim ?? this.mayBeStored[0]!;
    const { payments, households, losses, method } = stored;
    this.recallForm(stored);
    this.linesLeft = linesIn(this.households);
    for (const row of losses) this.entered.operands.set(thingOf(row), partOf(row, operands));
    const keyOf = (row: Fields) => this.keyOf(row, method);
    this.calculationBefore = this.record.calculation ?? '';
    for (const payment of payments) {
      const key = keyOf(payment);
      const lines = households.filter((line) => keyOf(line) === key);
      const theirs = payments.filter((other) => keyOf(other) === key);
      const due = NumUtil.sumCents(lines.map((line) => shareOf(line, households, losses)));
      if (theirs.length > 1 || lines.length > 1) {
        this.entered.amounts.set(key, null);
        this.entered.accounts.set(key, null);
        continue;
      }
      const isKnown = areInLine(households, losses);
      if (!isKnown) this.entered.amounts.set(key, null);
      else if (!areClose(payment.payreffee, due, households))
        this.entered.amounts.set(key, payment.payreffee);
      if (lines[0]?.cardnumber !== payment.accountcode) {
        this.entered.accounts.set(key, payment.accountcode || null);
      }
    }
    // What is stored for a mistyped number doesn't follow either, when that is corrected.
    const numbers = households.map(({ identifynumber }) => identifynumber);
    const areNamed = payments.every(({ identifynumber }) => numbers.includes(identifynumber));
    this.entered.hasAmounts = this.entered.amounts.size > 0 || !areNamed;
  }

  protected keyOf({ identifynumber }: Fields, method = this.method): string {
    return `${method} ${identifynumber?.replaceAll(corrected, '')}`;
  }

  private faultInLoss(row: Fields): string | undefined {
    const entered = this.entered.operands.get(thingOf(row)) ?? {};
    const isLost = Object.keys(entered).some((name) => (row[name] || 0) !== (entered[name] || 0));
    if (isLost) return 'what was entered of a loss is gone';
    const part = ((row.sumloss - (row.sumrest ?? 0)) * row.claimrate) / 100;
    const share = part * (1 - (row.deductiblerate ?? 0) / 100);
    const paid = Math.max(0, Math.min(part - (row.deductible ?? 0), share));
    return Math.abs(paid - row.sumrealpay) > 1e-6 ? 'a loss is paid otherwise' : undefined;
  }

  /** Whom a payment is to, by their number. */
  protected payeeBehind(payment: Fields, households: Fields[]): Fields | undefined {
    const isTheirs = (payee: Fields) => this.keyOf(payee) === this.keyOf(payment);
    const person = households.find(isTheirs) ?? this.persons.find(isTheirs);
    if (!person) return others.find(isTheirs);
    const { familyname: payfeename, identifytype, cardnumber: accountcode } = person;
    return { payfeename, identifytype, accountcode };
  }

  /** Whether there is one payment to them: of several nobody can tell which is meant. */
  protected isOnly(key: string): boolean {
    return this.payments.filter((other) => this.keyOf(other) === key).length === 1;
  }

  protected bankOf(account: string): Fields {
    const last = Number(account.at(-1));
    const ofAccount = {
      unitname: `${account}的开户行`,
      payfeebanktypecode: `10${last % 5}`,
      ...cities[last % 2],
    };
    return this.banks.get(account) ?? ofAccount;
  }

  /** The first thing that is wrong with what was sent. */
  protected faultIn(request: Fields): string | undefined {
    const claim = this.claimIn(request);
    const { losses, payments, calculation, isSubmitted } = claim;
    // After a refusal the gateway gets back what it may have had before.
    const known = [
      this.unconfirmed,
      ...this.mayBeStored.map((stored) => payeesIn(stored.payments)),
    ];
    if (!isSubmitted && known.includes(payeesIn(payments))) return undefined;
    const compensation = paidFor(losses);
    const paid = payments.filter(({ payreffee }) => payreffee);
    const isAsked = (about: string) => this.questions.some((question) => question.includes(about));
    if (paid.some(({ payreffee }) => NumUtil.sumCents([payreffee]) !== payreffee)) {
      return 'a payment isn’t in whole cents';
    }
    const numbers = new Set(payments.map(({ serialno }) => serialno));
    if (numbers.size < payments.length) return 'two payments have one number';
    if (payments.some(({ paytype, payway }) => paytype !== 'c' || !payway)) {
      return 'a payment isn’t known for one';
    }
    if (losses.length > 0 && NumUtil.sumCents([claim.compensation]) !== compensation) {
      return 'the claim tells another compensation';
    }
    for (const payment of payments) {
      const bank = payment.accountcode ? this.bankOf(payment.accountcode) : {};
      if (ofBank.some((field) => payment[field] && payment[field] !== bank[field])) {
        return 'a payment names the bank of another account';
      }
    }
    const inLosses = losses.map((row) => this.faultInLoss(row)).find(Boolean);
    const fault = inLosses ?? this.faultInForm(claim);
    if (fault) return fault;
    if (calculation !== this.calculationBefore) return 'the calculation has changed';
    if (isSubmitted) {
      if (NumUtil.sumCents(paid.map(({ payreffee }) => payreffee)) !== compensation) {
        return 'the payments don’t add up to the compensation';
      }
      if (paid.some((row) => !row.payfeename || !row.accountcode || !row.unitname)) {
        return 'a payment has no payee, account or bank';
      }
      const isOutdated = calculation && !calculation.includes(`${compensation}元`);
      if (isOutdated && !isAsked('赔款计算过程')) return 'the calculation is outdated';
      if (payeesIn(payments) !== payeesIn(this.payments)) return 'the screen shows other payments';
      const isCorrected = (row: Fields) =>
        `${row.payfeename}${row.identifynumber}`.includes(corrected) &&
        claim.households.some((line) => this.keyOf(line) === this.keyOf(row));
      if (paid.some(isCorrected) && !isAsked('不同') && !isAsked('应得'))
        return 'a payee isn’t quite who is insured';
      const isElsewhere = (row: Fields) => {
        const theirs = claim.households.filter(
          (line) => line.identifynumber === row.identifynumber,
        );
        const cards = theirs.flatMap(({ cardnumber }) => cardnumber || []);
        return cards.length > 0 && !cards.includes(row.accountcode);
      };
      if (paid.some(isElsewhere) && !isAsked('账号')) return 'another account is paid unasked';
    }
    return this.faultInPayees(claim, paid);
  }

  private faultInPayee(payment: Fields, households: Fields[], isSubmitted: boolean) {
    const payee = this.payeeBehind(payment, households);
    if (!payee) return undefined;
    const { payfeename, identifytype } = payment;
    if (payfeename?.replaceAll(corrected, '') !== payee.payfeename) {
      return 'somebody is paid under another name';
    }
    // In a draft it may not be chosen yet.
    const isOfAnother = (identifytype || isSubmitted) && identifytype !== payee.identifytype;
    return isOfAnother ? 'somebody has the papers of another payee' : undefined;
  }

  private faultInPayees(
    { households, losses, method, isSubmitted }: Claim,
    paid: Fields[],
  ): string | undefined {
    const isAsked = (about: string) =>
      this.questions.some((question) => RegExp(about).test(question));
    const { amounts, accounts } = this.entered;
    for (const key of new Set([...households, ...paid].map((row) => this.keyOf(row)))) {
      const theirs = paid.filter((row) => this.keyOf(row) === key);
      const lines = households.filter((row) => this.keyOf(row) === key);
      // A draft may not tell yet whom it pays.
      if (lines.length === 0 && !theirs[0]!.payfeename) continue;
      const isOfNamesake = (line: Fields) =>
        !lines.includes(line) &&
        theirs.some(
          ({ payfeename, accountcode }) =>
            payfeename === line.familyname && accountcode === line.cardnumber,
        );
      if (households.some(isOfNamesake)) return 'somebody is paid to the account of a namesake';
      const fault = theirs.map((row) => this.faultInPayee(row, lines, isSubmitted)).find(Boolean);
      if (fault) return fault;
      const typed = amounts.get(key);
      const account = accounts.get(key);
      const cards = lines.map(({ cardnumber }) => cardnumber);
      // Whoever has another number than the household is left as they were entered.
      const isNamed = lines[0]?.identifynumber === theirs[0]?.identifynumber;
      const hasKnownAccount = account !== null && (account || isNamed);
      if (theirs.length > 0 && hasKnownAccount) {
        const isRight = ({ accountcode }: Fields) =>
          (!accountcode && !isSubmitted) ||
          (account ? accountcode === account : cards.includes(accountcode));
        if (!theirs.some(isRight)) return 'somebody is paid to another account';
      }
      const isPaidTo = (card: string) => theirs.some(({ accountcode }) => accountcode === card);
      const isByCard = method !== PaymentMethod.byHand && account === undefined;
      if (isByCard && lines.some((line) => line.lossamount && !isPaidTo(line.cardnumber))) {
        return 'nothing is paid to a card';
      }
      const got = theirs.map(({ payreffee }) => payreffee);
      if (typed && theirs.length > 0 && !got.includes(typed)) {
        return 'a typed amount is lost';
      }
      // A draft may lack what a later step does.
      const isFilledIn = typed === undefined && isNamed && theirs.length === 1;
      if (!isSubmitted && !(isFilledIn && areInLine(households, losses))) continue;
      const due = NumUtil.sumCents(lines.map((line) => shareOf(line, households, losses)));
      const name = lines[0]?.familyname ?? theirs[0]!.payfeename;
      // Not all who get nothing are named.
      const isCounted = isAsked(got.length === 0 ? '等\\d+户' : '另有\\d+人');
      const isKnown = isCounted || isAsked(`${name}(（.*?）)?应得`);
      if (!areClose(NumUtil.sumCents(got), due, households) && !isKnown) {
        return 'somebody isn’t paid what is due to them';
      }
    }
    return undefined;
  }
}
