// A claim in the hands of an officer: what they can do with it, and what must be true of what they submit.
import { vi } from 'vitest';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { NumUtil } from '@/utils/num_util';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import type { Fields } from '../../../../../gateway/proposals';
import { type Officer, type Pick, pickAmount } from '../../../../support/random_officer';
import { typeKey } from '../../../../support/taps';

/** What the gateway gets. */
export interface Submission {
  households: Fields[];
  losses: Fields[];
  payments: Fields[];
  calculation: string;
}

const sumOf = (amounts: (number | null)[]) => Math.round(NumUtil.sum(amounts) * 100) / 100;

const middle: Pick = (choices) => choices[choices.length >> 1]!;

const thingOf = ({ kindcode, itemcode }: Fields) => `${kindcode} ${itemcode}`;

const village = {
  payfeename: '河口村村民委员会',
  identifynumber: '54320832ME',
  accountcode: '3205',
};

export const reportValues = {
  insuranceStatus: '1',
  insuranceCount: '12',
  actualCount: '12',
  differentInsurance: '1',
  fullInsurance: '1',
  doubleInsurance: '0',
  growthPhase: '成熟',
};

export abstract class ClaimInHand implements Officer {
  readonly faults: string[] = [];
  /** What the officer was asked since they began to submit. */
  readonly questions: string[] = [];
  /** What they have typed, by payee; null where one of several payments to somebody may be gone. */
  private readonly amounts = new Map<string, number | null>();
  /** By account. */
  private readonly banks = new Map<string, string>();
  private hadCalculation = false;

  protected abstract readonly households: PrplvirturlitemDto[];
  protected abstract readonly losses: PrpllossDto[];
  protected abstract readonly payments: PrplclaimpaymentDto[];
  protected abstract readonly persons: QueryToClaimDto[];
  protected abstract readonly calculation: string | null;
  /** Each method of payment has payments of its own. */
  protected abstract readonly method: string;
  protected abstract readonly canChoosePayees: boolean;

  protected abstract load(): Promise<void>;
  /** Goes back, or on to the step with the households, the losses, the payments or the report. */
  protected abstract goTo(step: Step): Promise<boolean>;
  protected abstract addHousehold(): void;
  protected abstract deleteHousehold(place: number): void;
  protected abstract addPayment(): void;
  protected abstract deletePayment(place: number): void;
  protected abstract saveDraft(): Promise<unknown>;
  protected abstract close(): void;
  /** Gives what was submitted, or null after a refusal. */
  protected abstract submit(): Promise<Submission | null>;

  /** They say yes to every question. */
  async begin(): Promise<void> {
    vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation(async (question, yes) => {
      this.questions.push(question);
      yes();
    });
    await this.open();
  }

  async finish(): Promise<boolean> {
    const submission = await this.submit();
    const fault = submission && this.faultIn(submission);
    if (fault) this.faults.push(fault);
    return submission !== null;
  }

  private async open(): Promise<void> {
    await this.load();
    typeKey();
    this.hadCalculation = Boolean(this.calculation);
    for (const { accountcode, unitname } of this.payments) {
      if (accountcode && unitname) this.banks.set(accountcode, unitname);
    }
  }

