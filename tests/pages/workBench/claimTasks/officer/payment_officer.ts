// What officers do with a claim on the way to its payments.

import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import type { AdjustmentPayerState } from '@/pages/workBench/claimTasks/widgets/adjustment_payer_state';
import { Api } from '@/services/api/api';
import { NumUtil } from '@/utils/num_util';
import type { Fields } from '../../../../../gateway/proposals';
import { partOf } from '../../../../support/difference';
import { answerAt, loseAnswers, loseRequests, refuseOnce } from '../../../../support/gateway';
import { type Pick, pickAmount } from '../../../../support/random_officer';
import { typeKey } from '../../../../support/taps';
import { linesIn, ofBank, operands, paidFor, payeesIn, thingOf } from './claim_lines';
import { corrected, others, PaymentRules } from './payment_rules';

const middle: Pick = (choices) => choices[choices.length >> 1]!;

/** The same person under another coverage, with another card, and somebody of the same name. */
const insuredTwice = (person: Fields) => [
  person,
  { ...person, kindcode: '990001', kindname: '附加险', itemkindno: 2 },
  { ...person, areaplotno: 'XW-0999', cardnumber: `${person.cardnumber}1` },
  {
    ...person,
    familyno: 99,
    identifytype: '02',
    identifynumber: [...person.identifynumber].reverse().join(''),
    cardnumber: '6217001',
  },
];

type Payee = Partial<Record<'payfeename' | 'identifynumber' | 'accountcode', string>>;

export const reportValues = {
  insuranceStatus: '1',
  insuranceCount: '12',
  actualCount: '12',
  differentInsurance: '1',
  fullInsurance: '1',
  doubleInsurance: '0',
  growthPhase: '成熟',
};

const payeeOf = (person: QueryToClaimDto): Required<Payee> => ({
  payfeename: person.familyname!,
  identifynumber: person.identifynumber!,
  accountcode: person.cardnumber!,
});

const steps = ['survey', 'households', 'losses', 'payments', 'report'] as const;
export type Step = (typeof steps)[number];

export abstract class PaymentOfficer extends PaymentRules {
  private hesitates = false;

  /** What a save asks of the gateway. */
  protected abstract readonly saveUrls: string[];

  protected abstract load(): Promise<void>;
  /** Goes back, or on, to a step. */
  protected abstract goTo(step: Step): Promise<boolean>;
  protected abstract addHousehold(): void;
  protected abstract deleteHousehold(place: number): void;
  protected abstract addPayment(): void;
  protected abstract deletePayment(place: number): void;
  protected abstract payer(): AdjustmentPayerState;
  /** Happens on the screen when another payee was typed. */
  protected abstract updatePayments(): void;
  protected abstract saveDraft(): Promise<unknown>;
  protected abstract submit(): Promise<unknown>;
  /** A payment at the gateway, for a colleague to correct. */
  protected abstract correctStored(account: Fields): void;

  protected override agreesTo(question: string) {
    const isAboutEntries = question.includes('恢复');
    if (isAboutEntries) this.unconfirmed = null;
    const agrees = super.agreesTo(question) && (isAboutEntries || !this.hesitates);
    this.hesitates = false;
    return agrees;
  }

  constructor(...given: ConstructorParameters<typeof PaymentRules>) {
    super(...given);
    answerAt(Api.QUERYTOCLAIM, async (request, ask) => {
      const reply = await (await ask(request)).json();
      return Response.json({
        ...reply,
        queryToClaimList: reply.queryToClaimList.flatMap(insuredTwice),
      });
    });
  }

  override begin(pick: Pick): Promise<void> {
    this.mayBeStored = [this.stored()];
    for (const payment of this.stored().payments) {
      this.banks.set(payment.accountcode, partOf(payment, ofBank));
    }
    return super.begin(pick);
  }

  /** Who hears that the amounts don't add up corrects one of them. */
  async finish(): Promise<boolean> {
    for (let attempt = 0; attempt < 3; attempt++) {
      this.questions = [];
      await this.submit();
      await this.check();
      if (!this.isClosed && !this.mayDiffer()) this.faults.push('what was filled in is refused');
      if (this.isClosed || this.faults.length > 0) return true;
      if (!(await this.goTo('payments'))) return false;
      this.correctAmount();
    }
    return false;
  }

