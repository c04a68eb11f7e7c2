// A claim in the hands of an officer: what they can do with it, and what must be true of all that goes out.

import { vi } from 'vitest';
import { navigator } from '@/controller/router/navigator';
import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import type { AdjustmentPayerState } from '@/pages/workBench/claimTasks/widgets/adjustment_payer_state';
import { Api } from '@/services/api/api';
import { NumUtil } from '@/utils/num_util';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { findClaim } from '../../../../../gateway/claims';
import type { Fields } from '../../../../../gateway/proposals';
import {
  answerAt,
  loseAnswers,
  loseRequests,
  refuseOnce,
  type SampleGateway,
} from '../../../../support/gateway';
import { type Officer, type Pick, pickAmount } from '../../../../support/random_officer';
import { typeKey } from '../../../../support/taps';
import {
  areClose,
  areInLine,
  linesIn,
  lossesIn,
  ofBank,
  operands,
  paidFor,
  partOf,
  payeesIn,
  shareOf,
  thingOf,
} from './claim_lines';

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

const middle: Pick = (choices) => choices[choices.length >> 1]!;

/** Whom officers pay who aren't insured, some into several accounts. */
const others = [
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

/** How the officer's own spelling of a payee ends. */
const corrected = '改';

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

/** What somebody has entered of the payments, by payee; null where it may be gone, or is one of several. */
class Entered {
  readonly amounts = new Map<string, number | null>();
  hasAmounts = false;
  readonly accounts = new Map<string, string | null>();
  /** By thing, how its compensation is worked out. */
  readonly operands = new Map<string, Fields>();
  /** What only one kind of claim has. */
  readonly form: Fields = {};
  /** Who was chosen though nobody owes them anything. */
  readonly payees = new Set<string>();
}

const steps = ['survey', 'households', 'losses', 'payments', 'report'] as const;
export type Step = (typeof steps)[number];

export abstract class ClaimInHand implements Officer {
  readonly faults: string[] = [];
  /** What the officer was asked since the last save began. */
  private questions: string[] = [];
  protected entered = new Entered();
  private readonly banks = new Map<string, Fields>();
  private calculationBefore = '';
  /** One of these must be there when the claim opens again. */
  private mayBeStored: Claim[] = [];
  private savesSeen = 0;
  private wantsEntries = true;
  private hasRestored = false;
  /** Whom a save was to pay that wasn't confirmed. */
  private unconfirmed: string | null = null;
  private hesitates = false;
  /** Amounts typed for a plot, where each has a payment of its own. */
  private readonly ofPlots = new Map<PrplvirturlitemDto, number>();
  /** As the officer left them. */
  protected linesLeft = '';

  protected abstract readonly households: PrplvirturlitemDto[];
  protected abstract readonly losses: PrpllossDto[];
  protected abstract readonly payments: PrplclaimpaymentDto[];
  protected abstract readonly persons: QueryToClaimDto[];
  protected abstract readonly record: { calculation: string | null };
  protected abstract readonly method: string;
  protected abstract readonly canChoosePayees: boolean;
  /** The path of the screen that a save leads back to. */
  protected abstract readonly list: string;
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
  protected abstract close(): void;
  protected abstract submit(): Promise<unknown>;
  /** All that was saved so far. */
  protected abstract sent(): Promise<Claim[]>;
  /** What the gateway has. */
  protected abstract stored(): Claim;
  /** A payment there, for a colleague to correct. */
  protected abstract correctStored(account: Fields): void;
  /** Looks at what else was entered. */
  protected recallForm(_claim: Claim): void {}
  protected faultInForm(_claim: Claim): string | undefined {
    return undefined;
  }

  constructor(
    protected readonly registno: string,
    protected readonly gateway: SampleGateway,
  ) {}

  protected get claim() {
    return findClaim(this.gateway.state, this.registno)!;
  }

  async begin(): Promise<void> {
    const ask = vi.spyOn(ShowDialogPage, 'showCommonDialog');
    ask.mockImplementation(async (question, yes, { cancel } = {}) => {
      this.questions.push(question);
      const isAboutEntries = question.includes('恢复');
      const agrees = isAboutEntries ? this.wantsEntries : !this.hesitates;
      if (isAboutEntries) this.hasRestored = agrees;
      if (isAboutEntries) this.unconfirmed = null;
      this.hesitates = false;
      if (agrees) yes();
      else cancel?.();
    });
    answerAt(Api.QUERYTOCLAIM, async (request, ask) => {
      const reply = await (await ask(request)).json();
      return Response.json({
        ...reply,
        queryToClaimList: reply.queryToClaimList.flatMap(insuredTwice),
      });
    });
    this.mayBeStored = [this.stored()];
    for (const payment of this.stored().payments) {
      this.banks.set(payment.accountcode, partOf(payment, ofBank));
    }
    await this.open();
  }

  /** Who hears that the amounts don't add up corrects one of them. */
  async finish(): Promise<boolean> {
    for (let attempt = 0; attempt < 3; attempt++) {
      this.questions = [];
      await this.submit();
      await this.lookAtSaves();
      if (!this.isClosed && !this.mayDiffer()) this.faults.push('what was filled in is refused');
      if (this.isClosed || this.faults.length > 0) return true;
      if (!(await this.goTo('payments'))) return false;
      this.correctAmount();
    }
    return false;
  }

  end(): void {
    this.close();
  }

  /** Whether the payments needn't add up to the compensation, since amounts were typed. */
  private mayDiffer(): boolean {
    const paid = this.payments.map(({ payreffee }) => payreffee);
    return (
      this.entered.hasAmounts ||
      this.entered.payees.size > 1 ||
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
  }

  private askToDelete(payment: PrplclaimpaymentDto): void {
    if (!this.hesitates) this.leavePayee(payment);
    this.deletePayment(this.payments.indexOf(payment));
  }

  private async open(wantsEntries = true): Promise<void> {
    this.wantsEntries = wantsEntries;
    this.hasRestored = false;
    this.ofPlots.clear();
    const { entered } = this;
    await this.load();
    const { unconfirmed } = this;
    if (unconfirmed !== null && payeesIn(this.payments) !== unconfirmed) {
      this.faults.push('what wasn’t saved is gone');
    }
    this.unconfirmed = null;
    this.recall();
    if (this.hasRestored) this.entered = entered;
  }

  /** Looks at what others, and earlier saves, have entered. */
  private recall(): void {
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
      if (lines.length === 0) this.entered.payees.add(key);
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
    this.entered.hasAmounts = this.entered.amounts.size > 0;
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
      this.close();
      await this.open();
    },
    'gives up what was entered': async () => {
      this.close();
      await this.open(false);
    },
    'is followed by a colleague': async (pick) => {
      this.close();
      this.unconfirmed = null;
      const accountcode = `6230${pickAmount(pick, 9999) * 100}`;
      this.correctStored({ accountcode, ...this.bankOf(accountcode) });
      const stored = this.stored();
      if (stored.payments.length > 0) this.mayBeStored = [stored];
      for (const payment of stored.payments) {
        this.entered.accounts.set(this.keyOf(payment, stored.method), null);
      }
      await this.open(pick([true, false]));
    },
  };

  /** Once the gateway has the draft, it is opened again. */
  private async save(relent = () => {}): Promise<void> {
    this.questions = [];
    const count = this.savesSeen;
    const before = this.mayBeStored;
    await this.saveDraft().catch(() => {});
    relent();
    await this.lookAtSaves();
    if (this.questions.length > 0) this.faults.push(`a draft asks: ${this.questions}`);
    const sent = (await this.sent()).slice(count);
    this.mayBeStored = this.isClosed ? [sent.at(-1)!] : [...before, ...sent];
    this.unconfirmed = this.isClosed ? null : payeesIn(this.payments);
    if (!this.isClosed) return;
    this.close();
    await this.open();
  }

  /** Whether a save has led back to the list. */
  private get isClosed(): boolean {
    return navigator.top?.name === this.list;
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

  private keyOf({ identifynumber }: Fields, method = this.method): string {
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
  private payeeBehind(payment: Fields, households: Fields[]): Fields | undefined {
    const isTheirs = (payee: Fields) => this.keyOf(payee) === this.keyOf(payment);
    const person = households.find(isTheirs) ?? this.persons.find(isTheirs);
    if (!person) return others.find(isTheirs);
    const { familyname: payfeename, identifytype, cardnumber: accountcode } = person;
    return { payfeename, identifytype, accountcode };
  }

  /** Whether there is one payment to them: of several nobody can tell which is meant. */
  private isOnly(key: string): boolean {
    return this.payments.filter((other) => this.keyOf(other) === key).length === 1;
  }

  private bankOf(account: string): Fields {
    const last = Number(account.at(-1));
    const ofAccount = {
      unitname: `${account}的开户行`,
      payfeebanktypecode: `10${last % 5}`,
      ...cities[last % 2],
    };
    return this.banks.get(account) ?? ofAccount;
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
    this.entered.payees.add(key);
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
    const household = this.households[this.payments.indexOf(payment)]!;
    if (this.method === PaymentMethod.byHousehold) this.ofPlots.set(household, amount);
    this.entered.hasAmounts = true;
    const key = this.keyOf(payment);
    this.entered.amounts.set(key, this.isOnly(key) ? amount : null);
  }

  private choose(household: PrplvirturlitemDto, pick: Pick): void {
    household.updateHouseinfo(pick(this.persons));
  }

  /** One of several payments to them may go. */
  private leave(household: PrplvirturlitemDto): void {
    this.ofPlots.delete(household);
    const key = this.keyOf(household);
    if (this.households.filter((other) => this.keyOf(other) === key).length < 2) return;
    this.entered.amounts.set(key, null);
    this.entered.accounts.set(key, null);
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

  private async lookAtSaves(): Promise<void> {
    const saves = await this.sent();
    // After a refusal the gateway gets back what it may have had before.
    const known = [this.unconfirmed, ...this.mayBeStored.map(({ payments }) => payeesIn(payments))];
    const isNews = ({ payments }: Claim) => !known.includes(payeesIn(payments));
    const news = saves.slice(this.savesSeen).filter((claim) => claim.isSubmitted || isNews(claim));
    this.savesSeen = saves.length;
    const fault = news.map((claim) => this.faultIn(claim)).find(Boolean);
    if (fault) this.faults.push(fault);
  }

  /** The first thing that is wrong with what was sent. */
  private faultIn(claim: Claim): string | undefined {
    const { losses, payments, calculation, isSubmitted } = claim;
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
    const isMoved = ([household, amount]: [PrplvirturlitemDto, number]) =>
      payments[this.households.indexOf(household)]?.payreffee !== amount;
    if (claim.method === PaymentMethod.byHousehold && [...this.ofPlots].some(isMoved)) {
      return 'an amount was typed for another plot';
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
      if (paid.some(isCorrected) && !isAsked('不一致')) return 'a payee isn’t quite who is insured';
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
    const isAsked = (name: string) =>
      this.questions.some((question) => RegExp(`${name}(（.*?）)?应得`).test(question));
    const { amounts, accounts, payees } = this.entered;
    const forOthers = paid.filter((row) => payees.has(this.keyOf(row)));
    const isForOthers = forOthers.length > 0;
    const isPaid = (line: Fields) => paid.some((row) => this.keyOf(row) === this.keyOf(line));
    const unpaid = households.filter((line) => line.lossamount && !isPaid(line));
    const isOfPerson = forOthers.length === 1 && forOthers[0]!.payeenature === '1';
    const isForSeveral = new Set(unpaid.map((line) => this.keyOf(line))).size > 1;
    if (isSubmitted && isOfPerson && isForSeveral && !isAsked(unpaid[0]!.familyname)) {
      return 'somebody is paid for several others unasked';
    }
    for (const key of new Set([...households, ...paid].map((row) => this.keyOf(row)))) {
      const theirs = paid.filter((row) => this.keyOf(row) === key);
      const lines = households.filter((row) => this.keyOf(row) === key);
      // A draft may not tell yet whom it pays.
      if (lines.length === 0 && !theirs[0]!.payfeename) continue;
      if (lines.length === 0 && !payees.has(key)) return 'somebody without a household is paid';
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
      if (theirs.length > 0 && account !== null) {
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
      if (typed === null || payees.has(key) || (isForOthers && theirs.length === 0)) continue;
      const got = theirs.map(({ payreffee }) => payreffee);
      if (typed && theirs.length > 0 && !got.includes(typed)) return 'a typed amount is lost';
      // A draft may lack what a later step does.
      const isDone = isSubmitted || (theirs.length > 0 && areInLine(households, losses));
      const isKnown = isAsked(lines[0]?.familyname ?? theirs[0]!.payfeename);
      if (typed !== undefined || isKnown || !isDone) continue;
      const due = NumUtil.sumCents(lines.map((line) => shareOf(line, households, losses)));
      if (!areClose(NumUtil.sumCents(got), due, households)) {
        return 'somebody isn’t paid what their households are due';
      }
    }
    return undefined;
  }
}

/** Types what is still blank. */
function fillIn<R extends object>(record: R, values: Partial<R>): void {
  const blank = Object.entries(values).filter(([field]) => !(record as Fields)[field]);
  if (blank.every(([field, value]) => (record as Fields)[field] === value)) return;
  typeKey();
  Object.assign(record, Object.fromEntries(blank));
}