  readonly do: Record<string, (pick: Pick) => unknown> = {
    'adds a household': this.at('households', (pick) => {
      if (this.households.length > 3) return;
      this.addHousehold();
      const added = this.households.at(-1)!;
      this.choose(added, pick);
      this.lose(added, pick);
    }),
    'deletes a household': this.at('households', (pick) => {
      if (this.households.length < 2) return;
      const household = pick(this.households);
      this.leave(household);
      this.deleteHousehold(this.households.indexOf(household));
    }),
    'chooses another person': this.at('households', (pick) => {
      const household = pick(this.households);
      this.leave(household);
      this.choose(household, pick);
    }),
    'corrects a loss': this.at('households', (pick) => this.lose(pick(this.households), pick)),
    'corrects a card': this.at('households', (pick) => {
      pick(this.households).cardnumber = `6217${pickAmount(pick, 9999) * 100}`;
    }),
    'enters a deductible': this.at('losses', (pick) => {
      const row = pick(this.losses);
      row.deductiblerate = pick([0, 5, 10, 12.5, 30]);
      row.compensate();
    }),
    'types amounts': this.at('payments', (pick) => {
      const [one, other] = [pick(this.payments), pick(this.payments)];
      if (!one || this.keyOf(one) === this.keyOf(other)) return;
      const all = sumOf([one.payreffee, other.payreffee]);
      one.payreffee = pickAmount(pick, all);
      other.payreffee = sumOf([all, -one.payreffee]);
      for (const { payreffee, ...payee } of [one, other]) {
        this.amounts.set(this.keyOf(payee), payreffee);
      }
    }),
    'pays the village': this.at('payments', (pick) => {
      const payment = pick(this.payments);
      if (!payment || !this.canChoosePayees) return;
      this.amounts.delete(this.keyOf(payment));
      Object.assign(payment, village);
      payment.unitname ||= '泽安支行';
      this.banks.set(village.accountcode, payment.unitname);
      this.amounts.set(this.keyOf(payment), null);
    }),
    'deletes a payment': this.at('payments', (pick) => {
      const payment = pick(this.payments);
      if (!payment || !this.canChoosePayees) return;
      this.amounts.delete(this.keyOf(payment));
      this.deletePayment(this.payments.indexOf(payment));
    }),
    'goes to another step': (pick) => this.goTo(pick(steps)),
    'saves a draft and opens it again': async () => {
      await this.saveDraft();
      await this.open();
    },
    'is interrupted': async () => {
      this.close();
      await this.open();
    },
  };

  /** What is done at a step, if nothing keeps the officer from it. */
  private at(step: Step, act: (pick: Pick) => unknown) {
    return async (pick: Pick) => {
      if (await this.goTo(step)) act(pick);
    };
  }

  private keyOf({ identifynumber }: Fields): string {
    return `${this.method} ${identifynumber}`;
  }

  private choose(household: PrplvirturlitemDto, pick: Pick): void {
    household.updateHouseinfo(pick(this.persons));
  }

  private leave(household: PrplvirturlitemDto): void {
    const theirs = this.households.filter((other) => this.keyOf(other) === this.keyOf(household));
    if (theirs.length > 1) this.amounts.set(this.keyOf(household), null);
  }

  private lose(household: PrplvirturlitemDto, pick: Pick): void {
    household.lossamount = pickAmount(pick, Math.min(household.residualinsurance ?? 2000, 2000));
  }

  protected completeHouseholds(): void {
    for (const household of this.households) {
      if (!household.familyname) this.choose(household, middle);
      if (!household.lossamount) this.lose(household, middle);
      household.lossdegree ||= 60;
      household.lossquantity ??= 1;
      household.disasterarea ??= 1;
      household.affectedarea ??= 1;
      household.noproductionarea ??= 0;
    }
  }

  /** Verifies what the households have lost. */
  protected completeLosses(): void {
    for (const row of this.losses) {
      const lines = this.households.filter((line) => thingOf(line) === thingOf(row));
      row.sumloss = sumOf(lines.map(({ lossamount }) => lossamount));
      row.claimrate ||= 100;
      row.compensate();
    }
  }

  /** Adds payments to whoever has none, unless the village is paid for them. */
  private payHouseholds(): void {
    for (const { familyname, identifytype, identifynumber, cardnumber } of this.households) {
      const payees = this.payments.map((payment) => payment.identifynumber);
      if (payees.includes(village.identifynumber) || payees.includes(identifynumber)) continue;
      this.addPayment();
      const payment = this.payments.at(-1)!;
      if (payment.payfeename) continue;
      Object.assign(payment, { payfeename: familyname, identifytype, identifynumber });
      payment.accountcode = cardnumber;
      const lines = this.households.filter((line) => line.identifynumber === identifynumber);
      const shares = lines.map((line) => shareOf(line, this.households, this.losses));
      payment.payreffee = sumOf(shares);
    }
  }