  /** Whether the payments needn't add up to the compensation, since the user has a hand in them. */
  private mayDiffer(): boolean {
    const paid = this.payments.map(({ payreffee }) => payreffee);
    const payees = this.payments.map((payment) => this.keyOf(payment));
    // A mistyped number counts as somebody else's.
    const isNamed = ({ identifynumber }: PrplclaimpaymentDto) =>
      this.households.some((line) => line.identifynumber === identifynumber);
    return (
      this.entered.hasAmounts ||
      new Set(payees).size < payees.length ||
      !this.payments.every(isNamed) ||
      NumUtil.sumCents(paid) === paidFor(this.losses)
    );
  }

  private correctAmount(): void {
    for (const payment of this.canChoosePayees ? [...this.payments] : []) {
      const { payfeename, accountcode, payreffee } = payment;
      if (!payfeename || !accountcode || !payreffee) this.askToDelete(payment);
    }
    const paid = this.payments.map(({ payreffee }) => payreffee);
    const rest = NumUtil.sumCents([paidFor(this.losses), ...paid.map((amount) => -(amount ?? 0))]);
    const payment = this.payments.find(({ payreffee }) => (payreffee ?? 0) + rest > 0);
    if (payment) this.typeAmount(payment, NumUtil.sumCents([payment.payreffee, rest]));
    // None may be spared but a whole one.
    else if (this.canChoosePayees && this.payments[0]) this.askToDelete(this.payments[0]);
  }

  private askToDelete(payment: PrplclaimpaymentDto): void {
    if (!this.hesitates) this.leavePayee(payment);
    this.deletePayment(this.payments.indexOf(payment));
  }