  protected completePayments(): void {
    if (this.canChoosePayees) this.payHouseholds();
    for (const payment of this.payments) {
      payment.payeenature ||= '1';
      payment.payobjectcode ||= '01';
      payment.province ||= '江苏省';
      payment.provincename ||= '320000000000';
      payment.city ||= '淮安市';
      payment.cityname ||= '320800000000';
      payment.payfeebanktypecode ||= '103';
      if (payment.unitname) continue;
      const { accountcode } = payment;
      payment.unitname = this.banks.get(accountcode!) ?? `${accountcode}的开户行`;
      this.banks.set(accountcode!, payment.unitname);
    }
  }

  /** The first thing that is wrong with what was submitted. */
  faultIn({ households, losses, payments, calculation }: Submission): string | undefined {
    const compensation = paidFor(losses);
    const paid = payments.filter(({ payreffee }) => payreffee);
    const isAsked = (about: string) => this.questions.some((question) => question.includes(about));
    if (paid.some(({ payreffee }) => sumOf([payreffee]) !== payreffee)) {
      return 'a payment isn’t in whole cents';
    }
    if (sumOf(paid.map(({ payreffee }) => payreffee)) !== compensation) {
      return 'the payments don’t add up to the compensation';
    }
    if (paid.some((row) => !row.payfeename || !row.accountcode || !row.unitname)) {
      return 'a payment has no payee, account or bank';
    }
    if (paid.some((row) => row.unitname !== this.banks.get(row.accountcode))) {
      return 'a payment names the bank of another account';
    }
    if (this.hadCalculation && !calculation) return 'the calculation was emptied';
    if (calculation && !calculation.includes(`${compensation}元`) && !isAsked('赔款计算过程')) {
      return 'the calculation is about another compensation';
    }
    const isForAll = paid.some(({ payfeename }) => payfeename === village.payfeename);
    for (const key of new Set([...households, ...paid].map((row) => this.keyOf(row)))) {
      const theirs = paid.filter((row) => this.keyOf(row) === key);
      const lines = households.filter((row) => this.keyOf(row) === key);
      const amounts = theirs.map(({ payreffee }) => payreffee);
      const typed = this.amounts.get(key);
      if (typed === null || (isForAll && theirs.length === 0)) continue;
      if (typed !== undefined && !amounts.includes(typed)) return 'a typed amount is lost';
      if (typed !== undefined || isAsked(lines[0]?.familyname ?? theirs[0]!.payfeename)) continue;
      const due = sumOf(lines.map((line) => shareOf(line, households, losses)));
      if (Math.abs(sumOf([...amounts, -due])) > 0.01 * households.length) {
        return 'somebody isn’t paid what their households are due';
      }
      const cards = lines.map(({ cardnumber }) => cardnumber);
      if (theirs.some(({ accountcode }) => !cards.includes(accountcode))) {
        return 'somebody is paid to another account';
      }
    }
    return undefined;
  }
}

const paidFor = (losses: Fields[]) => sumOf(losses.map(({ sumrealpay }) => sumrealpay ?? 0));

/** A household's part of what is paid for the thing that it has lost. */
function shareOf(line: Fields, households: Fields[], losses: Fields[]): number {
  const isOfThing = (other: Fields) => thingOf(other) === thingOf(line);
  const lost = sumOf(households.filter(isOfThing).map(({ lossamount }) => lossamount));
  return (line.lossamount * paidFor(losses.filter(isOfThing))) / lost;
}

const steps = ['households', 'losses', 'payments', 'report'] as const;
export type Step = (typeof steps)[number];