  protected async open(): Promise<void> {
    this.isClosed = false;
    this.hasRestored = false;
    const { entered } = this;
    await this.load();
    this.wantsEntries = true;
    const { unconfirmed } = this;
    if (unconfirmed !== null && payeesIn(this.payments) !== unconfirmed) {
      this.faults.push('what wasn’t saved is gone');
    }
    this.unconfirmed = null;
    this.recall();
    if (this.hasRestored) this.entered = entered;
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
      if (!row) return;
      Object.assign(
        row,
        pick([{ deductiblerate: pick([0, 5, 12.5, 30]) }, { deductible: 5 }, { sumrest: 3 }]),
        { claimrate: pick([80, 100]) },
      );
      row.compensate();
      this.entered.operands.set(thingOf(row), partOf(row, operands));
    }),
    'types amounts': this.at('payments', (pick) => {
      const [one, other] = [pick(this.payments), pick(this.payments)];
      if (!one || this.keyOf(one) === this.keyOf(other!)) return;
      const all = NumUtil.sumCents([one.payreffee, other!.payreffee]);
      if (all < 0.02) return;
      this.typeAmount(one, pickAmount(pick, all - 0.01));
      this.typeAmount(other!, NumUtil.sumCents([all, -one.payreffee!]));
    }),
    'types a wrong amount': this.at('payments', (pick) => {
      const payment = pick(this.payments);
      if (payment) this.typeAmount(payment, pickAmount(pick, 3000));
    }),
    'pays somebody else': this.at('payments', (pick) => {
      this.payOther(pick(this.payments), pick(others), pick);
    }),
    'pays others in place of everybody': this.at('payments', (pick) => {
      if (this.canChoosePayees && this.payments.length < 2) this.addPayment();
      for (const [place, payment] of [...this.payments].entries()) {
        this.payOther(payment, others[(place + 1) % others.length]!, pick);
      }
    }),
    'pays another farmer': this.at('payments', (pick) => {
      this.payOther(pick(this.payments), payeeOf(pick(this.persons)), pick);
    }),
    'pays somebody of the same name': this.at('payments', (pick) => {
      const payment = pick(this.payments);
      const namesake = this.persons.find(
        ({ familyname, identifynumber }) =>
          familyname === payment?.payfeename && identifynumber !== payment.identifynumber,
      );
      if (namesake) this.payOther(payment, payeeOf(namesake), pick);
    }),
    'corrects an account': this.at('payments', (pick) => {
      const payment = pick(this.payments);
      if (!payment?.payfeename || !this.canChoosePayees) return;
      const accountcode = `6228${pickAmount(pick, 9999) * 100}`;
      this.type(payment, { accountcode });
      const key = this.keyOf(payment);
      this.entered.accounts.set(key, this.isOnly(key) ? accountcode : null);
    }),
    'corrects a name': this.at('payments', (pick) => this.retype('payfeename', pick)),
    'corrects a number': this.at('payments', (pick) => this.retype('identifynumber', pick)),
    'adds a payment': this.at('payments', () => {
      if (!this.canChoosePayees || this.payments.length > 4) return;
      this.fillInPayments();
      this.addPayment();
    }),
    'deletes a payment': this.at('payments', (pick) => {
      const payment = pick(this.payments);
      if (payment && this.canChoosePayees) this.askToDelete(payment);
    }),
    'writes the calculation': this.at('report', (pick) => {
      this.calculationBefore = `经核定，赔款${pick([paidFor(this.losses), 999])}元。`;
      this.record.calculation = this.calculationBefore;
    }),
    'hesitates at the next question': () => {
      this.hesitates = true;
    },
    'goes to another step': (pick) => this.goTo(pick(steps)),
    'saves a draft': () => this.save(),
    'has a save refused': (pick) => this.save(refuseOnce(pick(this.saveUrls))),
    'loses an answer': (pick) => this.save(loseAnswers(pick(this.saveUrls))),
    'loses a request': (pick) => this.save(loseRequests(pick(this.saveUrls))),
    'is interrupted': async () => {
      this.end();
      await this.open();
    },
    'gives up what was entered': async () => {
      this.end();
      this.wantsEntries = false;
      await this.open();
    },
    'is followed by a colleague': async (pick) => {
      this.end();
      this.unconfirmed = null;
      const accountcode = `6230${pickAmount(pick, 9999) * 100}`;
      this.correctStored({ accountcode, ...this.bankOf(accountcode) });
      const stored = this.stored();
      if (stored.payments.length > 0) this.mayBeStored = [stored];
      for (const payment of stored.payments) {
        this.entered.accounts.set(this.keyOf(payment, stored.method), null);
      }
      this.noteColleague();
      this.wantsEntries = pick([true, false]);
      await this.open();
      this.isOutdated = false;
    },
  };

  /** Once the gateway has the draft, it is opened again. */
  private async save(relent = () => {}): Promise<void> {
    this.questions = [];
    const { length: count } = await this.gateway.sent(this.url);
    const before = this.mayBeStored;
    await this.saveDraft().catch(() => {});
    relent();
    await this.check();
    if (this.questions.length > 0) this.faults.push(`a draft asks: ${this.questions}`);
    const sent = (await this.gateway.sent(this.url)).slice(count).map(this.claimIn);
    this.mayBeStored = this.isClosed ? [sent.at(-1)!] : [...before, ...sent];
    this.unconfirmed = this.isClosed ? null : payeesIn(this.payments);
    if (!this.isClosed) return;
    this.end();
    await this.open();
  }

  /** What is done at a step, if nothing keeps the officer from it. */
  private at(step: Step, act: (pick: Pick) => unknown) {
    return async (pick: Pick) => {
      if (!(await this.goTo(step))) return;
      typeKey();
      act(pick);
      if (step === 'households') this.leaveHouseholds();
    };
  }

  private leaveHouseholds(): void {
    this.linesLeft = linesIn(this.households);
  }

  /** Types into the form of a payment, and leaves each field. */
  private type(payment: PrplclaimpaymentDto, payee: Payee): void {
    typeKey();
    for (const [key, value] of Object.entries(payee)) {
      const row = this.payer()
        .rowsOf(payment)
        .ofPayee(key as keyof Payee);
      row.onChanged(value);
      row.onEditingComplete();
      this.updatePayments();
    }
  }

  private payOther(
    payment: PrplclaimpaymentDto | undefined,
    { accountcode, ...payee }: Required<Payee>,
    pick: Pick,
  ): void {
    if (!payment || !this.canChoosePayees) return;
    this.leavePayee(payment);
    this.type(payment, payee);
    // Some go on first.
    const isHasty = pick([true, false]);
    if (!isHasty) this.type(payment, { accountcode });
    const key = this.keyOf(payment);
    this.entered.amounts.set(key, null);
    // What agrees with a household follows it.
    const isTheirs = this.households.some(({ cardnumber }) => cardnumber === accountcode);
    const isKnown = !isHasty && !isTheirs && this.isOnly(key);
    this.entered.accounts.set(key, isKnown ? accountcode : null);
  }

  /** Leaves the payee who they are. */
  private retype(field: 'payfeename' | 'identifynumber', pick: Pick): void {
    const payment = pick(this.payments);
    const text = payment?.[field];
    const isCorrected = `${payment?.payfeename}${payment?.identifynumber}`.includes(corrected);
    if (text && !isCorrected && this.canChoosePayees)
      this.type(payment, { [field]: text + corrected });
  }

  protected typeAmount(payment: PrplclaimpaymentDto, amount: number): void {
    payment.payreffee = amount;
    this.entered.hasAmounts = true;
    const key = this.keyOf(payment);
    this.entered.amounts.set(key, this.isOnly(key) ? amount : null);
  }

  private choose(household: PrplvirturlitemDto, pick: Pick): void {
    household.updateHouseinfo(pick(this.persons));
  }

  /** What was entered of them may go, whatever the method. */
  private leave(household: PrplvirturlitemDto): void {
    for (const method of Object.values(PaymentMethod)) {
      const key = this.keyOf(household, method);
      for (const entries of [this.entered.amounts, this.entered.accounts]) {
        if (entries.has(key)) entries.set(key, null);
      }
    }
  }

  private leavePayee(payment: PrplclaimpaymentDto): void {
    const key = this.keyOf(payment);
    const isOnly = this.isOnly(key);
    for (const entries of [this.entered.amounts, this.entered.accounts]) {
      if (isOnly) entries.delete(key);
      else entries.set(key, null);
    }
  }

  private lose(household: PrplvirturlitemDto, pick: Pick): void {
    household.lossamount = pickAmount(pick, Math.min(household.residualinsurance ?? 2000, 2000));
    for (const figure of ['lossquantity', 'disasterarea', 'affectedarea'] as const) {
      household[figure] = pickAmount(pick, 9);
    }
  }

  protected completeHouseholds(): void {
    for (const household of this.households) {
      if (!household.familyname || !household.lossamount) typeKey();
      if (!household.familyname) this.choose(household, middle);
      if (!household.lossamount) this.lose(household, middle);
      const lost = { lossdegree: 60, lossquantity: 1, disasterarea: 1, affectedarea: 1 };
      fillIn(household, { ...lost, noproductionarea: 0 });
    }
    this.leaveHouseholds();
  }

  /** Verifies what the households have lost. */
  protected completeLosses(): void {
    const { operands: known } = this.entered;
    const things = this.losses.map(thingOf);
    for (const thing of known.keys()) if (!things.includes(thing)) known.delete(thing);
    for (const row of this.losses) {
      const isNew = !known.has(thingOf(row));
      if (isNew && row.claimrate) this.faults.push('a new loss has what was entered of another');
      const lines = this.households.filter((line) => thingOf(line) === thingOf(row));
      const sumloss = NumUtil.sumCents(lines.map(({ lossamount }) => lossamount));
      if (row.sumloss === sumloss && row.claimrate) continue;
      typeKey();
      row.sumloss = sumloss;
      row.claimrate ||= 100;
      row.compensate();
      if (isNew) known.set(thingOf(row), partOf(row, operands));
    }
  }

  /** Adds payments to whoever has none, unless somebody is paid for them. */
  private payHouseholds(): void {
    for (const household of this.households) {
      const { familyname, identifynumber, cardnumber } = household;
      const payees = this.payments.map((payment) => this.keyOf(payment));
      const isForOthers = others.some((other) => payees.includes(this.keyOf(other)));
      if (isForOthers || payees.includes(this.keyOf(household))) continue;
      this.addPayment();
      const payment = this.payments.at(-1)!;
      if (payment.payfeename) continue;
      const payee = { payfeename: familyname, identifynumber, accountcode: cardnumber };
      this.type(payment, payee as Record<keyof Payee, string>);
    }
  }

  protected completePayments(): void {
    if (this.canChoosePayees) this.payHouseholds();
    this.fillInPayments();
  }

  private fillInPayments(): void {
    for (const payment of this.payments) {
      const payee = this.payeeBehind(payment, this.households);
      const accountcode = this.entered.accounts.get(this.keyOf(payment)) ?? payee?.accountcode;
      if (!payment.accountcode && accountcode) this.type(payment, { accountcode });
      fillIn(payment, {
        payeenature: payee?.identifytype?.startsWith('7') ? '2' : '1',
        payobjectcode: '01',
        ...(payee && { identifytype: payee.identifytype }),
        ...(payment.accountcode && this.bankOf(payment.accountcode)),
      });
    }
  }
}

/** Types what is still blank. */
function fillIn<R extends object>(record: R, values: Partial<R>): void {
  const blank = Object.entries(values).filter(([field]) => !(record as Fields)[field]);
  if (blank.every(([field, value]) => (record as Fields)[field] === value)) return;
  typeKey();
  Object.assign(record, Object.fromEntries(blank));
}
